import { customFields, type Field, field, type RecordKind, section } from './fields'
import {
  BUSINESS_TYPES,
  CAMPAIGNS,
  CONTACT_TIMES,
  COUNTRIES,
  CURRENCIES,
  DELIVERIES,
  HEADCOUNTS,
  INDUSTRIES,
  NOTED_KINDS,
  PAYMENT_TERMS,
  PRIORITIES,
  RELATED_KINDS,
  REMINDERS,
  SALUTATIONS,
  SOURCES,
  TASK_STATUSES,
  TASK_TYPES,
  TIME_ZONES,
  WORK_STYLES,
} from './pick_lists'

const ADDRESS = section('Address', [
  field('address', 'Address', 'TEXT_FIELD'),
  field('city', 'City', 'TEXT_FIELD'),
  field('state', 'State', 'TEXT_FIELD'),
  field('zipcode', 'Zipcode', 'TEXT_FIELD'),
  field('country', 'Country', 'PICK_LIST', { options: COUNTRIES, isInternal: true }),
])

/** Written by the service itself, for every record. */
const HISTORY = section(
  'Record Information',
  [
    field('createdAt', 'Created At', 'DATETIME_PICKER'),
    field('createdBy', 'Created By', 'LOOK_UP', { refersTo: 'user' }),
    field('updatedAt', 'Updated At', 'DATETIME_PICKER'),
    field('updatedBy', 'Updated By', 'LOOK_UP', { refersTo: 'user' }),
  ],
  { isReadOnly: true },
)

const ID = field('id', 'Id', 'NUMBER', { isReadOnly: true })

/** Both follow from the pipeline field. */
const PIPELINE_COLUMNS = [
  field('pipelineStage', 'Pipeline Stage', 'PIPELINE_STAGE', { isReadOnly: true }),
  field('forecastingType', 'Forecasting Type', 'FORECASTING_TYPE', { isReadOnly: true }),
]

const socialNetworks = (linkedIn: string): Field[] =>
  section('Social', [
    field('facebook', 'Facebook', 'URL'),
    field('twitter', 'Twitter', 'URL'),
    field(linkedIn, 'LinkedIn', 'URL'),
  ])

const person = (owner: string): Field[] => [
  field('salutation', 'Salutation', 'PICK_LIST', { options: SALUTATIONS }),
  field('firstName', 'First Name', 'TEXT_FIELD', { isImportant: true }),
  field('lastName', 'Last Name', 'TEXT_FIELD', { isRequired: true }),
  field('phoneNumbers', 'Phone Numbers', 'PHONE', { isImportant: true }),
  field('emails', 'Emails', 'EMAIL', { isImportant: true }),
  field('ownerId', owner, 'LOOK_UP', { isImportant: true, refersTo: 'user' }),
  field('designation', 'Designation', 'TEXT_FIELD'),
  field('department', 'Department', 'TEXT_FIELD'),
  field('timezone', 'Time Zone', 'PICK_LIST', { options: TIME_ZONES, isUnfiltered: true }),
  field('dnd', 'Do Not Disturb', 'TOGGLE'),
]

const lead: RecordKind = {
  name: 'lead',
  plural: 'leads',
  holdsIds: true,
  owner: 'ownerId',
  searchedBy: ['firstName', 'lastName', 'phoneNumbers', 'emails', 'companyName', 'companyPhones'],
  fields: [
    ID,
    ...section('Lead Information', [
      ...person('Lead Owner'),
      field('pipeline', 'Pipeline', 'PIPELINE', { isImportant: true, keptIn: 'pipelineStage' }),
      field('source', 'Source', 'PICK_LIST', { options: SOURCES }),
      field('campaign', 'Campaign', 'PICK_LIST', { options: CAMPAIGNS }),
    ]),
    ...PIPELINE_COLUMNS,
    ...section('Company Information', [
      field('companyName', 'Company', 'TEXT_FIELD', { isImportant: true }),
      field('companyIndustry', 'Industry', 'PICK_LIST', { options: INDUSTRIES }),
      field('companyBusinessType', 'Business Type', 'PICK_LIST', { options: BUSINESS_TYPES }),
      field('companyEmployees', 'Company Size', 'PICK_LIST', { options: HEADCOUNTS }),
      field('companyAnnualRevenue', 'Annual Revenue', 'NUMBER'),
      field('companyWebsite', 'Company Website', 'URL'),
      field('companyPhones', 'Company Phones', 'PHONE'),
      field('companyAddress', 'Company Address', 'TEXT_FIELD'),
      field('companyCity', 'Company City', 'TEXT_FIELD'),
      field('companyState', 'Company State', 'TEXT_FIELD'),
      field('companyZipcode', 'Company Zipcode', 'TEXT_FIELD'),
      field('companyCountry', 'Company Country', 'PICK_LIST', { options: COUNTRIES }),
    ]),
    ...section('Requirement', [
      field('requirementName', 'Requirement', 'TEXT_FIELD'),
      field('products', 'Products', 'LOOK_UP', { refersTo: 'product', isMulti: true }),
      field('requirementBudget', 'Budget', 'NUMBER'),
      field('requirementCurrency', 'Currency', 'PICK_LIST', { options: CURRENCIES, isInternal: true }),
    ]),
    ...ADDRESS,
    ...socialNetworks('linkedIn'),
    ...customFields(
      field('cfWorkStyle', 'Work Style', 'PICK_LIST', { options: WORK_STYLES }),
      field('cfDesks', 'Desks Needed', 'NUMBER'),
      field('cfYearlyBudget', 'Yearly Furniture Budget', 'MONEY'),
      field('cfMoveInDate', 'Move-in Date', 'DATE_PICKER'),
      field('cfShowroomVisit', 'Showroom Visit', 'DATETIME_PICKER'),
      field('cfBudgetApproved', 'Budget Approved', 'TOGGLE'),
      field('cfWantsSamples', 'Wants Fabric Samples', 'CHECKBOX'),
      field('cfFloorPlan', 'Floor Plan', 'URL'),
      field('cfParkingNote', 'Parking for Visits', 'TEXT_FIELD'),
      field('cfSituation', 'Present Situation', 'PARAGRAPH_TEXT'),
      field('cfRecommendedBy', 'Recommended By', 'LOOK_UP', { refersTo: 'contact' }),
      field('cfComparedWith', 'Other Companies Involved', 'LOOK_UP', { refersTo: 'company', isMulti: true }),
      field('cfAssistantPhone', 'Phone of the Assistant', 'PHONE'),
      field('cfBillingEmail', 'E-mail for Invoices', 'EMAIL'),
      field('cfBestTimeToCall', 'Best Time to Call', 'TIME_PICKER'),
      field('cfDecisionBy', 'Who Decides', 'RADIO_BUTTON'),
      field('cfBriefing', 'Briefing', 'RICH_TEXT'),
      field('cfFaxNumber', 'Fax Number', 'TEXT_FIELD', { isInactive: true }),
    ),
    field('conversionDetails', 'Converted Into', 'ENTITY_LOOKUP', { isReadOnly: true }),
    ...section(
      'Conversion',
      [
        field('convertedAt', 'Converted At', 'DATETIME_PICKER'),
        field('convertedBy', 'Converted By', 'LOOK_UP', { refersTo: 'user' }),
      ],
      { isReadOnly: true },
    ),
    ...HISTORY,
  ],
}

const contact: RecordKind = {
  name: 'contact',
  plural: 'contacts',
  holdsIds: true,
  owner: 'ownerId',
  searchedBy: ['firstName', 'lastName', 'phoneNumbers', 'emails', 'company', 'department', 'designation'],
  fields: [
    ID,
    ...section('Contact Information', [
      ...person('Contact Owner'),
      field('company', 'Company', 'LOOK_UP', { refersTo: 'company', isImportant: true }),
      field('stakeholder', 'Stakeholder', 'TOGGLE'),
    ]),
    field('associatedDeals', 'Deals', 'LOOK_UP', {
      refersTo: 'deal',
      isMulti: true,
      isReadOnly: true,
      referredBy: ['deal', 'associatedContacts'],
    }),
    ...ADDRESS,
    ...socialNetworks('linkedin'),
    ...customFields(
      field('cfContactTime', 'Best Reached', 'PICK_LIST', { options: CONTACT_TIMES }),
      field('cfCoffee', 'Coffee or Tea', 'TEXT_FIELD'),
      field('cfPersonalNotes', 'Good to Know', 'PARAGRAPH_TEXT'),
      field('cfVisitsAYear', 'Visits a Year', 'NUMBER'),
      field('cfSigningLimit', 'May Sign Up To', 'MONEY'),
      field('cfBirthday', 'Birthday', 'DATE_PICKER'),
      field('cfLastLunch', 'Last Lunch', 'DATETIME_PICKER'),
      field('cfNewsletter', 'Newsletter', 'TOGGLE'),
      field('cfReference', 'Gives References', 'CHECKBOX'),
      field('cfCalendar', 'Booking Page', 'URL'),
      field('cfManager', 'Reports To', 'LOOK_UP', { refersTo: 'contact' }),
      field('cfFormerCompanies', 'Former Companies', 'LOOK_UP', { refersTo: 'company', isMulti: true }),
      field('cfHomePhone', 'Home Office Phone', 'PHONE'),
      field('cfAssistantEmail', 'E-mail of the Assistant', 'EMAIL'),
      field('cfLunchBreak', 'Lunch Break', 'TIME_PICKER'),
      field('cfAddressedAs', 'Addressed By', 'RADIO_BUTTON'),
      field('cfIntroduction', 'Introduction', 'RICH_TEXT'),
    ),
    ...HISTORY,
  ],
}

const deal: RecordKind = {
  name: 'deal',
  plural: 'deals',
  holdsIds: false,
  owner: 'ownedBy',
  searchedBy: ['name', 'company', 'associatedContacts', 'pipelineStage'],
  fields: [
    ID,
    ...section('Deal Information', [
      field('name', 'Deal Name', 'TEXT_FIELD', { isRequired: true }),
      field('ownedBy', 'Deal Owner', 'LOOK_UP', { refersTo: 'user', isImportant: true }),
      field('estimatedValue', 'Estimated Value', 'MONEY', { isImportant: true }),
      field('estimatedClosureOn', 'Estimated Closure Date', 'DATE_PICKER', { isImportant: true }),
      field('pipeline', 'Pipeline', 'PIPELINE', { isImportant: true, keptIn: 'pipelineStage' }),
      field('company', 'Company', 'LOOK_UP', { refersTo: 'company' }),
      field('associatedContacts', 'Contacts', 'LOOK_UP', { refersTo: 'contact', isMulti: true }),
      field('product', 'Product', 'LOOK_UP', { refersTo: 'product' }),
      field('source', 'Source', 'PICK_LIST', { options: SOURCES }),
      field('campaign', 'Campaign', 'PICK_LIST', { options: CAMPAIGNS }),
      field('actualValue', 'Actual Value', 'MONEY'),
      field('actualClosureDate', 'Actual Closure Date', 'DATETIME_PICKER', { isInternal: true }),
    ]),
    ...PIPELINE_COLUMNS,
    ...customFields(
      field('cfDelivery', 'Delivery', 'PICK_LIST', { options: DELIVERIES }),
      field('cfOrderNumber', 'Order Number of the Customer', 'TEXT_FIELD'),
      field('cfDeliveryNotes', 'Notes for the Delivery', 'PARAGRAPH_TEXT'),
      field('cfVans', 'Vans Needed', 'NUMBER'),
      field('cfDeposit', 'Deposit', 'MONEY'),
      field('cfQuoteValidUntil', 'Quote Valid Until', 'DATE_PICKER'),
      field('cfMeasuredOn', 'Rooms Measured On', 'DATETIME_PICKER'),
      field('cfOldFurniture', 'Take Old Furniture Back', 'TOGGLE'),
      field('cfSamplesSent', 'Samples Sent', 'CHECKBOX'),
      field('cfDrawings', 'Drawings', 'URL'),
      field('cfArchitect', 'Architect', 'LOOK_UP', { refersTo: 'company' }),
      field('cfFurtherProducts', 'Further Products', 'LOOK_UP', { refersTo: 'product', isMulti: true }),
      field('cfSitePhone', 'Phone on Site', 'PHONE'),
      field('cfSiteEmail', 'E-mail on Site', 'EMAIL'),
      field('cfDeliveryFrom', 'Delivery Not Before', 'TIME_PICKER'),
      field('cfInsurance', 'Insured By', 'RADIO_BUTTON'),
      field('cfProposal', 'Proposal', 'RICH_TEXT'),
    ),
    ...HISTORY,
  ],
}

const company: RecordKind = {
  name: 'company',
  plural: 'companies',
  holdsIds: false,
  owner: 'ownedBy',
  searchedBy: ['name', 'businessType', 'phoneNumbers', 'emails'],
  fields: [
    ID,
    ...section('Company Information', [
      field('name', 'Company Name', 'TEXT_FIELD', { isRequired: true }),
      field('ownedBy', 'Company Owner', 'LOOK_UP', { refersTo: 'user' }),
      field('industry', 'Industry', 'PICK_LIST', { options: INDUSTRIES }),
      field('businessType', 'Business Type', 'PICK_LIST', { options: BUSINESS_TYPES }),
      field('numberOfEmployees', 'Company Size', 'PICK_LIST', { options: HEADCOUNTS }),
      field('annualRevenue', 'Annual Revenue', 'MONEY'),
      field('website', 'Website', 'URL'),
      field('phoneNumbers', 'Phone Numbers', 'PHONE'),
      field('emails', 'Emails', 'EMAIL'),
      field('timezone', 'Time Zone', 'PICK_LIST', { options: TIME_ZONES, isUnfiltered: true }),
      field('dnd', 'Do Not Disturb', 'TOGGLE'),
    ]),
    ...ADDRESS,
    ...socialNetworks('linkedIn'),
    ...customFields(
      field('cfPaymentTerms', 'Payment Terms', 'PICK_LIST', { options: PAYMENT_TERMS }),
      field('cfTaxNumber', 'Tax Number', 'TEXT_FIELD'),
      field('cfHistory', 'Our History Together', 'PARAGRAPH_TEXT'),
      field('cfOffices', 'Offices', 'NUMBER'),
      field('cfCreditLimit', 'Credit Limit', 'MONEY'),
      field('cfCustomerSince', 'Customer Since', 'DATE_PICKER'),
      field('cfLastAudit', 'Last Inventory', 'DATETIME_PICKER'),
      field('cfKeyAccount', 'Key Account', 'TOGGLE'),
      field('cfFrameworkContract', 'Framework Contract', 'CHECKBOX'),
      field('cfPurchasingPortal', 'Purchasing Portal', 'URL'),
      field('cfMainContact', 'Main Contact', 'LOOK_UP', { refersTo: 'contact' }),
      field('cfUsualProducts', 'Usual Products', 'LOOK_UP', { refersTo: 'product', isMulti: true }),
      field('cfReceptionPhone', 'Phone of the Reception', 'PHONE'),
      field('cfInvoiceEmail', 'E-mail for Invoices', 'EMAIL'),
      field('cfGoodsInFrom', 'Goods In Opens', 'TIME_PICKER'),
      field('cfInvoices', 'Invoices Sent By', 'RADIO_BUTTON'),
      field('cfGuidelines', 'Guidelines', 'RICH_TEXT'),
    ),
    ...HISTORY,
  ],
}

/** Who made it owns it. */
const OWNER = field('ownerId', 'Owner', 'LOOK_UP', { refersTo: 'user', isReadOnly: true })

const task: RecordKind = {
  name: 'task',
  plural: 'tasks',
  holdsIds: true,
  owner: 'ownerId',
  assignee: 'assignedTo',
  searchedBy: ['name'],
  fields: [
    ID,
    ...section('Task Information', [
      field('name', 'Task Name', 'TEXT_FIELD', { isRequired: true }),
      field('description', 'Description', 'PARAGRAPH_TEXT'),
      field('type', 'Type', 'PICK_LIST', { options: TASK_TYPES }),
      field('status', 'Status', 'PICK_LIST', { options: TASK_STATUSES, isRequired: true }),
      field('priority', 'Priority', 'PICK_LIST', { options: PRIORITIES }),
      field('dueDate', 'Due Date', 'DATETIME_PICKER'),
      field('reminder', 'Reminder', 'PICK_LIST', { options: REMINDERS, isInternal: true }),
      field('assignedTo', 'Assigned To', 'LOOK_UP', { refersTo: 'user' }),
      field('relation', 'Related To', 'ENTITY_LOOKUP', { options: RELATED_KINDS }),
    ]),
    OWNER,
    ...HISTORY,
  ],
}

const note: RecordKind = {
  name: 'note',
  plural: 'notes',
  holdsIds: true,
  owner: 'ownerId',
  searchedBy: ['description'],
  fields: [
    ID,
    field('description', 'Note', 'PARAGRAPH_TEXT', { isRequired: true }),
    field('relation', 'Related To', 'ENTITY_LOOKUP', { options: NOTED_KINDS }),
    OWNER,
    ...HISTORY,
  ],
}

export const KINDS = { lead, contact, deal, company, task, note }
