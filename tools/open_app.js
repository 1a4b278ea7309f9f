import { readdir } from 'node:fs/promises'
import { chromium } from 'playwright'
import { createServer, preview } from 'vite'
import { findChromium } from './ensure_chromium.js'

// Opens the app once as `npm start` shows it, and once as it was built: either can be broken though all tests pass.

const quiet = { port: 0, open: false }
const started = await createServer({ server: quiet, logLevel: 'error' })
const servers = [await started.listen(), await preview({ preview: quiet, logLevel: 'error' })]
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] })
const faults = []
const [source, built] = servers.map(({ resolvedUrls }) => resolvedUrls?.local[0] ?? '')
await signIn(source)
await loadScripts(await signIn(built))
await browser.close()
await Promise.all(servers.map((server) => server.close()))
if (faults.length) {
  console.error(`The app has faults:\n${faults.join('\n')}`)
  process.exit(1)
}
console.log('The app opens, signs in and shows the first records, started and built.')
process.exit()

/** Does what the first user does, and gives the page. */
async function signIn(address) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  page.on('pageerror', (error) => faults.push(error.message))
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()))
  try {
    await page.goto(address)
    await page.getByLabel('Email').fill('asha@example.com')
    await page.getByLabel('Password*').fill('Example#1')
    await page.getByRole('button', { name: 'Sign In' }).click()
    await page.getByRole('article').first().waitFor()
  } catch (error) {
    faults.push(String(error))
  }
  return page
}

/** A script that comes with a later screen may fail or be missing, and nobody would see that here. */
async function loadScripts(page) {
  const files = await readdir(new URL('../dist/assets/', import.meta.url))
  for (const file of files.filter((name) => name.endsWith('.js')))
    await page
      .evaluate((script) => import(script).then(() => {}), `/assets/${file}`)
      .catch((error) => faults.push(`${file}: ${error.message}`))
}
