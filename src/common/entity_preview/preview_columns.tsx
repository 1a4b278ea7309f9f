import type { ReactNode } from 'react'
import { formatDate } from '../../core/utils/dates'
import { textWithType } from '../../data/records/phone_texts'
import { drawAmount } from '../custom_widgets/amount'
import type { RecordDetailsBloc } from '../record/record_details_bloc'
import type { PreviewKind } from './entity_preview_layout'

/** The columns whose values stand on a card, in their order. */
export type PreviewColumns = Record<string, (record: RecordDetailsBloc) => ReactNode>

export const PREVIEW_COLUMNS: Record<PreviewKind, PreviewColumns> = {
  deal: {
    ownedBy: (deal) => deal.getOwnerName(),
    pipeline: ({ data }) => data?.pipeline?.name,
    pipelineStage: ({ data }) => data?.pipeline?.stage?.name,
    estimatedValue: ({ data }) => drawAmount(data?.estimatedValue, false),
    estimatedClosureOn: ({ data }) => formatDate(data?.estimatedClosureOn),
  },
  contact: {
    designation: ({ data }) => data?.designation,
    department: ({ data }) => data?.department,
    company: (contact) => contact.getCompanyName(),
  },
  company: {
    industry: ({ data }) => data?.industry?.name,
    website: ({ data }) => data?.website,
  },
}

/** For a contact that was just made: how to reach the person. */
export const NEW_CONTACT_COLUMNS: PreviewColumns = {
  emails: ({ data }) => data?.emails.map(textWithType),
  phoneNumbers: ({ data }) => data?.phoneNumbers.map(textWithType),
}
