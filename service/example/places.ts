/** Where the people of the example account work. */
export interface Place {
  city: string
  state: string
  zipcode: string
  country: string
  timezone: string
  currency: string
  /** A dial code and one of the numbers that the country keeps free for examples. Some countries have none. */
  phone?: string
}

function place(city: string, state: string, zipcode: string, country: string, ...rest: string[]): Place {
  const [timezone = '', currency = '', phone] = rest
  return { city, state, zipcode, country, timezone, currency, phone }
}

export const PLACES = {
  bengaluru: place('Bengaluru', 'Karnataka', '560001', 'IN', 'Asia/Calcutta', 'INR'),
  berlin: place('Berlin', 'Berlin', '10115', 'DE', 'Europe/Berlin', 'EUR', '+49 3023125###'),
  boston: place('Boston', 'Massachusetts', '02108', 'US', 'America/New_York', 'USD', '+1 61755501##'),
  chicago: place('Chicago', 'Illinois', '60601', 'US', 'America/Chicago', 'USD', '+1 31255501##'),
  cologne: place(
    'Cologne',
    'North Rhine-Westphalia',
    '50667',
    'DE',
    'Europe/Berlin',
    'EUR',
    '+49 2214710###',
  ),
  edinburgh: place('Edinburgh', 'Scotland', 'EH1 0AA', 'GB', 'Europe/London', 'GBP', '+44 1314960###'),
  hamburg: place('Hamburg', 'Hamburg', '20095', 'DE', 'Europe/Berlin', 'EUR', '+49 4066969###'),
  kochi: place('Kochi', 'Kerala', '682001', 'IN', 'Asia/Calcutta', 'INR'),
  leeds: place('Leeds', 'West Yorkshire', 'LS1 0AA', 'GB', 'Europe/London', 'GBP', '+44 1134960###'),
  london: place('London', 'Greater London', 'E1 0AA', 'GB', 'Europe/London', 'GBP', '+44 2079460###'),
  lyon: place('Lyon', 'Auvergne-Rhône-Alpes', '69001', 'FR', 'Europe/Paris', 'EUR', '+33 46571####'),
  manchester: place('Manchester', 'Lancashire', 'M1 0AA', 'GB', 'Europe/London', 'GBP', '+44 1614960###'),
  melbourne: place('Melbourne', 'Victoria', '3000', 'AU', 'Australia/Melbourne', 'AUD', '+61 35550####'),
  osaka: place('Osaka', 'Osaka', '530-0001', 'JP', 'Asia/Tokyo', 'JPY'),
  pune: place('Pune', 'Maharashtra', '411001', 'IN', 'Asia/Calcutta', 'INR'),
  rotterdam: place('Rotterdam', 'South Holland', '3011 AA', 'NL', 'Europe/Amsterdam', 'EUR'),
  seattle: place('Seattle', 'Washington', '98101', 'US', 'America/Los_Angeles', 'USD', '+1 20655501##'),
  stockholm: place('Stockholm', 'Stockholm', '111 20', 'SE', 'Europe/Stockholm', 'SEK', '+46 8465004##'),
  sydney: place('Sydney', 'New South Wales', '2000', 'AU', 'Australia/Sydney', 'AUD', '+61 25550####'),
  toronto: place('Toronto', 'Ontario', 'M5H 0A1', 'CA', 'America/Toronto', 'CAD', '+1 41655501##'),
}

export type City = keyof typeof PLACES
