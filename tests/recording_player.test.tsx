/*
 * Plays real, silent recordings in the browser and checks what the player shows and does when all
 * goes well, and when addresses expire, stall or fail. Recordings come either from a blob, which
 * is complete, or from a media source, whose connection a test can break. A spy on `play` leads to
 * the media elements, so tests can pause them as the phone would and read their position, source
 * and state. The number of calls to `getRecording` tells how often the player asked for a new
 * address.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import RecordingPlayer from '../src/common/conversations/recording_player'
import { RecordingSheet } from '../src/common/conversations/recording_sheet'
import { navigator } from '../src/core/navigation/navigator'
import { expectAccessible } from './expect_accessible'
import { openApp } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const slider = page.getByRole('slider', { name: 'Position' })
const failure = page.getByText('Failed to load')

/** The time left that the player shows, in seconds. */
function getTimeLeft(): number {
  const time = page.getByText(/^\d\d:\d\d:\d\d$/).element().textContent
  // Turns 00:01:05 into PT00H01M05S, which is 65 seconds.
  return Temporal.Duration.from(time.replace(/(..):(..):(..)/, 'PT$1H$2M$3S')).total('seconds')
}

/** Silence in MP3: each frame is 24 ms long. */
const FRAME = new Uint8Array(96)
FRAME.set([0xff, 0xfb, 0x14, 0xc0])
/**
 * Rounded up to whole frames: 65 seconds take 2709 of them, which last 65.016 seconds and are
 * shown as 00:01:05.
 */
const record = (seconds: number) =>
  new Blob(Array(Math.ceil(seconds / 0.024)).fill(FRAME), { type: 'audio/mpeg' })

const share = () => URL.createObjectURL(record(65))

/** An address whose connection can break, as it does where one runs out. Without a length, the browser knows none. */
function stream(length?: number) {
  const source = new MediaSource()
  // The source opens only when a media element uses its address, so nothing can be added before.
  source.onsourceopen = async () => {
    const content = source.addSourceBuffer('audio/mpeg')
    // The length must be set before the data is appended, since it can't be changed while a buffer
    // is being updated.
    if (length) source.duration = length
    content.appendBuffer(await record(65).arrayBuffer())
  }
  // `endOfStream` throws while the source is not open or still takes in data. Tests therefore wait
  // until the sound is playing before they break it off.
  return { url: URL.createObjectURL(source), breakOff: () => source.endOfStream('network') }
}

/** There is a page, but no sound. */
const DEAD = `${location.origin}/nowhere`

/** Gives these addresses one after the other, and then the last one again. */
const addresses = (...urls: string[]) =>
  vi.fn(async () => ({
    fileName: 'Call with Meera.mp3',
    url: (urls.length > 1 ? urls.shift() : urls[0]) ?? '',
  }))

/** The elements that were told to play. */
let players: () => HTMLMediaElement[]

beforeEach(() => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play')
  // The spy still calls the real `play`. It notes the element of each call, so one that is started
  // twice is listed twice.
  players = () => play.mock.contexts as HTMLMediaElement[]
})
afterEach(() => {
  vi.useRealTimers()
})

async function openSheet(getRecording: () => Promise<{ fileName: string; url: string }>) {
  await openApp('home')
  navigator.push(<RecordingSheet getRecording={getRecording} />, 'sheet')
}

test('plays and pauses, and follows a phone that stops the sound', async () => {
  const getRecording = addresses(share())
  await openSheet(getRecording)
  await expect.element(page.getByText('00:01:05')).toBeVisible()
  await expectAccessible()
  await button('Play').click()
  await expect.poll(getTimeLeft).toBeLessThan(64)
  // Pauses the element past the player's own button, which then has to follow the element.
  players()[0]?.pause()
  await expect.element(button('Play')).toBeVisible()
  await button('Play').click()
  await button('Pause').click()
  await expect.element(button('Play')).toBeVisible()
  expect(players()[0]?.paused).toBe(true)
  expect(getRecording).toHaveBeenCalledOnce()
})

test('a paused recording stays paused when it is moved on', async () => {
  await openSheet(addresses(share()))
  await slider.fill('42')
  // 65 seconds less 42 leave 23, and the arrow key below moves on by one more.
  await expect.element(page.getByText('00:00:23')).toBeVisible()
  await expect.element(slider).toHaveAttribute('aria-valuetext', '00:00:42 of 00:01:05')
  await userEvent.keyboard('{ArrowRight}')
  await expect.element(page.getByText('00:00:22')).toBeVisible()
  expect(players()).toEqual([])
  await button('Play').click()
  // Below 21 this soon means that it started at the chosen position. From the beginning, over a
  // minute would be left.
  await expect.poll(getTimeLeft).toBeLessThan(21)
})

test('an address that runs out is replaced, and the recording goes on where it was', async () => {
  const { url, breakOff } = stream(65)
  const getRecording = addresses(share())
  await openApp('home')
  // The player gets its first address directly, so `getRecording` is called for replacements
  // alone.
  navigator.push(<RecordingPlayer fileName="Call with Meera.mp3" url={url} getRecording={getRecording} />)
  await slider.fill('42')
  await button('Play').click()
  await expect.poll(getTimeLeft).toBeLessThan(23)
  expect(getRecording).not.toHaveBeenCalled()
  breakOff()
  await expect.poll(() => getRecording).toHaveBeenCalledOnce()
  await expect.poll(getTimeLeft).toBeLessThan(21)
  await expect.element(button('Pause')).toBeVisible()
  // The same element goes on with another source; no second one takes over.
  expect(players()[0]?.src).not.toBe(url)
})

test('each address may run out, but a recording that breaks again at once is given up', async () => {
  const [first, second, third] = [stream(65), stream(65), stream(65)]
  const getRecording = addresses(second.url, third.url)
  await openApp('home')
  navigator.push(<RecordingPlayer url={first.url} getRecording={getRecording} />)
  await button('Play').click()
  const [player] = players()
  const playsFrom = (second: number) => expect.poll(() => player?.currentTime).toBeGreaterThan(second)
  await playsFrom(1)
  first.breakOff()
  await expect.poll(() => player?.src).toBe(second.url)
  // At eight times the speed, ten seconds of the recording pass in little more than one.
  if (player) player.playbackRate = 8
  await playsFrom(10)
  second.breakOff()
  await expect.poll(() => player?.src).toBe(third.url)
  // The position is already past ten when the third address takes over, so this waits hardly at
  // all and the next break follows at once. The second address had played for seconds before it
  // broke, and was replaced.
  await playsFrom(10)
  third.breakOff()
  await expect.element(failure).toBeVisible()
  expect(getRecording).toHaveBeenCalledTimes(2)
})

test('a recording that fails with a new address too can be tried again, or opened outside the app', async () => {
  const getRecording = addresses(DEAD, DEAD, share())
  const opened = vi.fn()
  // Keeps the browser from opening a page and notes the address instead. It is a `function`
  // because an arrow function would not get the link as `this`.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    opened(this.href)
  })
  await openSheet(getRecording)
  await expect.element(failure).toBeVisible()
  // One address at the start and one replacement. After that the player waits for the user, whose
  // new try gets the third.
  expect(getRecording).toHaveBeenCalledTimes(2)
  await expectAccessible()
  await button('Open in browser').click()
  await expect.poll(() => opened).toHaveBeenCalledWith(DEAD)
  await button('Try again').click()
  await expect.element(page.getByText('00:01:05')).toBeVisible()
  await expect.element(button('Play')).toBeVisible()
  expect(getRecording).toHaveBeenCalledTimes(3)
})

test('without an address there is a way on', async () => {
  const getRecording = vi.fn().mockRejectedValueOnce(new Error()).mockImplementation(addresses(share()))
  await openSheet(getRecording)
  await expect.element(failure).toBeVisible()
  await button('Try again').click()
  await expect.element(button('Play')).toBeVisible()
})

test('a connection that brings nothing more is told, and the sound goes on when it is back', async () => {
  // Time still runs by itself, so that the app and the page go on, but the test can also skip
  // ahead in it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  // A source to which nothing is ever added: it reports no error, so only a time limit can end the
  // waiting.
  const silence = () => URL.createObjectURL(new MediaSource())
  const getRecording = addresses(silence(), silence(), share())
  await openSheet(getRecording)
  await button('Play').click()
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  await expect
    .poll(() => {
      // Skips five seconds with each attempt until the player gives up, so the test need not know
      // its limit.
      vi.advanceTimersByTime(5_000)
      return failure.query()
    })
    .not.toBeNull()
  expect(getRecording).toHaveBeenCalledTimes(2)
  await button('Try again').click()
  // Play is not tapped again: the user had started the recording before it stalled, and that must
  // still hold for the new address.
  await expect.poll(getTimeLeft).toBeLessThan(64)
})

test('a type that the browser does not know is only offered to others', async () => {
  const getRecording = vi.fn(async () => ({ fileName: 'Call.AMR', url: DEAD }))
  await openSheet(getRecording)
  await expect.element(page.getByText("This type of recording can't be played here")).toBeVisible()
  await expect.element(button('Open in browser')).toBeVisible()
  // Another address would not help with a type that can't be played, so none is asked for. The
  // ending is recognised in capitals too.
  expect(getRecording).toHaveBeenCalledOnce()
})

test('a recording of unknown length is played without time and slider', async () => {
  await openSheet(addresses(stream().url))
  await button('Play').click()
  // Read from the element, as the player shows no time here.
  await expect.poll(() => players()[0]?.currentTime).toBeGreaterThan(0)
  await expect.element(button('Pause')).toBeVisible()
  await expect.element(slider).not.toBeInTheDocument()
  await expect.element(page.getByText(/^\d\d:\d\d:\d\d$/)).not.toBeInTheDocument()
})

test('closing it ends the sound', async () => {
  await openSheet(addresses(share()))
  await button('Play').click()
  await expect.poll(getTimeLeft).toBeLessThan(65)
  await button('Close').click()
  await expect.element(button('Pause')).not.toBeInTheDocument()
  await expect.poll(() => players()[0]?.paused).toBe(true)
  // An element that is merely paused keeps its source. This state means that it has let go of it
  // as well.
  await expect.poll(() => players()[0]?.networkState).toBe(HTMLMediaElement.NETWORK_EMPTY)
})

test('only one recording is heard at a time', async () => {
  await openSheet(addresses(share()))
  await button('Play').click()
  await expect.poll(getTimeLeft).toBeLessThan(65)
  navigator.push(<RecordingSheet getRecording={addresses(share())} />, 'sheet')
  await button('Play').last().click()
  // The first sheet stays open below the second, so its sound has to be stopped by the start of
  // the other.
  await expect.poll(() => players().map(({ paused }) => paused)).toEqual([true, false])
})

test('an address that comes after closing is not played', async () => {
  const { url, breakOff } = stream(65)
  const late = Promise.withResolvers<{ fileName: string; url: string }>()
  // The first call gets an address at once, and later ones wait for `late`.
  const getRecording = vi.fn(() => late.promise).mockResolvedValueOnce({ fileName: '', url })
  await openSheet(getRecording)
  await button('Play').click()
  await expect.poll(() => players()[0]?.currentTime).toBeGreaterThan(0)
  breakOff()
  await expect.poll(() => getRecording).toHaveBeenCalledTimes(2)
  await button('Close').click()
  await expect.element(button('Pause')).not.toBeInTheDocument()
  late.resolve({ fileName: '', url: share() })
  // Lets the callbacks of the resolved promise run first. One call of `play` is the user's own,
  // and a second would be sound from a closed sheet.
  await new Promise((resolve) => setTimeout(resolve))
  expect(players()).toHaveLength(1)
})
