import { isPhone } from './is_phone'

/** What the phone has around the page: the bars at its edges and the button that goes back. */
export async function preparePhone(): Promise<void> {
  if (!isPhone) return
  const [{ App }, { StatusBar, Style }] = await Promise.all([
    import('@capacitor/app'),
    import('@capacitor/status-bar'),
  ])
  App.addListener('backButton', ({ canGoBack }) => (canGoBack ? history.back() : App.minimizeApp()))
  // Dark signs on a light bar.
  StatusBar.setStyle({ style: Style.Light })
  StatusBar.setBackgroundColor({ color: '#e6e6e6' })
}
