import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { chromium } from 'playwright'
import { findChromium } from './ensure_chromium.js'

// Makes the phone project in android/, or brings it up to date. Nothing in there is written by hand.

const MAIN = 'android/app/src/main'
const run = (...words) => execFileSync('npx', words, { stdio: 'inherit' })

if (!process.env.VITE_API_ORIGIN)
  console.warn(
    '\nVITE_API_ORIGIN is not set: a phone has no stand-in service, so this app will reach none.\n' +
      'VITE_API_ORIGIN=https://… npm run android\n',
  )

run('vite', 'build', '--mode', 'phone')
if (!existsSync('android')) run('cap', 'add', 'android')
run('cap', 'sync', 'android')

const LINKS = `
            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="marnu" android:host="app" />
            </intent-filter>

        </activity>`
const manifest = readFileSync(`${MAIN}/AndroidManifest.xml`, 'utf8')
if (!manifest.includes('android:scheme="marnu"'))
  writeFileSync(
    `${MAIN}/AndroidManifest.xml`,
    // What the app keeps is for this phone only, not for a copy of it elsewhere.
    manifest.replace('allowBackup="true"', 'allowBackup="false"').replace(/\s*<\/activity>/, LINKS),
  )

writeFileSync(
  `${MAIN}/res/values/styles.xml`,
  `<?xml version="1.0" encoding="utf-8"?>
<resources>
    <style name="AppTheme" parent="Theme.AppCompat.Light.NoActionBar" />
    <style name="AppTheme.NoActionBar">
        <item name="android:navigationBarColor">#FFFFFF</item>
        <item name="android:windowLightNavigationBar">true</item>
        <item name="android:windowLightStatusBar">true</item>
        <item name="android:windowBackground">@android:color/white</item>
    </style>
    <style name="AppTheme.NoActionBarLaunch" parent="Theme.SplashScreen">
        <item name="windowSplashScreenBackground">#0176FF</item>
        <item name="windowSplashScreenAnimatedIcon">@mipmap/ic_launcher_foreground</item>
        <item name="postSplashScreenTheme">@style/AppTheme.NoActionBar</item>
    </style>
</resources>
`,
)
for (const way of ['', '-land-hdpi', '-land-mdpi', '-land-xhdpi', '-land-xxhdpi', '-land-xxxhdpi'])
  for (const folder of [way, way.replace('land', 'port')])
    rmSync(`${MAIN}/res/drawable${folder}/splash.png`, { force: true })

const DENSITIES = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 }
const PICTURES = { ic_launcher: 48, ic_launcher_round: 48, ic_launcher_foreground: 108 }
const icon = readFileSync('assets/icon.svg').toString('base64')
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] })
const page = await browser.newPage()
for (const [density, scale] of Object.entries(DENSITIES))
  for (const [name, size] of Object.entries(PICTURES)) {
    const pixels = size * scale
    const shape = name === 'ic_launcher_round' ? 'border-radius:50%' : ''
    await page.setViewportSize({ width: pixels, height: pixels })
    await page.setContent(
      `<body style="margin:0"><img src="data:image/svg+xml;base64,${icon}" width="${pixels}" style="display:block;${shape}">`,
    )
    await page.screenshot({ path: `${MAIN}/res/mipmap-${density}/${name}.png`, omitBackground: true })
  }
await browser.close()
console.log(
  '\nThe phone project stands in android/. Open it in Android Studio, or build it there with ./gradlew.',
)
