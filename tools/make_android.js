import { execFileSync } from 'node:child_process'
import { cpSync, existsSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { chromium } from 'playwright'
import { build, loadEnv } from 'vite'
import { findChromium } from './ensure_chromium.js'

// Makes the phone project in android/, or brings it up to date. What differs from Capacitor's own stands in tools/phone.

const MODE = 'phone'
const MAIN = 'android/app/src/main'
const capacitor = (command) => execFileSync('npx', ['cap', command, 'android'], { stdio: 'inherit' })

await build({ mode: MODE })
if (!existsSync('android')) capacitor('add')
capacitor('sync')
cpSync('tools/phone', MAIN, { recursive: true })
for (const folder of readdirSync(`${MAIN}/res`)) rmSync(`${MAIN}/res/${folder}/splash.png`, { force: true })
await drawIcons()

console.log('\nThe phone project stands in android/: open it in Android Studio, or run ./gradlew there.')
if (!loadEnv(MODE, '.').VITE_API_ORIGIN)
  console.warn(
    '\nTHIS APP HAS NO SERVICE: a phone has no stand-in for it. Name the real one:\n' +
      'VITE_API_ORIGIN=https://… npm run android',
  )

/** Android wants every picture in five sizes. */
async function drawIcons() {
  const densities = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 }
  const pictures = { ic_launcher: 48, ic_launcher_round: 48, ic_launcher_foreground: 108, splash_icon: 288 }
  const icon = readFileSync('assets/icon.svg', 'base64')
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] })
  const page = await browser.newPage()
  for (const [density, scale] of Object.entries(densities))
    for (const [name, size] of Object.entries(pictures)) {
      const width = size * scale
      const shape = name === 'ic_launcher_round' ? 'border-radius: 50%' : ''
      await page.setViewportSize({ width, height: width })
      await page.setContent(
        `<body style="margin: 0"><img src="data:image/svg+xml;base64,${icon}" style="display: block; width: 100%; ${shape}">`,
      )
      await page.screenshot({ path: `${MAIN}/res/mipmap-${density}/${name}.png`, omitBackground: true })
    }
  await browser.close()
}
