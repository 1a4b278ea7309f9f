import * as v from 'valibot'
import { int } from '../../core/utils/models'
import { BaseApiService, encoded } from '../network/base_api_service'
import { pluralOf } from './entity_type'
import { type ColumnResponse, ColumnsLayout, Layout, type LayoutSection } from './layout'
import { pageOf } from './record_values'
import { defaultSortParam, type JsonRule, type SortParam, writeRule } from './search'

/** A record as the service holds it. Custom fields stand in `customFieldValues`, names of ids in `metaData`. */
export type Entity = Record<string, unknown>

export type RecordKind = 'lead' | 'contact' | 'deal' | 'company' | 'task'

/** The record that a dialog or an installed app is about. */
export interface RecordReference {
  kind: RecordKind
  id: number
  name: string
}

/** How many records a page of a list holds. */
export const PAGE_SIZE = 10

export interface Search {
  jsonRule?: JsonRule
  /** Counted from 0. */
  page?: number
  size?: number
  sortParam?: SortParam
  fields?: readonly string[]
}

/** Where a kind is searched, and where the layouts of its list and its forms are published. */
const PATHS: Record<RecordKind, Record<'search' | 'columns' | 'create' | 'edit', string>> = {
  lead: {
    search: 'search/lead',
    columns: 'leads/layout/list',
    create: 'ui/layouts/CREATE/LEAD',
    edit: 'ui/layouts/EDIT/LEAD',
  },
  contact: {
    search: 'search/contact',
    columns: 'contacts/layout/list',
    create: 'ui/layouts/CREATE/CONTACT',
    edit: 'ui/layouts/EDIT/CONTACT',
  },
  deal: {
    search: 'search/deal',
    columns: 'deals/layout/list',
    create: 'deals/layout?view=create',
    edit: 'deals/layout?view=edit',
  },
  company: {
    search: 'search/company',
    columns: 'companies/layout/list',
    create: 'companies/layout?view=create',
    edit: 'companies/layout?view=edit',
  },
  task: {
    search: 'tasks/search',
    columns: 'ui/layouts/list/task',
    create: 'ui/layouts/CREATE/TASK',
    edit: 'ui/layouts/EDIT/TASK',
  },
}

/** The requests that all record kinds share. A kind adds how its rows are read, and what only it has. */
export abstract class RecordsRepository<Row> extends BaseApiService {
  readonly #page
  readonly #plural

  constructor(
    readonly kind: RecordKind,
    row: v.GenericSchema<unknown, Row>,
    /** The fields of its rows in a list. */
    private readonly fields: readonly string[],
  ) {
    super()
    this.#page = pageOf(row)
    this.#plural = pluralOf(kind)
  }

  search(search?: Search) {
    return this.#searchFor(this.#page, search)
  }

  /** The ten last ones that were added. Rows hold few values, and which these are depends on the kind. */
  async getNewest(): Promise<{ id: number }[]> {
    const { content } = await this.#searchFor(pageOf(v.object({ id: int })), {
      sortParam: { by: 'createdAt', order: 'desc' },
      fields: ['id'],
    })
    return content
  }

  #searchFor<Page>(
    reply: v.GenericSchema<unknown, Page>,
    { jsonRule, page = 0, size = PAGE_SIZE, sortParam = defaultSortParam, fields = this.fields }: Search = {},
  ) {
    return this.send('POST', PATHS[this.kind].search, {
      query: { sort: `${sortParam.by},${sortParam.order}`, page, size },
      body: { fields, jsonRule: jsonRule && writeRule(jsonRule) },
      reply,
    })
  }

  /** A reply without the record's id is no record: edited, it would empty all fields. */
  getDetails(id: number): Promise<Entity> {
    const reply = v.looseObject({ id: v.pipe(int, v.literal(id)) })
    return this.send('GET', encoded`${this.#plural}/${id}`, { reply })
  }

  async getColumnsLayout(): Promise<ColumnResponse[]> {
    const layout = await this.send('GET', PATHS[this.kind].columns, { reply: ColumnsLayout })
    return layout.pageConfig.tableConfig.columns
  }

  getCreateLayout(): Promise<LayoutSection[]> {
    return this.#getLayout('create')
  }

  /** Serves both the edit form and the info page. */
  getEditLayout(): Promise<LayoutSection[]> {
    return this.#getLayout('edit')
  }

  async #getLayout(view: 'create' | 'edit'): Promise<LayoutSection[]> {
    const { layoutItems } = await this.send('GET', PATHS[this.kind][view], { reply: Layout })
    return layoutItems
  }

  save(entity: Entity): Promise<unknown> {
    return this.send('POST', `${this.#plural}/`, { body: entity })
  }

  edit(id: number, entity: Entity): Promise<unknown> {
    return this.send('PUT', encoded`${this.#plural}/${id}`, { body: entity })
  }
}
