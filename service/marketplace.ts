const planVisit = action('Plan a visit', 'embedded', 'route-planner', 'seagreen')
const cloudCall = action('Cloud call', 'basic', 'cloud-calls', 'royalblue')
const cloudMessage = action('Cloud message', 'basic', 'cloud-calls', 'royalblue')
const sendQuote = action('Send a quote', 'basic', 'quotes', 'chocolate')

/** What the apps that the account has installed offer for each kind of record. Companies have none. */
export const marketplaceActions = {
  lead: {
    LISTING_PAGE: [planVisit],
    DETAILS_PAGE: [planVisit],
    CLICK_TO_CALL: [cloudCall],
    MESSAGING_ACTION: [cloudMessage],
  },
  contact: { LISTING_PAGE: [planVisit], DETAILS_PAGE: [planVisit], PRODUCTIVITY: [sendQuote] },
  deal: { LISTING_PAGE: [sendQuote], DETAILS_PAGE: [sendQuote], MESSAGING_ACTION: [cloudMessage] },
}

function action(name: string, actionType: 'embedded' | 'basic', appId: string, colour: string) {
  const logo = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><circle cx="12" cy="12" r="12" fill="${colour}"/></svg>`
  return {
    actionType,
    name,
    targetUrl: `https://example.com/${appId}`,
    logoUrl: `data:image/svg+xml,${encodeURIComponent(logo)}`,
    appId,
  }
}
