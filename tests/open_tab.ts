import { afterEach, expect } from 'vitest'

export type Tab = ReturnType<typeof openTab>
const open: Window[] = []

afterEach(async () => {
  for (const tab of open.splice(0)) tab.close()
  const deletion = indexedDB.deleteDatabase('preferences')
  await new Promise((resolve) => deletion.addEventListener('success', resolve))
})

/** The app as a browser starts it, in a tab of its own. There, Vitest's locators find nothing. */
export function openTab() {
  const tab = window.open('/index.html') as Window & typeof globalThis
  open.push(tab)
  letImport(tab)

  async function find(selector: string, name = '') {
    const search = () =>
      Array.from(tab.document.querySelectorAll<HTMLElement>(selector)).find((element) =>
        (element.ariaLabel ?? element.textContent).includes(name),
      )
    await expect.poll(search, { message: `${selector} "${name}"` }).toBeDefined()
    return search() as HTMLElement
  }

  async function type(selector: string, text: string) {
    const input = await find(selector)
    input.focus()
    tab.document.execCommand('insertText', false, text)
  }

  const press = async (name: string) => (await find('button:enabled', name)).click()

  /** Does what makes the browser load the page again, and waits until the former page is gone. */
  async function renew(act: () => unknown = () => tab.location.reload()) {
    const former = tab.document
    await act()
    await expect.poll(() => former.defaultView === null).toBe(true)
  }

  return {
    window: tab,
    find,
    press,
    renew,
    findLeads: () => find('[role=feed]'),
    findSignIn: () => find('[type=email]'),
    async signIn(user: string) {
      await type('[type=email]', `${user}@example.com`)
      await type('[type=password]', 'Example#1')
      await press('Sign In')
      await find('[role=feed]')
    },
    async signOut() {
      await press('open drawer')
      await press('Logout')
      await find('[type=email]')
    },
    async findUser(name: string) {
      await press('open drawer')
      await find('h2', name)
    },
  }
}

/** As where the user has told the browser to keep no site data. */
export function refuseStorage(tab: Window): void {
  const get = () => {
    throw new DOMException('', 'SecurityError')
  }
  Object.defineProperty(tab, 'sessionStorage', { get })
}

/** Vitest leads each `import()` through an object that only its own page has. */
function letImport(tab: Window) {
  const name = '__vitest_browser_runner__'
  const timer = setInterval(() => {
    if (tab.closed) clearInterval(timer)
    else Reflect.set(tab, name, Reflect.get(window, name))
  })
}
