import type { ReactNode } from 'react'
import { Provide, useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { formatDate } from '../../core/utils/dates'
import { ContentNotFoundException } from '../../data/network/exceptions'
import { DealsRepository } from '../../data/records/deals_repository'
import { type EntityType, toEntityType } from '../../data/records/entity_type'
import type { EntityLookupResponse } from '../../data/records/record_values'
import { S } from '../../texts/l10n'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { drawAmount } from '../custom_widgets/amount'
import { CircularBoxedText } from '../custom_widgets/circular_boxed_text'
import { EntityRow, type Line } from '../custom_widgets/entity_row'
import { LoadAgain } from '../custom_widgets/load_again'
import { ListItem } from '../listing/record_rows'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { type RecordProps, RecordProvider } from '../record/record_provider'
import { EstimatedValuesBloc } from './estimated_values_bloc'
import styles from './related_entities.module.css'

/** The records that a task or a meeting is about. */
export function RelatedEntities({ entities }: { entities: readonly EntityLookupResponse[] }) {
  const permissions = useWatched(PermissionsBloc)
  const readable = entities
    .map(({ targetEntityType, ...entity }) => ({ ...entity, kind: toEntityType(targetEntityType) }))
    .filter(({ kind }) => permissions.hasReadAccess(kind))
  if (!entities.length) return <p className={styles.message}>{S.relatedEntities_label_noEntities}</p>
  if (!readable.length)
    return <p className={styles.message}>{S.relatedEntities_label_noneReadable(entities.length)}</p>
  return (
    <div className={styles.cards}>
      {readable.map(
        ({ kind, targetEntityId: id, targetEntityName: name }) =>
          hasCard(kind) && id !== undefined && <Card key={`${kind} ${id}`} kind={kind} id={id} name={name} />,
      )}
    </div>
  )
}

/** The lines on the card of each kind. */
const LINES = {
  lead: (lead) => [
    { column: 'companyName', value: lead.getCompanyName() },
    { column: 'ownerId', value: lead.getOwnerName() },
  ],
  deal: (deal) => [
    { column: 'ownedBy', value: deal.getOwnerName(), look: 'strong' },
    { column: 'estimatedValue', value: drawAmount(deal.data?.estimatedValue, false), look: 'strong' },
    {
      column: 'estimatedClosureOn',
      value: formatDate(deal.data?.estimatedClosureOn, 'dd MMM yyyy'),
      look: 'faint',
    },
  ],
  contact: (contact) => [
    { column: 'company', value: contact.getCompanyName() },
    { column: 'designation', value: contact.data?.designation },
    { column: 'department', value: contact.data?.department },
  ],
} satisfies Partial<Record<EntityType, (record: RecordDetailsBloc) => Line[]>>

type CardKind = keyof typeof LINES

const hasCard = (kind: EntityType): kind is CardKind => kind in LINES

/** One record, which loads by itself. A contact shows its open deals, too, as far as the user may read them. */
function Card({ kind, ...record }: RecordProps & { kind: CardKind }) {
  const permissions = useBloc(PermissionsBloc)
  const getOpenDeals = (baseCurrencyId?: number) =>
    new DealsRepository().getTotalDeals({ entityType: 'contact', entityId: record.id, baseCurrencyId })
  return (
    <RecordProvider kind={kind} {...record}>
      {kind === 'contact' && permissions.hasReadAccess('deal') ? (
        <Provide blocs={(find) => [new EstimatedValuesBloc(find, getOpenDeals)]}>
          <ContactWithDeals />
        </Provide>
      ) : (
        <RecordItem kind={kind} />
      )}
    </RecordProvider>
  )
}

function ContactWithDeals() {
  const deals = useWatched(EstimatedValuesBloc)
  const labels = useWatched(EntityLabelsBloc)
  const total = deals.getTotal()
  const label = labels.getLabel('deal')
  return (
    <RecordItem
      kind="contact"
      caption={total && S.relatedEntities_label_deals(total.numberOfDeals, label)}
      lastLine={
        total && total.numberOfDeals > 0 ? (
          <>
            {S.relatedEntities_label_openDeals(label, total.numberOfDeals)} {drawAmount(total.value, false)}
          </>
        ) : undefined
      }
    />
  )
}

interface ItemProps {
  kind: CardKind
  /** Stands in place of the stage of its pipeline. */
  caption?: string
  lastLine?: ReactNode
}

function RecordItem({ kind, caption, lastLine }: ItemProps) {
  const record = useBloc(RecordDetailsBloc)
  const outcome = useBlocState(record)
  const columns = useWatched(EntityColumnsBloc)
  const labels = useWatched(EntityLabelsBloc)
  const name = record.getFullName()
  const isHidden = outcome.kind === 'Error' && outcome.error instanceof ContentNotFoundException
  return (
    <>
      <ListItem
        id={record.id}
        name={name || `#${record.id}`}
        initials={record.getInitials()}
        screen={`home/${kind}_details`}
      >
        <EntityRow
          mark={<CircularBoxedText text={record.getInitials()} />}
          caption={caption ?? record.data?.pipeline?.stage?.name}
          kind={labels.getLabel(kind)}
          name={name}
          id={record.id}
          lines={
            isHidden
              ? [{ column: 'hidden', value: S.relatedEntities_label_noPermission }]
              : [...LINES[kind](record), { column: 'openDeals', value: lastLine }]
          }
          columns={columns}
        />
      </ListItem>
      {outcome.kind === 'Error' && !isHidden && (
        <LoadAgain error={outcome.error} onPressed={() => record.getDetails()} />
      )}
    </>
  )
}
