import * as v from 'valibot'
import { int, listOf, maybe, text, toMember } from '../../core/utils/models'
import { encoded } from '../network/base_api_service'
import type { EntityType } from '../records/entity_type'
import { EntityLookupResponse, Metadata, nameOf, pageOf, RecordActions } from '../records/record_values'
import { type Entity, RecordsRepository, type Search } from '../records/records_repository'

export type TaskResponse = v.InferOutput<typeof TaskResponse>
const TaskResponse = v.object({
  id: int,
  name: text,
  description: text,
  status: maybe(int),
  type: maybe(int),
  priority: maybe(int),
  assignedTo: maybe(int),
  /** In milliseconds. The service writes 0 for a task without a due time. */
  dueDate: v.pipe(
    maybe(int),
    v.transform((milliseconds) => milliseconds || undefined),
  ),
  recordActions: maybe(RecordActions),
})

export type TaskDetailsResponse = v.InferOutput<typeof TaskDetailsResponse>
export const TaskDetailsResponse = v.object({
  description: text,
  type: maybe(int),
  dueDate: maybe(v.union([v.string(), v.number()])),
  /** The internal name of an option. */
  reminder: text,
  status: maybe(int),
  priority: maybe(int),
  assignedTo: maybe(int),
  relation: listOf(EntityLookupResponse),
  metaData: maybe(Metadata),
  createdAt: maybe(v.string()),
  updatedAt: maybe(v.string()),
  createdBy: maybe(int),
  updatedBy: maybe(int),
  ownerId: maybe(int),
})

/** A task as lists show it: with the names of its status, type, priority and assignee. */
export interface Task {
  id: number
  name: string
  description: string
  status: string
  type: string
  priority: string
  assignedTo: string
  /** In milliseconds; undefined for a task without a due time. */
  dueByTime?: number
  recordActions?: RecordActions
}

export function toTask(task: TaskResponse, metaData?: Metadata): Task {
  const { id, name, description, dueDate, recordActions } = task
  const named = (field: 'status' | 'type' | 'priority' | 'assignedTo') =>
    nameOf(metaData, field, task[field]) ?? ''
  return {
    id,
    name,
    description,
    status: named('status'),
    type: named('type'),
    priority: named('priority'),
    assignedTo: named('assignedTo'),
    dueByTime: dueDate,
    recordActions,
  }
}

/** The states of a task, and the filters for the tasks of a record. */
type TaskStatus = (typeof TASK_STATUSES)[number]
const TASK_STATUSES = ['pending', 'open', 'in_progress', 'completed', 'overdue', 'all', 'undefined'] as const

/** Reads the name of a status, such as "In progress". */
export const toTaskStatus = (name: string): TaskStatus =>
  toMember(TASK_STATUSES, name.trim().replaceAll(' ', '_'))

interface RelatedTasks {
  kind: EntityType
  id: number
  status?: TaskStatus
  /** Counted from 0. */
  page?: number
  size?: number
}

export class TasksRepository extends RecordsRepository<TaskResponse> {
  constructor() {
    super('task', TaskResponse, [])
  }

  override search(search?: Search) {
    return super.search({ sortParam: { by: 'dueDate', order: 'asc' }, ...search })
  }

  /** The tasks of a record, the soonest due first. */
  getRelatedTasks({ kind, id, status = 'all', page = 0, size = 20 }: RelatedTasks) {
    return this.send('GET', 'tasks/relation', {
      query: {
        targetEntityType: kind.toUpperCase(),
        targetEntityId: id,
        size,
        page,
        sort: 'dueDate,asc',
        filterParam: status === 'all' || status === 'undefined' ? '' : status,
      },
      reply: pageOf(TaskResponse),
    })
  }

  /** The service wants two ids in the task itself: the account's, and the task's own as a text. */
  override async edit(id: number, task: Entity): Promise<unknown> {
    const { tenantId = (await this.getDetails(id)).tenantId } = task
    return super.edit(id, { ...task, id: String(id), tenantId })
  }

  async markTaskAsCompleted(id: number): Promise<void> {
    await this.send('PUT', encoded`tasks/${id}/complete`)
  }

  async delete(id: number): Promise<void> {
    await this.send('DELETE', encoded`tasks/${id}`)
  }
}
