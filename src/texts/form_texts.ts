// Forms and their inputs

export const addTaskScreen_label_addTask = 'Add Task'
export const addTaskScreen_label_task = 'Task'
export const countrySelector_label_code = 'Code'
export const countrySelector_title = 'Select phone code'
export const dateField_label_hint = 'Pick a date'
export const dateTimeField_label_hint = 'Pick a date & time'
export const emailField_buttonLabel_addEmail = 'Add new email'
export const emailListField_label_emailAddress = 'Email address'
export const entityForm_buttonLabel_save = 'Save'
export const entityForm_headerLabel_addLead = (label: string) => `Add ${label}`
export const entityForm_headerLabel_editLead = (label: string) => `Edit ${label}`
export const formField_button_options = 'Options'
export const formField_dropdownItem_home = 'Home'
export const formField_dropdownItem_mobile = 'Mobile'
export const formField_dropdownItem_office = 'Office'
export const formField_dropdownItem_personal = 'Personal'
export const formField_dropdownItem_work = 'Work'
export const formField_dropdownLabel_type = 'Type'
export const formField_helperMsg_inactive = 'This field is no longer active'
export const formField_label_errorIsEmpty = 'This is required field'
export const formField_label_errorIsNotInteger = 'Invalid format'
export const formField_label_primary = 'Primary'
export const formField_menuItem_delete = 'Delete'
export const formField_menuItem_markPrimary = 'Mark as primary'
export const formFilter_button_search = 'Find a field'
export const formFilter_label_quickJumpTo = 'Quick jump to'
export const formFilter_label_showMandatoryFields = 'Showing important and mandatory fields only'
export const lookupFormField_label_loadingSuggestions = 'Loading...'
export const lookupMultiValueField_label_selected = (count: number) => `${count} selected`
export const lookup_button_clear = 'Clear'
export const lookup_label_searchHint = 'Search...'
export const money_dropdowbLabel_currency = 'Currency'
export const multi_select_drop_down_hint = 'Choose'
export const multi_select_drop_down_remove = (value: string) => `Remove ${value}`
export const phoneField_label_invalidPhone = 'Invalid number'
export const phoneNumberField_buttonLabel_addPhoneNumber = 'Add new phone number'
export const phoneNumberField_labelPrimary_phoneNumber = 'Phone*'
export const phoneNumberField_label_phoneNumber = 'Phone'
export const phoneNumberField_validation_invalidPhoneNumber = 'Invalid phone number'
export const phoneNumberListField_label_phoneNumber = 'Phone number'
export const pipelineField_hint_stage = 'Select pipeline stage'
export const pipelineField_label_pipelineStage = 'Pipeline stage'
export const pipelineLookup_alertContent_warningText =
  'Changing your pipeline will reset your stage. Do you want to proceed?'
export const pipelineLookup_alertTitle_warning = 'Warning'
export const taskForm_label_successMessage = (label: string) => `${label} created successfully`
export const textField_error_textLimit = 'Enter the value having length between 3 - 255'
export const entityForm_progress_saving = 'Saving'
export const entityForm_message_unanswered =
  'There was no answer, so it may have been saved. Save again to make sure: nothing will be there twice.'
export const formError_label_count = (count: number) => `${count} errors found`
export const formError_label_position = (position: number, count: number) => `Showing ${position}/${count}`
export const formError_button_previous = 'Previous error'
export const formError_button_next = 'Next error'
export const numberField_error_notNumeric = 'Value must be numeric.'
export const urlField_error_invalidUrl = 'This field requires a valid URL address.'
