/** A finger on an element, pulled down and let go. */
export async function dragDown(target: Element, distance: number): Promise<void> {
  const finger = (clientY: number) => [new Touch({ identifier: 1, target, clientY })]
  for (const [type, touches] of [
    ['touchstart', finger(0)],
    ['touchmove', finger(distance)],
    ['touchend', []],
  ] as const) {
    target.dispatchEvent(new TouchEvent(type, { touches: [...touches], bubbles: true }))
    await new Promise(requestAnimationFrame)
  }
}
