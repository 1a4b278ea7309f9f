import { Bloc } from '../../../core/bloc/bloc'
import type { ColumnResponse, FieldType } from '../../../data/records/layout'
import type { JsonRule } from '../../../data/records/search'
import { type Filter, fromRule, isUnary, isValid, newFilter, toRule } from './filter'

/** One line of the sheet: a filter, or a saved rule that can't be edited here, only removed. */
export interface Line {
  id: number
  filter?: Filter
  saved?: JsonRule
  /** Whether errors are shown: not before the user has had a chance to give a value. */
  isChecked: boolean
}

interface Editing {
  lines: readonly Line[]
  /** The id of the line whose editor is on show. */
  selected?: number
}

export const isComplete = ({ filter }: Line) => !filter || isValid(filter)

/** The filters while they are edited. The listing hears of them when they are applied. */
export class EditFiltersBloc extends Bloc<Editing> {
  #count = 0

  constructor(
    rules: readonly JsonRule[],
    private readonly columns: readonly ColumnResponse[],
  ) {
    super({ lines: [] })
    const lines = rules.map((saved) => this.#line({ filter: fromRule(saved, columns), saved }))
    this.emit({ lines, selected: lines[0]?.id })
  }

  /** A stage belongs to a pipeline: its filter comes with one for the pipeline, which is edited first. */
  addFilter(column: ColumnResponse): void {
    const pipeline = this.columns.find(({ fieldType }) => fieldType === 'PIPELINE')
    const wanted = column.fieldType === 'PIPELINE_STAGE' && pipeline ? [pipeline, column] : [column]
    const added = wanted
      .filter(({ id }) => !this.state.lines.some(({ filter }) => filter?.column.id === id))
      .map((column) => this.#line({ filter: newFilter(column) }))
    if (!added[0]) return
    this.emit({ ...this.state, lines: [...this.state.lines, ...added] })
    this.selectLine(added[0].id)
  }

  getFilterOfType(type: FieldType): Filter | undefined {
    return this.state.lines.find(({ filter }) => filter?.column.fieldType === type)?.filter
  }

  /** From now on, the line that was selected before shows its errors. */
  selectLine(id: number | undefined): void {
    const { selected } = this.state
    this.emit({ lines: this.#map((line) => (line.id === selected ? check(line) : line)), selected: id })
  }

  removeLine({ id, filter }: Line): void {
    const removesStage = filter?.column.fieldType === 'PIPELINE'
    const lines = this.state.lines.filter((line) => line.id !== id && !(removesStage && isStage(line)))
    const isSelected = lines.some((line) => line.id === this.state.selected)
    this.emit({ lines, selected: isSelected ? this.state.selected : lines[0]?.id })
  }

  /** When the pipeline changes, the stage starts afresh: it belonged to the former one. */
  changeFilter(id: number, filter: Filter, isChecked: boolean): void {
    const former = this.state.lines.find((line) => line.id === id)?.filter
    const changed = this.#map((line) => (line.id === id ? { id, filter, isChecked } : line))
    this.emit({ ...this.state, lines: changed })
    if (filter.column.fieldType !== 'PIPELINE') return
    const stage = changed.find(isStage)
    if (stage && isUnary(filter.operator)) this.removeLine(stage)
    else if (stage?.filter && filter.value !== former?.value)
      this.changeFilter(stage.id, newFilter(stage.filter.column), false)
  }

  /** Undefined while a line is incomplete: then errors are shown, and the selected line is one that has some. */
  getRules(): JsonRule[] | undefined {
    const { lines, selected } = this.state
    const incomplete = lines.filter((line) => !isComplete(line)).map(({ id }) => id)
    if (!incomplete.length)
      return lines.flatMap(({ filter, saved }) => (filter ? toRule(filter) : (saved ?? [])))
    this.emit({
      lines: this.#map(check),
      selected: incomplete.find((id) => id === selected) ?? incomplete[0],
    })
  }

  #map(change: (line: Line) => Line): readonly Line[] {
    return this.state.lines.map(change)
  }

  #line(content: Pick<Line, 'filter' | 'saved'>): Line {
    return { ...content, id: ++this.#count, isChecked: false }
  }
}

const check = (line: Line): Line => ({ ...line, isChecked: true })

const isStage = ({ filter }: Line) => filter?.column.fieldType === 'PIPELINE_STAGE'
