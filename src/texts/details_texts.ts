// Record details, related records, communication

export const activitySheet_label_actions = 'Actions'
export const activitySheet_label_activity = 'Activity'
export const activitySheet_label_communications = 'Communications'
export const activitySheet_label_convert = 'Convert'
export const activitySheet_label_edit = 'Edit'
export const activitySheet_label_meeting = 'Meeting'
export const activitySheet_label_notes = 'Notes'
export const activitySheet_label_tasks = 'Tasks'
export const activitySheet_label_whatsApp = 'WhatsApp'
export const addContactDialog_button_addContact = (missing: string) => `Add ${missing}`
export const addContactDialog_button_later = 'I’ll do it later'
export const addContactDialog_button_ok = 'OK'
export const addContactDialog_content_noContact = (label: string, action: string) =>
  `There is no phone number available for the selected ${label}. Please add a valid phone number to ${action}`
export const addContactDialog_content_noEmailAddress = (label: string) =>
  `There is no email address available for the selected ${label}. Please add a valid email address to send email.`
export const addContactDialog_content_noWhatsAppNumber = (label: string) =>
  `There is no phone number available for the selected ${label}. Please add a valid WhatsApp number to message.`
export const addContactDialog_label_noContact = (missing: string) => `No ${missing} available`
export const addContactDialog_missing_emailAddress = 'email address'
export const addContactDialog_missing_phoneNumber = 'phone number'
export const associatedContactsDialog_buttonLabel_viewContactProfile = (contactLabel: string) =>
  `View ${contactLabel} profile`
export const associatedContactsDialog_label_call = 'Call'
export const associatedContactsDialog_label_email = 'Email'
export const associatedContactsDialog_label_primary = 'Primary'
export const associatedContactsDialog_label_selectMode = 'Select one to'
export const associatedContactsDialog_label_sms = 'Message'
export const associatedContactsDialog_title_call = (name: string) => `Call ${name}`
export const associatedContactsDialog_title_email = (name: string) => `Send email to ${name}`
export const associatedContactsDialog_title_sms = (name: string) => `Send sms to ${name}`
export const associatedContactsDialog_title_whatsApp = (name: string) => `Send WhatsApp message to ${name}`
export const associatedContactsLayout_label_showStakeholder = 'Show only stakeholders'
export const associatedDeals_label_dealsWithPipeline = 'Deals with pipeline'
export const associatedDeals_label_noDealsYet = 'No deals yet!'
export const associatedDeals_title_lost = 'Lost Deals'
export const associatedDeals_title_open = 'Open Deals'
export const associatedDeals_title_won = 'Won Deals'
export const clickToCallDialog_action_standard = 'Standard call'
export const clickToCallDialog_button_makeCall = 'Make call'
export const clickToCallDialog_label_phoneNumber = 'Phone Number*'
export const clickToCallDialog_label_selectPhoneNumber = 'Select phone number to make a call'
export const clickToCallDialog_title_call = 'Call'
export const clickToMessageDialog_action_standard = 'Standard SMS'
export const clickToMessageDialog_button_composeMessage = 'Compose Message'
export const clickToMessageDialog_title_message = 'Message'
export const communications_toast_no_marketplace_actions =
  'No marketplace apps installed to perform this action'
export const companyDetailsScreen_button_viewMoreInfo = 'View more details'
export const companyDetailsScreen_label_basicInfo = 'Company info'
export const companyDetailsScreen_label_infoSections = 'Company Info'
export const contactDetailsScreen_button_deals = 'Deals'
export const contact_details_screen_info_button_label = 'Contact Info'
export const contact_details_screen_stakeholder_label = 'Stakeholder'
export const createNoteDialogButton_label_createNote = 'CREATE NOTE'
export const createNoteDialog_hint_maxCharacterLimit = '*You can not add more than 2500 characters'
export const createNoteDialog_hint_remainingCharacter = '*You can only add 1 character more'
export const createNoteDialog_hint_remainingCharacters = (count: number) =>
  `You can only add ${count} characters more`
export const createNoteDialog_hint_typeHere = 'Type here'
export const createNoteDialog_label_createNote = 'Create a note'
export const createNoteDialog_message_discard = 'Do you want to discard this note?'
export const createNoteDialog_message_unanswered = 'There was no answer, so the note may have been saved.'
export const dealDetailsAppbar_label_company = 'Company: '
export const dealDetailsAppbar_label_estimatedDealValue = 'Estimated deal value: '
export const dealDetailsScreen_label_contact = 'Contact'
export const dealDetailsScreen_label_contacts = 'Contacts'
export const dealDetailsScreen_label_infoButton = 'Deal Info'
export const dealDetailsScreen_label_initial_associatedContact = 'Associated'
export const dealInfo_heading_company = 'Company Information'
export const dealInfo_heading_general = 'General Information'
export const dealInfo_heading_product = 'Product Information'
export const dealInfo_label_industry = 'Industry'
export const dealInfo_label_price = 'Price'
export const dealInfo_label_website = 'Website'
export const duplicateLeads_label_leads_found = (count: number, leadLabel: string) =>
  `"${count} ${leadLabel} found"`
export const duplicateLeads_title = (leadsLabel: string) => `Duplicate ${leadsLabel}`
export const embeddedActionView_button_openInBrowser = 'Open in browser'
export const entityDetailsScreen_label_LastUpdatedOn = 'Last updated on'
export const entityDetailsScreen_label_conversationsButton = 'Conversations'
export const entityDetailsScreen_label_recentNotes = 'Recent Notes'
export const leadDetailsScreen_button_activityFeeds = 'Activity Feed'
export const leadDetails_label_duplicates_found = (count: number) => `${count} Duplicates Found`
export const leadDetails_label_one_duplicate_found = '1 Duplicate Found'
export const lead_details_label_pending_activities = 'Pending Activities'
export const lead_details_screen_info_button_label = 'Lead Info'
export const marketPlaceActions_label_actions = 'Marketplace Actions'
export const marketPlaceActions_label_selectMedium = 'Select Medium'
export const productDetailsDialog__label_title = 'Products and services'
export const product_details_description_btn_label = 'Description'
export const reassignEntityDialog_msg_permissionError = (label: string) =>
  `Could not reassign this ${label}. Looks like the target User doesn't have the necessary permissions to own this ${label}`
export const reassignEntityDialog_button_reassign = 'Reassign'
export const reassignEntityDialog_label_assignTo = 'Assign to'
export const reassignEntityDialog_title = (label: string) => `Reassign a ${label}`
