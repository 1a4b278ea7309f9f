import { TasksRepository } from '../activities/tasks_repository'
import { CompaniesRepository } from './companies_repository'
import { ContactsRepository } from './contacts_repository'
import { DealsRepository } from './deals_repository'
import { LeadsRepository } from './leads_repository'
import type { RecordKind } from './records_repository'

const REPOSITORIES = {
  lead: LeadsRepository,
  contact: ContactsRepository,
  deal: DealsRepository,
  company: CompaniesRepository,
  task: TasksRepository,
}

export const repositoryOf = (kind: RecordKind) => new REPOSITORIES[kind]()
