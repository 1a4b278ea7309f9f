import { type Page, PagedBloc } from '../../core/bloc/paged_bloc'
import { same } from '../../core/utils/same'
import { PAGE_SIZE } from '../../data/records/records_repository'
import type { JsonRule, SortParam } from '../../data/records/search'
import { getJsonRule } from './json_rules'
import type { Listing } from './listing'
import type { ApplyFiltersBloc, ApplySearchBloc, ApplySortBloc } from './query_blocs'

interface Query {
  jsonRule?: JsonRule
  sortParam: SortParam
}

/** The records that the filters, the sorting and the search ask for. It begins anew whenever they ask for others. */
export class ListingBloc<Content, Row extends { id: number }> extends PagedBloc<Row> {
  #query?: Query

  constructor(
    private readonly listing: Listing<Content, Row>,
    private readonly filters: ApplyFiltersBloc,
    private readonly sort: ApplySortBloc,
    private readonly searched: ApplySearchBloc,
  ) {
    super()
  }

  override start(): void {
    this.follow(this.sort, () => this.#update())
    this.follow(this.searched, () => this.#update())
    this.follow(this.filters, () => this.#update())
  }

  #update(): void {
    const { alwaysRule } = this.listing
    if (!this.filters.state) return
    const rules = [alwaysRule ?? [], this.filters.state.rules].flat()
    const query = { jsonRule: getJsonRule(rules, this.searched.state), sortParam: this.sort.state }
    if (same(query, this.#query)) return
    this.#query = query
    this.reload()
  }

  protected async fetchPage(page: number, count = 1): Promise<Page<Row>> {
    const { repository, firstPage = 0, toRow } = this.listing
    const query = this.#query ?? { sortParam: this.sort.state }
    const { content, last, totalElements, metaData } = await repository.search({
      ...query,
      page: page + firstPage,
      size: count * PAGE_SIZE,
    })
    return { rows: content.map((record) => toRow(record, metaData)), isLast: last, total: totalElements }
  }
}
