import DOMPurify from 'dompurify'
import { getPlainText } from '../../../core/utils/plain_text'
import { RULES } from './clean_email'

/** More than three lines hold, on any screen. */
const PREVIEW = 500

/** To clean what is nested without end takes a time that grows with the square of its length. */
const MAX_LENGTH = 32_000

/** The beginning of an e-mail as plain text. Of a long one, no more is cleaned than that takes. */
export function getPreview(html: string): string {
  const content = withoutStyles(withoutPictures(html)).slice(0, MAX_LENGTH)
  for (let length = 4_000; ; length *= 4) {
    const text = getPlainText(DOMPurify.sanitize(content.slice(0, length), RULES))
    if (text.length > PREVIEW || length >= content.length) return text.slice(0, PREVIEW)
  }
}

/** One picture that an e-mail holds itself is longer than all of its text. */
const withoutPictures = (html: string) => html.replace(/data:image[^"'\s>]*/gi, '')

/** The policy of the app's own page forbids styles in HTML, and the browser would report each. */
const withoutStyles = (html: string) =>
  html
    .replace(/<style.*?(<\/style\s*>|$)/gis, '')
    // Without the `>` at its end: looking for one that never comes takes time with the square of the length.
    .replace(/<[^>]+/g, (tag) => tag.replace(/style(?=\s*=)/gi, 'data-style'))
