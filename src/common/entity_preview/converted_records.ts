import { toEntityType } from '../../data/records/entity_type'
import { CONVERSION_KINDS, type ConversionDetails } from '../../data/records/leads_repository'
import type { PreviewKind } from './entity_preview_layout'

export interface ConvertedRecord {
  kind: PreviewKind
  id: number
}

/** The records that a lead became, in the order in which they are shown. */
export function getConvertedRecords({ conversionDetails }: ConversionDetails): ConvertedRecord[] {
  return CONVERSION_KINDS.flatMap((kind) => {
    const found = conversionDetails.find(({ entityType }) => toEntityType(entityType) === kind)
    return found ? [{ kind, id: found.entityId }] : []
  })
}
