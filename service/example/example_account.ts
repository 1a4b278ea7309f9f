import { Account } from '../records/account'
import { users } from '../users'
import { addActivities } from './activities'
import { addCalls } from './calls'
import { addCompanies } from './companies'
import { addContacts } from './contacts'
import { addDeals } from './deals'
import { addEmails } from './emails'
import { Example } from './example'
import { addConvertedLeads, addInns } from './large_company'
import { addLeads } from './leads'
import { findLines } from './lines'
import { addMessages } from './messages'
import { addPipelines, addProducts } from './products_and_pipelines'
import { SMART_LISTS } from './smart_lists'

export interface ExampleOptions {
  /** How many leads there are, instead of the example's own. */
  leads?: number
  /** How many tasks there are at least. */
  tasks?: number
  /** How many messages the busiest conversation has at least. */
  messages?: number
}

/** The account of a company that sells office furniture: always the same, but for the dates. */
export function exampleAccount({ leads, tasks, messages }: ExampleOptions = {}): Account {
  const example = new Example(new Account(SMART_LISTS))
  for (const user of users) example.account.add('user', { ...user })
  addProducts(example)
  addPipelines(example)
  addCompanies(example)
  addContacts(example)
  addDeals(example)
  addLeads(example, leads)
  // With random numbers of their own, these are the same for any number of leads.
  const late = new Example(example.account)
  const inns = addInns(late)
  if (leads === undefined) addConvertedLeads(late, inns)
  addActivities(late, tasks)
  const lines = findLines(late)
  addCalls(late, lines)
  addMessages(late, lines, messages)
  addEmails(late, lines)
  return example.account
}
