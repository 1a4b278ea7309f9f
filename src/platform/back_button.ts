import { App } from '@capacitor/app'

// The phone's back button does what a browser's does, and leaves the app where nothing is left to close.
App.addListener('backButton', ({ canGoBack }) => (canGoBack ? history.back() : App.minimizeApp()))
