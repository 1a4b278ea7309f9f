import * as v from 'valibot'
import { refuse } from '../refuse'
import type { Entity } from './account'
import { KINDS } from './kinds'
import { demand, may } from './rights'
import { draft } from './save'
import { moveTo } from './stages'
import type { Scope } from './values'

const Choice = v.optional(
  v.object({
    mode: v.picklist(['CREATE', 'EXISTING']),
    details: v.nullish(v.record(v.string(), v.unknown())),
  }),
)
export const Conversion = v.object({ deal: Choice, contact: Choice, company: Choice })

export type Became = { deal?: Entity; contact?: Entity; company?: Entity }

/** Makes a lead into a deal, a contact and a company, new or known ones, or into none of them. */
export function convert(lead: Entity, conversion: v.InferOutput<typeof Conversion>, scope: Scope) {
  const { account, user } = scope
  if (!may('update', user, scope.kind, lead)) refuse(403, '02001001', 'You may not convert this lead')
  if (lead.convertedAt) refuse(400, '000005', 'This lead is converted already')

  const company = chosen('company')
  const contact = chosen('contact')
  const deal = chosen('deal')
  const convertedAt = new Date().toISOString()
  const change = { updatedAt: convertedAt, updatedBy: user.id }
  if (contact) Object.assign(contact, { company: contact.company ?? company?.id, ...change })
  if (deal) {
    const contacts = new Set(deal.associatedContacts as number[] | undefined)
    if (contact) deal.associatedContacts = [...contacts.add(contact.id)]
    Object.assign(deal, { company: deal.company ?? company?.id, ...change })
  }
  const became = { deal, contact, company }
  for (const [type, record] of Object.entries(became)) if (record) account.add(type as 'deal', record)

  const reply = conversionInto(became, convertedAt, user.id)
  const stages = account.stage(lead.pipelineStage)?.pipeline.stages
  moveTo(stages?.find(({ forecastingType }) => forecastingType === 'CLOSED_WON')?.id, lead, scope)
  // A lead without a pipeline is won, too.
  Object.assign(lead, reply, { forecastingType: 'CLOSED_WON', ...change })
  return reply

  function chosen(type: 'deal' | 'contact' | 'company'): Entity | undefined {
    const choice = conversion[type]
    if (!choice) return undefined
    const kind = KINDS[type]
    if (choice.mode === 'CREATE') return draft(choice.details ?? {}, { ...scope, kind })
    // A deal or a contact is changed by its new company or contact.
    if (type !== 'company') demand('update', user, kind)
    const record = account.find(type, choice.details?.id)
    return record && may('read', user, kind, record)
      ? record
      : refuse(400, '000005', `There is no such ${type}`)
  }
}

/** The fields of a lead that tell of its conversion. */
export function conversionInto(became: Became, convertedAt: unknown, convertedBy: unknown) {
  const conversionDetails = Object.entries(became).flatMap(([type, record]) =>
    record ? { entityId: record.id, entityType: type.toUpperCase() } : [],
  )
  return { convertedAt, convertedBy, conversionDetails }
}
