import { type Page, PagedBloc } from '../../core/bloc/paged_bloc'
import { same } from '../../core/utils/same'
import { PAGE_SIZE } from '../../data/records/records_repository'
import { defaultSortParam, type JsonRule, type SortParam } from '../../data/records/search'
import type { PermissionsBloc } from '../blocs/permissions_bloc'
import { getJsonRule } from './json_rules'
import type { RowSource } from './listing'
import type { ApplyFiltersBloc, ApplySearchBloc, ApplySortBloc } from './query_blocs'

interface Query {
  jsonRule?: JsonRule
  sortParam: SortParam
}

/** The records that a list always selects. */
export class RecordListBloc<Content, Row extends { id: number }> extends PagedBloc<Row> {
  protected readonly pageSize = PAGE_SIZE

  constructor(protected readonly list: RowSource<Content, Row>) {
    super()
  }

  protected getQuery(): Query {
    const { alwaysRule = [], firstSort = defaultSortParam } = this.list
    return { jsonRule: getJsonRule([alwaysRule].flat(), ''), sortParam: firstSort }
  }

  protected async fetchPage(page: number, size: number): Promise<Page<Row>> {
    const { repository, firstPage = 0, toRow } = this.list
    const { content, last, totalElements, metaData } = await repository.search({
      ...this.getQuery(),
      page: page + firstPage,
      size,
    })
    return { rows: content.map((record) => toRow(record, metaData)), isLast: last, total: totalElements }
  }
}

/** The records that the filters, the sorting and the search ask for. It begins anew whenever they ask for others. */
export class ListingBloc<Content, Row extends { id: number }> extends RecordListBloc<Content, Row> {
  #query?: Query

  constructor(
    list: RowSource<Content, Row>,
    private readonly filters: ApplyFiltersBloc,
    private readonly sort: ApplySortBloc,
    private readonly searched: ApplySearchBloc,
    /** Only for listings that the home screen replaces by others. */
    private readonly permissions?: PermissionsBloc,
  ) {
    super(list)
  }

  override start(): void {
    this.follow(this.sort, () => this.#update())
    this.follow(this.searched, () => this.#update())
    this.follow(this.filters, () => this.#update())
  }

  #update(): void {
    if (!this.filters.state) return
    const query = this.getQuery()
    if (same(query, this.#query)) return
    this.#query = query
    this.reload()
  }

  /** A failure waits for the permissions: with them, a user who may not read these records is shown others. */
  protected override async fetchPage(page: number, size: number): Promise<Page<Row>> {
    try {
      return await super.fetchPage(page, size)
    } catch (error) {
      if (this.permissions?.state.kind === 'Progress') await this.permissions.getPermissions()
      throw error
    }
  }

  protected override getQuery(): Query {
    const rules = [this.list.alwaysRule ?? [], this.filters.state?.rules ?? []].flat()
    return { jsonRule: getJsonRule(rules, this.searched.state), sortParam: this.sort.state }
  }
}
