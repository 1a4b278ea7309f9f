import * as v from 'valibot'
import { int, listOf, maybe, text } from '../../core/utils/models'
import { encoded } from '../network/base_api_service'
import { pluralOf } from './entity_type'
import { Layout } from './layout'
import { Metadata } from './record_values'
import { type Entity, RecordsRepository } from './records_repository'

export type LeadContent = v.InferOutput<typeof LeadContent>
const LeadContent = v.object({
  id: int,
  firstName: text,
  lastName: text,
  companyName: text,
  ownerId: maybe(int),
  pipelineStage: maybe(int),
})

const DuplicateLeadResponse = v.object({ records: listOf(LeadContent), metaData: maybe(Metadata) })

/** When, by whom and into which records a lead was converted. The lead itself carries the same keys. */
export type ConversionDetails = v.InferOutput<typeof ConversionDetails>
export const ConversionDetails = v.object({
  convertedAt: maybe(v.string()),
  convertedBy: maybe(int),
  conversionDetails: listOf(v.object({ entityId: int, entityType: v.string() })),
})

/** The kinds of records that a lead can become, in the order in which they are shown. */
export const CONVERSION_KINDS = ['deal', 'contact', 'company'] as const

export class LeadsRepository extends RecordsRepository<LeadContent> {
  constructor() {
    super('lead', LeadContent, [
      'firstName',
      'lastName',
      'ownerId',
      'pipelineStage',
      'companyName',
      'phoneNumbers',
      'emails',
      'id',
      'recordActions',
      'customFieldValues',
    ])
  }

  getDuplicateLeads(id: number) {
    return this.send('GET', encoded`leads/${id}/duplicates`, { reply: DuplicateLeadResponse })
  }

  /** Takes what is to become of the lead: a new or an existing deal, contact and company, or none of them. */
  convertLead(id: number, conversion: Entity) {
    return this.send('POST', encoded`leads/${id}/convert`, { body: conversion, reply: ConversionDetails })
  }

  /** The form of a record that a lead is converted into. */
  async getConversionLayout(kind: (typeof CONVERSION_KINDS)[number], mode: 'new' | 'existing') {
    const path = `${pluralOf(kind)}/layout`
    const query = { view: 'lead-conversion', mode }
    const { layoutItems } = await this.send('GET', path, { query, reply: Layout })
    return layoutItems
  }
}
