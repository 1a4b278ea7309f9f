/*
 * Serves the build on a free local port, signs in through Chromium and gathers page errors and
 * failed steps in one list, which decides the exit code.
 */
import { chromium } from 'playwright'
import { preview } from 'vite'
import { findChromium } from './ensure_chromium.js'

// Opens the built app once, as its first user does: a build can be broken though all tests pass.

const server = await preview({ preview: { port: 0, open: false }, logLevel: 'error' })
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] })
const faults = []
try {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  // Both listeners go on before the page loads, or faults during startup would be missed.
  page.on('pageerror', (error) => faults.push(error.message))
  page.on('console', (message) => message.type() === 'error' && faults.push(message.text()))
  await page.goto(server.resolvedUrls?.local[0] ?? '')
  await page.getByLabel('Email').fill('asha@example.com')
  await page.getByLabel('Password*').fill('Example#1')
  await page.getByRole('button', { name: 'Sign In' }).click()
  // Rejects on timeout when no article appears, so a silent blank screen is a fault too.
  await page.getByRole('article').first().waitFor()
} catch (error) {
  faults.push(String(error))
} finally {
  await browser.close()
  await server.close()
}
if (faults.length) {
  console.error(`The built app has faults:\n${faults.join('\n')}`)
  process.exit(1)
}
console.log('The built app opens, signs in and shows the first records.')
// Exits even if some handle still keeps the event loop alive.
process.exit()
