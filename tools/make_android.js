import { execFileSync } from 'node:child_process'
import { cpSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { chromium } from 'playwright'
import { build, loadEnv } from 'vite'
import { findChromium } from './ensure_chromium.js'

// Makes the phone project in android/, or brings it up to date. What differs from Capacitor's own stands in tools/phone.

const MODE = 'phone'
const MAIN = 'android/app/src/main'
const { VITE_API_ORIGIN } = loadEnv(MODE, '.')
// Windows can't start `npx` from here.
const CAPACITOR = 'node_modules/@capacitor/cli/bin/capacitor'
const capacitor = (command) =>
  execFileSync(process.execPath, [CAPACITOR, command, 'android'], { stdio: 'inherit' })

await build({ mode: MODE })
if (!existsSync('android')) capacitor('add')
capacitor('sync')
cpSync('tools/phone', MAIN, { recursive: true })
for (const folder of readdirSync(`${MAIN}/res`)) rmSync(`${MAIN}/res/${folder}/splash.png`, { force: true })
rewrite('android/variables.gradle', (text) =>
  text
    // The last browser of Android 6 is too old for the build.
    .replace(/(?<=minSdkVersion = )\d+/, '24')
    // Google Play takes no apps for an older Android.
    .replace(/(?<=(compile|target)SdkVersion = )\d+/g, '36'),
)
// The service may refuse pages of other origins: the app's page gets the service's own.
if (VITE_API_ORIGIN)
  rewrite(`${MAIN}/assets/capacitor.config.json`, (text) => {
    const config = JSON.parse(text)
    config.server = { ...config.server, hostname: new URL(VITE_API_ORIGIN).host }
    return JSON.stringify(config, null, 2)
  })
await drawIcons()

console.log('\nThe phone project stands in android/: open it in Android Studio, or run ./gradlew there.')
if (!VITE_API_ORIGIN)
  console.warn(
    '\nTHIS APP HAS NO SERVICE: a phone has no stand-in for it. Name the real one:\n' +
      'write VITE_API_ORIGIN=https://… into the file .env.phone, and run this again.',
  )

function rewrite(file, change) {
  writeFileSync(file, change(readFileSync(file, 'utf8')))
}

/** Android wants every picture in five sizes. */
async function drawIcons() {
  const densities = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 }
  const pictures = {
    ic_launcher: { size: 48, style: '' },
    ic_launcher_round: { size: 48, style: 'border-radius: 50%' },
    // The phone cuts a circle out of the middle of these two.
    ic_launcher_foreground: { size: 108, style: 'scale: 0.8' },
    splash_icon: { size: 288, style: 'scale: 0.8' },
  }
  const icon = readFileSync('assets/icon.svg', 'base64')
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] })
  const page = await browser.newPage()
  for (const [density, scale] of Object.entries(densities))
    for (const [name, { size, style }] of Object.entries(pictures)) {
      await page.setViewportSize({ width: size * scale, height: size * scale })
      await page.setContent(
        `<body style="margin: 0"><img src="data:image/svg+xml;base64,${icon}" style="display: block; width: 100%; ${style}">`,
      )
      await page.screenshot({ path: `${MAIN}/res/mipmap-${density}/${name}.png`, omitBackground: true })
    }
  await browser.close()
}
