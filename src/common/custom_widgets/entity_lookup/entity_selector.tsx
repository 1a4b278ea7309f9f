import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useWatched } from '../../../core/bloc/provide'
import { isSameReference, type Reference, toEntityType } from '../../../data/records/entity_type'
import type { PickListValue } from '../../../data/records/layout'
import { type LookupContent, LookupRepository } from '../../../data/records/lookup_repository'
import { type EntityLookupResponse, referenceOf, toEntityLookup } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import { EntityLabelsBloc } from '../../blocs/entity_labels_bloc'
import { AppDropDown } from '../fields/app_drop_down'
import { Lookup } from '../lookup/lookup'
import styles from './entity_selector.module.css'
import { ListItemRelatedTo } from './list_item_related_to'

interface Props {
  label: string
  /** The record kinds on offer, and where records of each are looked up. */
  entityTypes: readonly PickListValue[]
  relatedEntities: readonly EntityLookupResponse[]
  onChanged: (entities: EntityLookupResponse[]) => void
  /** Takes any number of records of a kind, which the user chooses before each search. */
  multiplePerType?: boolean
  /** The people who are invited to a meeting. Records that they stand for can't be removed. */
  invitees?: readonly Reference[]
  isEnabled?: boolean
  error?: string
  helperText?: string
}

const repository = new LookupRepository()

/** Collects the records that a task or a meeting is about. */
export function EntitySelector({
  label,
  entityTypes,
  relatedEntities,
  onChanged,
  multiplePerType = false,
  invitees = [],
  isEnabled = true,
  error,
  helperText,
}: Props) {
  const labels = useWatched(EntityLabelsBloc)
  const [chosen, choose] = useState<PickListValue>()
  const place = useRef<HTMLDivElement>(null)
  const list = useRef<HTMLUListElement>(null)
  const offered = entityTypes.filter(
    ({ name }) => multiplePerType || !relatedEntities.some((entity) => kindOf(entity) === toEntityType(name)),
  )
  const current =
    offered.find(({ name }) => name === chosen?.name) ?? (multiplePerType ? undefined : offered[0])
  const { name: kind, lookupUrl = '' } = current ?? {}

  function change(entities: EntityLookupResponse[]) {
    // The input or the button in use goes away, and would take the focus along.
    if (place.current?.contains(document.activeElement)) place.current.focus()
    onChanged(entities)
  }

  function add({ id, name }: LookupContent) {
    const added = toEntityLookup({ kind: toEntityType(kind), id, name })
    if (relatedEntities.some((entity) => isSameReference(referenceOf(entity), referenceOf(added)))) return
    choose(undefined)
    flushSync(() => change([...relatedEntities, added]))
    list.current?.lastElementChild?.scrollIntoView({ block: 'nearest' })
  }

  const isInvited = (entity: EntityLookupResponse) =>
    invitees.some((invitee) => isSameReference(invitee, referenceOf(entity)))

  return (
    <div ref={place} tabIndex={-1} className={styles.selector}>
      <AppDropDown
        label={label}
        hint={S.entitySelector_hint_type}
        options={offered.map((value) => ({
          value,
          text: labels.getLabel(toEntityType(value.name)) || (value.displayName ?? ''),
        }))}
        value={current}
        onChanged={choose}
        isEnabled={isEnabled && offered.length > 0}
      />
      <Lookup
        key={lookupUrl}
        label={S.entitySelector_label_entity}
        getOptions={(text) => repository.getLookupContent(lookupUrl, text)}
        onChanged={(picked) => picked && add(picked)}
        isEnabled={isEnabled && current !== undefined}
        error={error}
        helperText={helperText}
      />
      {relatedEntities.length > 0 && (
        <ul ref={list} aria-label={label} className={styles.entities}>
          {relatedEntities.map((entity) => (
            <ListItemRelatedTo
              key={JSON.stringify(referenceOf(entity))}
              entity={entity}
              onDelete={
                isEnabled && !isInvited(entity)
                  ? () => change(relatedEntities.filter((other) => other !== entity))
                  : undefined
              }
            />
          ))}
        </ul>
      )}
    </div>
  )
}

const kindOf = ({ targetEntityType }: EntityLookupResponse) => toEntityType(targetEntityType)
