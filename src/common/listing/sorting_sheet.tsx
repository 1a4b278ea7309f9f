export async function editSort(_: unknown): Promise<undefined> {}
