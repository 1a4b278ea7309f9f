export async function editFilters(_: unknown): Promise<undefined> {}
