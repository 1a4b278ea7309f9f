/** A list that is short enough for one page. */
export function wholeList<Item>(content: readonly Item[]) {
  return {
    content,
    totalElements: content.length,
    numberOfElements: content.length,
    first: true,
    last: true,
  }
}
