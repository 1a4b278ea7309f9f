import { useEffect, useState } from 'react'
import { useBlocState } from '../../../core/bloc/provide'
import type { Invitee } from '../../../data/activities/meeting'
import { type LookupContent, LookupRepository } from '../../../data/records/lookup_repository'
import { S } from '../../../texts/l10n'
import { PipelineStagesBloc } from '../../blocs/pipeline_stages_bloc'
import { AppDropDown } from '../../custom_widgets/fields/app_drop_down'
import { LoadAgain } from '../../custom_widgets/load_again'
import { InviteeLookup } from '../../custom_widgets/lookup/invitee_lookup'
import { Lookup } from '../../custom_widgets/lookup/lookup'
import type { ValueProps } from './value_props'

const repository = new LookupRepository()

/** A record to compare with. Rules hold its id alone, so the name of a saved one is asked for. */
export function LookupValue({ filter: { column, value }, errorOf, onChanged }: ValueProps) {
  const { entity = '', lookupUrl = '' } = column.lookup ?? {}
  const picked = value as LookupContent | undefined
  const [name, setName] = useState(picked?.name)
  useEffect(() => {
    if (picked && !picked.name)
      repository.getLookupName(entity, picked.id).then(setName, () => setName(undefined))
  }, [entity, picked])

  return (
    <Lookup
      label={S.filterParam_selectValue_title}
      value={picked && { id: picked.id, name: picked.name || name || `#${picked.id}` }}
      getOptions={(text) => repository.getLookupContent(lookupUrl, text)}
      onChanged={onChanged}
      error={errorOf(value)}
    />
  )
}

/** Somebody who takes part in meetings. */
export function ParticipantValue({ filter: { value }, errorOf, onChanged }: ValueProps) {
  return (
    <InviteeLookup
      label={S.inviteesField_label_invitees}
      value={value as Invitee | undefined}
      onChanged={onChanged}
      error={errorOf(value)}
    />
  )
}

/** A stage of the pipeline that another filter of the sheet has chosen. */
export function StageValue({ filter: { value }, errorOf, onChanged, filters }: ValueProps) {
  const [stages] = useState(() => new PipelineStagesBloc(true))
  const outcome = useBlocState(stages)
  const pipelineId = (filters.getFilterOfType('PIPELINE')?.value as LookupContent | undefined)?.id
  useEffect(() => {
    if (pipelineId !== undefined) stages.getPipelineStages(pipelineId)
  }, [stages, pipelineId])
  const first = outcome.kind === 'Success' ? outcome.data[0] : undefined
  useEffect(() => {
    if (value === undefined && first) onChanged(first.id)
  })

  if (pipelineId === undefined) return <p>{S.filterParamPipelineStage_msg_disabledStages}</p>
  if (outcome.kind === 'Error')
    return <LoadAgain error={outcome.error} onPressed={() => stages.getPipelineStages(pipelineId)} />
  return (
    <AppDropDown
      label={S.filterParam_selectValue_title}
      hint={S.filterParamPipelineStage_hint_stage}
      options={(stages.data ?? []).map(({ id, name }) => ({ value: id, text: name }))}
      isEnabled={outcome.kind === 'Success'}
      value={value as number | undefined}
      onChanged={onChanged}
      error={errorOf(value)}
    />
  )
}
