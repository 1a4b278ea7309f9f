// Tasks, notes, activity feeds, meetings

export const activityFeedTab_label_meetings = 'Meetings'
export const activityFeedTab_label_notes = 'Notes'
export const activityFeedTab_label_tasks = 'Tasks'
export const cancelMeetingAlert_message_cancel = (title: string) =>
  `Are you sure, you want to cancel the meeting "${title}"?`
export const dayEventField_error_beforeNow = "'From' time cannot be before current time"
export const dayEventField_error_beforeToday = 'Meeting cannot be before today'
export const dayEventField_label_allDayEvent = 'All day event'
export const dayEventField_timeLabel_timeType = (end: string) => `Time ${end}*`
export const dayEventField_timeLabel_from = '(from)'
export const dayEventField_timeLabel_to = '(to)'
export const deleteMeetingAlert_message_delete = (title: string) =>
  `Are you sure, you want to delete the meeting "${title}"?`
export const editMeeting_internalsTitle_createdAt = 'Created at'
export const editMeeting_internalsTitle_createdBy = 'Created by'
export const editMeeting_internalsTitle_organiser = 'Organiser'
export const editMeeting_internalsTitle_updatedAt = 'Updated at'
export const editMeeting_internalsTitle_updatedBy = 'Updated by'
export const editMeeting_menuOption_cancel = 'Cancel meeting'
export const editMeeting_menuOption_delete = 'Delete meeting'
export const editMeeting_menuOption_edit = 'Edit meeting'
export const editMeeting_menuOption_reschedule = 'Reschedule meeting'
export const editMeeting_title_internals = 'Internals'
export const inviteeItem_label_organizer = 'Organizer'
export const inviteeItem_label_rsvpMaybe = 'May be'
export const inviteeItem_label_rsvpPending = 'Pending'
export const inviteesField_label_invitees = 'Invitees'
export const inviteesField_label_noEmail = 'No Email found'
export const inviteesSheet_label_participants = (count: number) => `Participants (${count})`
export const meetingDetails_buttonLabel_updateResponse = 'Update Response'
export const meetingDetails_label_date = 'Date'
export const meetingDetails_label_dateAndTime = 'Date & Time'
export const meetingDetails_label_description = 'Description'
export const meetingDetails_label_location = 'Location'
export const meetingDetails_label_time = 'Time'
export const meetingDetails_label_timezone = 'Timezone'
export const meetingDetails_tab_invitees = 'Invitees'
export const meetingDetails_text_allDay = (start: string, end: string) => `${start} to ${end}`
export const meetingDetails_text_phoneTime = (time: string, offset: string) => `${time} [${offset}]`
export const meetingFormScreen_label_addMeeting = 'Add Meeting'
export const meetingForm_error_titleLength = 'Enter the value having a length between 3 - 255'
export const meetingForm_label_date = 'Date*'
export const meetingForm_label_relatedTo = 'Related to'
export const meetingForm_label_title = 'Title*'
export const meetingForm_section_basicInfo = 'Basic info'
export const meetingForm_section_invitees = 'Invitees*'
export const meetingItem_button_options = 'Meeting options'
export const meetingItem_label_invitees = (invitee: string, others: number) => `${invitee} & ${others} others`
export const meetingItem_label_rsvp = 'RSVP : '
export const meetingItem_label_rsvpMaybe = 'Maybe'
export const meetingItem_label_rsvpNo = 'No'
export const meetingItem_label_rsvpNoResponse = 'No response'
export const meetingItem_label_rsvpYes = 'Yes'
export const meetingItem_label_statusCancelled = 'Cancelled'
export const meetingItem_label_statusConducted = 'Conducted'
export const meetingItem_label_timeFullDayEvent = '(Full day event)'
export const meetingItem_label_twoInvitees = (invitee: string) => `${invitee} & 1 other`
export const meetingsListing_label_noMeetingsFound = 'No meetings found'
export const noteItem_label_createdAt = (time: string) => `Created at: ${time}`
export const noteItem_label_createdBy = (author: string) => `Created by: ${author}`
export const noteItem_label_noteAdded = 'Note added'
export const notesListing_label_noNotesFound = 'No notes found'
export const notesListing_label_noNotesMessage = (label: string) =>
  `You have not added any notes on this ${label} yet`
export const pendingActivities_label_viewAll = 'View all'
export const pending_activities_blank_slate_msg = "Congratulations - you're all caught up!"
export const removeInviteeAlert_message_confirmation =
  "Do you want to remove entity from the 'Related to' section as well?"
export const relatedEntities_label_deals = (count: number, dealLabel: string) =>
  `${count || 'No'} ${dealLabel}`
export const relatedEntities_label_noEntities = 'No related entities found'
export const relatedEntities_label_noPermission = "(You don't have required permissions to view the details)"
export const relatedEntities_label_noneReadable = (count: number) =>
  `No. of Entities: ${count}\n ${relatedEntities_label_noPermission}`
export const relatedEntities_label_openDeals = (dealLabel: string, count: number) =>
  `Open ${dealLabel} : ${count} worth`
export const taskDetail_deleteAlert_message = 'Are you sure you want to delete this task?'
export const taskDetail_label_addNewNote = 'Add new note'
export const taskDetail_label_assignedTo = 'Assigned to'
export const taskDetail_label_description = 'Description'
export const taskDetail_label_dueDate = 'Due date'
export const taskDetail_label_dueTime = 'Time'
export const taskDetail_label_owner = 'Owner'
export const taskDetail_label_priority = 'Priority'
export const taskDetail_label_reminder = 'Reminder'
export const taskDetail_label_status = 'Status'
export const taskDetail_label_type = 'Type'
export const taskDetail_menuOption_edit_task = 'Edit task'
export const taskDetail_message_deleted = 'Task deleted successfully.'
export const taskDetail_reminders: Partial<Record<string, string>> = {
  NO_REMINDER: 'No reminder',
  FIFTEEN_MINUTES: '15 minutes before the due date and time',
  THIRTY_MINUTES: '30 minutes before the due date and time',
  ONE_HOUR: '1 hour before the due date and time',
  TWO_HOURS: '2 hours before the due date and time',
  ONE_DAY: '1 day before the due date and time',
}
export const taskDetail_tab_generalInformation = 'General\nInformation'
export const taskDetail_tab_relatedEntities = 'Related entities'
export const taskFilter_label_all = 'All'
export const taskFilter_label_overdue = 'Overdue'
export const taskFilter_label_pending = 'Pending'
export const task_item_button_mark_as_completed = 'Mark as completed'
export const task_item_button_options = 'Task options'
export const task_item_label_assigned_to = (assignee: string) => `Assigned to: ${assignee}`
export const task_item_label_due_date = (time: string) => `Due by: ${time}`
export const task_item_label_due_in = (duration: string) => `Due in ${duration}`
export const task_item_label_priority = (priority: string) => `${priority} Priority`
export const task_item_label_type = (type: string) => `Task : ${type}`
export const task_item_menuItem_edit = 'Edit'
export const task_item_message_completed = 'Task marked as completed successfully.'
export const task_message_completed = 'Task completed successfully.'
export const tasksListing_label_noTasksFound = 'No tasks found'
export const tasksListing_label_selectedFilterTitle = (filter: string) => `${filter} Tasks`
export const timezoneField_msg_duration = (start: string, end: string, offset: string) =>
  `Based on the timezone set, the meeting would be scheduled from '${start} to ${end}' in your calendar [${offset}]`
export const updateMeetingAlert_buttonLabel_cancel = 'Cancel'
export const updateMeetingAlert_buttonLabel_delete = 'Delete'
export const updateRsvp_label_notifyOrganiser = 'Notify Organiser'
export const updateRsvp_label_optionalMessage = 'Optional message'
export const updateRsvp_label_response = 'Response'
export const updateRsvp_message_doNotAskAgain = "Don't ask me again about notifying organiser"
export const updateRsvp_title_updateRsvp = 'Update RSVP Response'
