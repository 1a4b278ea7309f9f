import type { City } from './places'

/** Address, industry, size, yearly revenue in millions of the local currency. */
type Company = [name: string, city: City, address: string, industry: string, size: string, revenue: number]

const company = (...company: Company) => company

export const COMPANIES = {
  copperfinch: company('Copperfinch Freight', 'london', '14 Lantern Yard', 'Logistics', '201-1000', 86),
  nakshatra: company('Nakshatra Looms', 'pune', '7 Kapas Lane', 'Textiles', '51-200', 240),
  halvmane: company('Halvmåne Kaffe', 'stockholm', 'Kanelgränden 3', 'Food and drink', '11-50', 41),
  quillwood: company('Quillwood School of Design', 'edinburgh', '2 Inkwell Close', 'Education', '51-200', 9),
  kranichfeder: company('Kranichfeder Verlag', 'berlin', 'Lesezeichenweg 21', 'Media', '51-200', 14),
  saltmarsh: company('Saltmarsh & Daughters', 'leeds', '40 Drawbridge Street', 'Architecture', '11-50', 4),
  juniper: company(
    'Juniper Halt Hotels',
    'boston',
    '300 Weathercock Avenue',
    'Hospitality',
    'More than 1000',
    410,
  ),
  brightkettle: company('Brightkettle Software', 'seattle', '88 Drizzle Street', 'Software', '201-1000', 73),
  tournepierre: company(
    'Maison Tournepierre',
    'lyon',
    '5 rue des Trois Cuillères',
    'Hospitality',
    '11-50',
    3,
  ),
  wattlebird: company('Wattlebird Health', 'melbourne', '19 Billycart Parade', 'Health care', '201-1000', 55),
  herons: company('Three Herons Dental', 'toronto', '610 Paddlewheel Road', 'Health care', '11-50', 6),
  varsha: company(
    'Varsha & Vale Consulting',
    'bengaluru',
    '31 Monsoon Terrace',
    'Professional services',
    '51-200',
    180,
  ),
  ebbhorn: company('Ebbhorn Logistik', 'hamburg', 'Am Möwenkai 9', 'Logistics', '51-200', 22),
  ostrich: company('Ostrich Lane Primary School', 'manchester', 'Ostrich Lane', 'Education', '51-200', 2),
  lumen: company('Lumen Kelp Foods', 'sydney', '4 Tidepool Crescent', 'Food and drink', '11-50', 8),
  papierkranich: company('Papierkranich', 'cologne', 'Faltgasse 12', 'Retail', '1-10', 1),
  reiger: company('De Lila Reiger Fietsen', 'rotterdam', 'Spakenkade 55', 'Manufacturing', '51-200', 17),
  kamome: company('Kamome Tokei Instruments', 'osaka', 'Hagurumachō 3', 'Manufacturing', '201-1000', 5200),
  tallow: company(
    'Tallow & Tin Lantern Works',
    'chicago',
    '1200 Wickmaker Boulevard',
    'Manufacturing',
    '51-200',
    31,
  ),
  cartographers: company(
    'The United Cartographers’, Globe Makers’ and Instrument Engravers’ Benevolent Society',
    'london',
    '1 Meridian Steps',
    'Professional services',
    '1-10',
    0.4,
  ),
}

export type CompanyKey = keyof typeof COMPANIES
