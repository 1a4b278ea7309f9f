/** Presses the back button, and gives the app the time to hear of it. */
export async function pressBack(): Promise<void> {
  const heard = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
  history.back()
  await heard
}
