import type { ColumnResponse } from '../../data/records/layout'
import { S } from '../../texts/l10n'
import { getCallTypeOptions, getOutcomeOptions } from './call_looks'

/** The columns by which calls are filtered. The service publishes none for calls. */
export function getCallColumns(label: string): ColumnResponse[] {
  const column = (id: string, header: string, options: ReturnType<typeof getOutcomeOptions>) => ({
    id,
    header,
    fieldType: 'CALL_PICK_LIST' as const,
    isFilterable: true,
    isSortable: false,
    // The service knows the options by their names.
    isInternal: true,
    isStandard: true,
    picklist: {
      picklistValues: options.map(({ value, text, icon }) => ({ name: value, displayName: text, icon })),
    },
  })
  return [
    column('call_type', S.field_label_type, getCallTypeOptions(label)),
    column('outcome', S.field_label_outcome, getOutcomeOptions()),
  ]
}
