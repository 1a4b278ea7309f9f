import DOMPurify, { type WindowLike } from 'dompurify'
import { isEmailValid } from '../../../core/utils/strings'
import { getMailLink } from '../../../platform/launcher'
import { parseUrl } from '../../../platform/urls'

const CONTROLS = ['button', 'dialog', 'select', 'template', 'textarea']

/** Whatever could run, ask for anything but pictures, or be taken for a part of the app, goes. */
export const RULES = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['audio', 'form', 'input', 'video', ...CONTROLS],
  ADD_FORBID_CONTENTS: CONTROLS,
  FORBID_ATTR: ['download'],
  // Without it, styles at the very top are lost.
  FORCE_BODY: true,
}

/** Fills an empty page with an e-mail: its texts and styles, its pictures and links. */
export function showEmail(html: string, page: Window & typeof globalThis): void {
  const body = cleanEmail(html, page)
  page.document.adoptedStyleSheets = takeStyles(body).map((styles) => {
    const sheet = new page.CSSStyleSheet()
    sheet.replaceSync(styles)
    return sheet
  })
  page.document.body.replaceWith(body)
}

/** Must read the e-mail in the page that will show it: the policy of the app's own page takes styles away for good. */
function cleanEmail(html: string, page: WindowLike): HTMLElement {
  const purify = DOMPurify(page)
  purify.addHook('beforeSanitizeElements', (node) => {
    // Many styles stand in a comment, for browsers that know none. DOMPurify would take that for an attack.
    // So it would a tag that is named in a comment of the styles.
    if (node.nodeName === 'STYLE')
      node.textContent = cleanStyles(node.textContent?.replace(/<!--|-->|\/\*.*?(\*\/|$)/gs, ''))
  })
  purify.addHook('uponSanitizeAttribute', (_, attribute) => {
    if (attribute.attrName === 'style') attribute.attrValue = cleanStyles(attribute.attrValue)
  })
  const body = purify.sanitize(html, { ...RULES, RETURN_DOM: true }) as HTMLElement
  for (const link of body.querySelectorAll('[href]')) {
    const address = readLink(link.getAttribute('href') ?? '')
    link.setAttribute('target', '_blank')
    link.setAttribute('rel', 'noopener noreferrer')
    if (address) link.setAttribute('href', address)
    else link.removeAttribute('href')
  }
  return body
}

/**
 * Moves styles that may load pictures into sheets that the page adopts: from the e-mail's own HTML, Chromium would tell the
 * picture's server where the app is.
 */
function takeStyles(body: HTMLElement): string[] {
  const sheets = Array.from(body.querySelectorAll('style'), (style) => {
    style.remove()
    return `@media ${style.media || 'all'} {${style.textContent}}`
  })
  const styled = Array.from(body.ownerDocument.querySelectorAll('[style]')).filter((element) =>
    // A backslash may hide letters.
    /url|image|\\/i.test(element.getAttribute('style') ?? ''),
  )
  const rules = styled.map((element, index) => {
    // Heavier than the rules of the sheets, as a style of the element itself is.
    const rule = `[data-styled="${index}"]:not(#_#_#_) {${element.getAttribute('style')}}`
    element.removeAttribute('style')
    element.setAttribute('data-styled', String(index))
    return rule
  })
  return [...sheets, ...rules]
}

/**
 * `vh` would make the frame grow for ever. `clip-path` and `filter` can load files that the policy for pictures doesn't cover.
 */
const cleanStyles = (styles = '') =>
  styles.replace(/(\d)[dls]?v(?:[bh]|min|max)\b/gi, '$1vw').replace(/(clip-path|filter)(?=\s*:)/gi, '--$1')

/** Only web sites and e-mail addresses. Whatever follows an address, such as a text to send, doesn't count. */
function readLink(link: string): string | undefined {
  const { protocol, href, pathname = '' } = parseUrl(link) ?? {}
  if (protocol === 'https:' || protocol === 'http:') return href
  const address = decode(pathname)
  if (protocol === 'mailto:' && isEmailValid(address)) return getMailLink(address)
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
