import { useEffect } from 'react'
import type { UiState } from '../../../core/bloc/states_events'
import { type LookupContent, LookupRepository } from '../../../data/records/lookup_repository'
import { S } from '../../../texts/l10n'
import { confirm } from '../confirmation_alert'
import { AppDropDown } from '../fields/app_drop_down'
import type { FrameProps } from '../input_frame'
import { LoadAgain } from '../load_again'
import { Lookup } from '../lookup/lookup'
import styles from './pipeline_selector.module.css'

/** A pipeline, and how far a record has come in it. */
export interface ChosenPipeline extends LookupContent {
  stage?: LookupContent
}

interface Props extends Omit<FrameProps, 'suffix'> {
  value?: ChosenPipeline
  /** A newly chosen pipeline comes without a stage. */
  onChanged: (value?: ChosenPipeline) => void
  lookupUrl: string
  /** The open ones of the chosen pipeline. */
  stages: UiState<readonly LookupContent[]>
  /** Asks for them when they are first needed, and when that has failed. */
  getStages: () => void
  isEnabled?: boolean
}

const repository = new LookupRepository()

/** Chooses a pipeline, and below it one of its open stages. */
export function PipelineSelector({
  value,
  onChanged,
  lookupUrl,
  stages,
  getStages,
  isEnabled = true,
  ...frame
}: Props) {
  useEffect(() => {
    if (isEnabled && value && stages.kind === 'Default') getStages()
  })
  return (
    <div className={styles.pipeline}>
      <Lookup
        {...frame}
        value={value}
        onChanged={onChanged}
        getOptions={(text) => repository.getLookupContent(lookupUrl, text)}
        confirmChange={value && confirmNewPipeline}
        isEnabled={isEnabled}
      />
      <div>
        <StageDropDown
          stage={value?.stage}
          stages={value && stages}
          onChanged={(stage) => value && onChanged({ ...value, stage })}
          isEnabled={isEnabled}
        />
        {value && stages.kind === 'Error' && <LoadAgain error={stages.error} onPressed={getStages} />}
      </div>
    </div>
  )
}

const confirmNewPipeline = () =>
  confirm({
    title: S.pipelineLookup_alertTitle_warning,
    message: S.pipelineLookup_alertContent_warningText,
  })

interface StageProps {
  stage?: LookupContent
  /** There are none without a pipeline. */
  stages?: UiState<readonly LookupContent[]>
  onChanged: (stage?: LookupContent) => void
  isEnabled: boolean
}

function StageDropDown({ stage, stages, onChanged, isEnabled }: StageProps) {
  const open = stages?.kind === 'Success' ? stages.data.map(({ id, name }) => ({ id, name })) : []
  // A record may stand in a stage that closes it. That one is offered as long as it is chosen.
  const offered = !stage || open.some(({ id }) => id === stage.id) ? open : [stage, ...open]
  const hint =
    stages?.kind === 'Progress' ? S.lookupFormField_label_loadingSuggestions : S.pipelineField_hint_stage
  return (
    <AppDropDown
      label={S.pipelineField_label_pipelineStage}
      options={offered.map(({ id, name }) => ({ value: id, text: name }))}
      value={stage?.id}
      onChanged={(picked) => onChanged(offered.find(({ id }) => id === picked))}
      hint={stage?.name ?? hint}
      isEnabled={isEnabled && open.length > 0}
    />
  )
}
