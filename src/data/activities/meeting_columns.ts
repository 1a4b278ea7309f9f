import type { ColumnResponse } from '../records/layout'

const column = (id: string, header: string, fieldType: ColumnResponse['fieldType']): ColumnResponse => ({
  id,
  header,
  fieldType,
  isFilterable: true,
  isSortable: false,
  isInternal: false,
  isStandard: true,
})

/** By what meetings are filtered and sorted: for them, the service publishes no columns. */
export const MEETING_COLUMNS: ColumnResponse[] = [
  column('allDay', 'All Day Event', 'TOGGLE'),
  { ...column('from', 'From', 'DATETIME_PICKER'), isSortable: true },
  column('to', 'To', 'DATETIME_PICKER'),
  column('participants', 'Invitees', 'PARTICIPANT_LOOKUP'),
  column('location', 'Location', 'TEXT_FIELD'),
  {
    ...column('status', 'Status', 'PICK_LIST'),
    isInternal: true,
    picklist: { picklistValues: [{ id: 1, name: 'Cancelled', displayName: 'Cancelled' }] },
  },
]
