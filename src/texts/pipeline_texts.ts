// Pipelines, closing, lead conversion

export const closeDealDialog_label_actualValue = 'Actual Value*'
export const closeEntityDialog_label_selectOneToClose = 'Select one to close the'
export const closeEntityDialog_title = (label: string) => `Close ${label}`
export const convertLeadAlert_label_warning = 'Warning!'
export const convertLeadAlert_message_warningMessage =
  'Going back will lead to loss of your data, do you want to continue?'
export const convertToEntity_company_info = (company: string, record: string) =>
  `'${company}' is already associated with '${record}'`
export const convertToEntity_label_autoMappedFields = 'Show auto-mapped fields'
export const convertToEntity_label_back = 'BACK'
export const convertToEntity_label_chooseExisting = 'Choose existing'
export const convertToEntity_label_createNew = 'Create new'
export const convertToEntity_label_next = 'NEXT'
export const entityPreview_label_name = (label: string) => `${label} name`
export const leadConversionAlert_buttonLabel_cancel = 'CANCEL'
export const leadConversionAlert_buttonLabel_confirm = 'YES, I CONFIRM'
export const leadConversionAlert_label_pleaseConfirm = 'Please confirm'
export const leadConversionAlert_messagePart1 = (leadLabel: string) =>
  `You are about to convert a ${leadLabel} `
export const leadConversionAlert_messagePart2 = (
  dealLabel: string,
  contactLabel: string,
  companyLabel: string,
) => ` without creating a ${dealLabel}, ${contactLabel} or ${companyLabel}.\nPlease confirm.`
export const leadConversionAlert_moreInfoLabel_close = 'Okay, got it'
export const leadConversionAlert_moreInfoLabel_open = "I didn't understand?"
export const leadConversionAlert_moreInfo_message = (leadLabel: string) =>
  `Your ${leadLabel} will be Closed and marked as Closed won directly and you won’t be able to edit the ${leadLabel} anymore`
export const leadConversionAlert_title = (leadLabel: string) => `${leadLabel} conversion confirmation`
export const leadConversionPreviewScreen_label_convert = 'CONVERT'
export const leadConversionPreviewScreen_label_edit = 'EDIT DETAILS'
export const leadConversionScreen_buttonLabel_cancel = 'CANCEL'
export const leadConversionScreen_buttonLabel_convert = 'CONVERT'
export const leadConversionScreen_warningWithDeal = (leadLabel: string) =>
  `${leadLabel} will get converted into a`
export const leadConversionScreen_warningWithoutAny = (
  leadLabel: string,
  dealLabel: string,
  contactLabel: string,
  companyLabel: string,
) => `${leadLabel} will get converted without creating a ${dealLabel}/${contactLabel}/${companyLabel}`
export const leadConversion_title = (leadLabel: string) => `Converting ${leadLabel}`
export const leadConversion_toast_converted = 'Lead converted successfully.'
export const leadConvertedCard_info_label = (label: string) =>
  `The ${label}’s details are not visible to you since you don’t have sufficient permissions`
export const leadConvertedCard_inside_label = (label: string) => `1 ${label} inside`
export const leadConvertedSuccessScreen_label_addTask = 'Add Task'
export const leadConvertedSuccessScreen_label_done = 'DONE'
export const leadConvertedSuccessScreen_link_entity = (label: string) => `Go to ${label}`
export const leadConvertedSuccessScreen_title = (leadLabel: string) => `${leadLabel} successfully converted`
export const leadConvertedSuccess_label = (leadLabel: string) => `${leadLabel} Converted Successfully`
export const pipelineStageDetailsDialog_button_markAsCurrent = 'Mark as current'
export const pipelineStageDetailsDialog_label_description = 'Description'
export const pipelineStageDetailsDialog_label_duration = 'Duration'
export const pipelineStageDetailsDialog_label_title = 'Title'
export const pipelineStageDetailsDialog_label_enteredAt = 'Entered at'
export const pipelineStageDetailsDialog_label_reason = 'Reason'
export const pipelineStageDetailsDialog_duration_since = (duration: string) => `Since ${duration}`
export const pipelineStageDetailsDialog_duration_for = (duration: string) => `For ${duration}`
export const pipeline_label_status = 'Status'
export const pipeline_button_statusDetails = 'Status details'
