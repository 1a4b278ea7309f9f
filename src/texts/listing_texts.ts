// Home screen, listings, filters, sorting, searching

export const companiesListing_searchBottomSheet_hint = 'Search by Name, Business type, Phone, Email'
export const contactsListing_label_noContactsFound = (contactLabel: string, companyLabel: string) =>
  `You've got no associated ${contactLabel} with this ${companyLabel}`
export const contactsListing_searchBottomSheet_hint =
  'Search by Name, Phone, Email, Company, Department or Designation'
export const contacts_listing_item_label_deal = (count: number) => `${count} deal`
export const contacts_listing_item_label_deals = (count: number) => `${count} deals`
export const contacts_listing_item_label_no_deals = 'No deals'
export const dealsListing_searchBottomSheet_hint = 'Search by Name, Company, Contact or Stage'
export const filterParamPipelineStage_hint_stage = 'Select'
export const filterParamPipelineStage_msg_disabledStages =
  '*Please select pipeline first to enable pipeline stage step'
export const filterParam_enterValue_hint = 'Enter value'
export const filterParam_fieldValue_error = 'This field is mandatory'
export const filterParam_listValue_hint = 'Enter value 1, value 2...'
export const filterParam_lookupField_enter_text_hint = 'Type atleast 3 characters...'
export const filterParam_lookupField_no_match_hint = 'No Options'
export const filterParam_rangeValue_from_hint = 'From'
export const filterParam_rangeValue_to_hint = 'To'
export const filterParam_selectOperator_title = 'Select Operator*'
export const filterParam_selectValue_title = 'Select Value*'
export const filterParam_toggle_value_false = 'No'
export const filterParam_toggle_value_true = 'Yes'
export const filter_operator_begins_with = 'Begins With'
export const filter_operator_between = 'Between'
export const filter_operator_contains = 'Contains'
export const filter_operator_equal = 'Equals'
export const filter_operator_greater = 'Greater Than'
export const filter_operator_greater_or_equal = 'Greater Or Equals'
export const filter_operator_in = 'In'
export const filter_operator_is_empty = 'Is Empty'
export const filter_operator_is_not_empty = 'Is Not Empty'
export const filter_operator_is_not_set = 'Is Not Set'
export const filter_operator_is_set = 'Is Set'
export const filter_operator_less = 'Less Than'
export const filter_operator_less_or_equal = 'Less Or Equals'
export const filter_operator_not_between = 'Not Between'
export const filter_operator_not_contains = 'Not Contains'
export const filter_operator_not_equal = 'Not Equals'
export const filter_operator_not_in = 'Not In'
export const filter_value_lost_label = 'Lost'
export const filter_value_open_label = 'Open'
export const filter_value_unqualified_label = 'Unqualified'
export const filter_value_won_label = 'Won'
export const homeScreen_filterOptions_count_title = (count: number) => `${count} filters added`
export const homeScreen_filters_button_apply = 'Apply'
export const homeScreen_filters_button_clear = 'Clear All'
export const homeScreen_filters_button_clear_sort = 'Clear Sort'
export const homeScreen_filters_filter = 'Filter'
export const homeScreen_filters_search = 'Search'
export const homeScreen_filters_search_hint = 'Search filter'
export const homeScreen_filters_search_sheet_title = (pluralLabel: string, recentTitle: string) =>
  `Search ${pluralLabel} in ${recentTitle}`
export const homeScreen_filters_sheet_title = (pluralLabel: string) => `Filter ${pluralLabel} by`
export const homeScreen_filters_sort = 'Sort'
export const homeScreen_filters_sort_sheet_title = (pluralLabel: string) => `Sort ${pluralLabel} by`
export const homeScreen_navDrawer_button_signOut = 'Logout'
export const homeScreen_progress_signOut = 'Signing out'
export const homeScreen_search_results_label = (searched: string) => `Search results for '${searched}'`
export const leadsListing_blankSlate_msg = (pluralLabel: string) => `You don't have any ${pluralLabel} yet!`
export const leadsListing_button_backToTop = 'Back to top'
export const leadsListing_filters_blankSlate_msg =
  'No Results found for the filters applied, try clearing the filters'
export const leadsListing_filters_blankSlate_title = 'Nothing here'
export const leadsListing_searchBottomSheet_hint = 'Search by Name, Phone, Email or Company'
export const sortOptions_selectColumn_title = 'Select sorting column*'
export const sortOptions_selectSortOrder_param_asc = 'Ascending'
export const sortOptions_selectSortOrder_param_desc = 'Descending'
export const sortOptions_selectSortOrder_title = 'Select sorting order*'
export const homeScreen_button_menu = 'open drawer'
export const navDrawer_button_close = 'close drawer'
export const listing_button_clearSearch = 'Clear search'
export const filter_label_savedRules = 'Saved conditions'
export const filter_label_savedRulesStay = 'Saved with the smart list. Can be removed here, but not changed.'
export const filter_label_fieldRequired = 'field required'
export const filter_label_invalidNumber = 'Invalid number'
export const filter_button_remove = (name: string) => `Remove ${name}`
