export async function confirm(_: { message: string }): Promise<boolean> {
  return true
}
