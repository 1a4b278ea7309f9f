const routePlanner = {
  actionType: 'embedded',
  name: 'Plan a visit',
  targetUrl: 'https://example.com/route-planner',
  logoUrl: logo('R', 'seagreen'),
  appId: 'route-planner',
}
const cloudCalls = {
  actionType: 'basic',
  name: 'Cloud calls',
  targetUrl: 'https://example.com/cloud-calls',
  logoUrl: logo('C', 'royalblue'),
  appId: 'cloud-calls',
}
const callNotes = {
  actionType: 'embedded',
  name: 'Call with notes',
  targetUrl: 'https://example.com/call-notes',
  logoUrl: logo('N', 'slateblue'),
  appId: 'call-notes',
}
const messages = { ...cloudCalls, name: 'Cloud messages' }
const quotes = {
  actionType: 'basic',
  name: 'Send a quote',
  targetUrl: 'https://example.com/quotes?from=Marigold%20Supplies#new',
  logoUrl: logo('Q', 'chocolate'),
  appId: 'quotes',
}

/** The actions of the installed apps, by record kind and place. Companies have none. */
export const marketplaceActions = {
  lead: {
    LISTING_PAGE: [routePlanner, quotes],
    DETAILS_PAGE: [routePlanner, quotes],
    PRODUCTIVITY: [quotes],
    CLICK_TO_CALL: [cloudCalls, callNotes],
    MESSAGING_ACTION: [messages],
  },
  contact: { LISTING_PAGE: [routePlanner], DETAILS_PAGE: [routePlanner], PRODUCTIVITY: [quotes] },
  deal: { LISTING_PAGE: [quotes], DETAILS_PAGE: [quotes], MESSAGING_ACTION: [messages] },
}

function logo(letter: string, colour: string): string {
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><rect width="24" height="24" rx="6" fill="${colour}"/><text x="12" y="17" font-family="sans-serif" font-size="14" text-anchor="middle" fill="white">${letter}</text></svg>`
  return `data:image/svg+xml,${encodeURIComponent(picture)}`
}
