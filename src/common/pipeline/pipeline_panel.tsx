import { useId, useRef, useState } from 'react'
import { Provide, useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import type { PipelineResponse, PipelineStage } from '../../data/records/pipelines_repository'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { Button } from '../custom_widgets/button'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { Fold } from '../custom_widgets/fold'
import { Icon } from '../custom_widgets/icon'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { LoadAgain } from '../custom_widgets/load_again'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { ChosenIcon, DropDownIcon, InfoIcon } from '../res/icons'
import { ClosedIcon } from './closed_icon'
import { getClosedStage, getStagesToClose, isClosing } from './closing_stages'
import { PipelineBloc } from './pipeline_bloc'
import { usePipelineDialog } from './pipeline_dialog'
import styles from './pipeline_panel.module.css'
import { PipelineStageDetailsDialog } from './pipeline_stage_details_dialog'

/** How far a record has come in its pipeline. Unfolded, it shows the stages, and moves the record. */
export function PipelinePanel() {
  return (
    <Provide blocs={(find) => [new PipelineBloc(find(RecordDetailsBloc), find(RecordChangesBloc))]}>
      <Panel />
    </Provide>
  )
}

function Panel() {
  const pipeline = useBloc(PipelineBloc)
  const [isUnfolded, setUnfolded] = useState(false)
  const { name, stageName, closedAs } = useProgress(isUnfolded)
  const header = useRef<HTMLButtonElement>(null)
  const stagesId = useId()

  function toggle() {
    pipeline.isFollowing = !isUnfolded
    if (!isUnfolded) pipeline.getPipeline()
    setUnfolded(!isUnfolded)
  }

  return (
    <section className={styles.panel} data-closed-as={closedAs}>
      <h2>
        <button
          ref={header}
          type="button"
          className={styles.header}
          aria-expanded={isUnfolded}
          aria-controls={stagesId}
          onClick={toggle}
        >
          {closedAs && <ClosedIcon isWon={closedAs === 'won'} />}
          <span className={styles.names}>
            <span>{closedAs ? stageName : name}</span>
            {!closedAs && <span>{stageName}</span>}
          </span>
          <Icon shape={DropDownIcon} size={20} />
        </button>
      </h2>
      <Fold id={stagesId} isUnfolded={isUnfolded}>
        <div className={styles.content}>
          {/* The button that had the focus is gone then. */}
          <Stages onClosed={() => header.current?.focus()} />
        </div>
      </Fold>
    </section>
  )
}

/** Read from the record while the stages are folded, unless these are newer: they come with the reply to a move. */
function useProgress(isUnfolded: boolean) {
  const record = useWatched(RecordDetailsBloc)
  const pipeline = useWatched(PipelineBloc)
  if ((isUnfolded || pipeline.isAhead) && pipeline.shown) return progressIn(pipeline.shown)
  const { pipeline: { name = '', stage } = {}, forecastingType = 'undefined' } = record.data ?? {}
  return { name, stageName: stage?.name ?? '', closedAs: CLOSED_AS[forecastingType] }
}

function progressIn(pipeline: PipelineResponse) {
  const { name, stages } = pipeline
  const closed = getClosedStage(pipeline)
  const stage = closed ?? stages.find(({ status }) => status === 'IN_PROGRESS')
  return { name, stageName: stage?.name ?? '', closedAs: closed && CLOSED_AS[closed.forecastingType] }
}

const CLOSED_AS: Partial<Record<string, 'won' | 'lost'>> = {
  CLOSED_WON: 'won',
  CLOSED_LOST: 'lost',
  CLOSED_UNQUALIFIED: 'lost',
}

function Stages({ onClosed }: { onClosed: () => void }) {
  const pipeline = useBloc(PipelineBloc)
  const outcome = useBlocState(pipeline)
  const mayUpdate = useUpdateAccess()
  const openDialog = usePipelineDialog()
  if (outcome.kind === 'Default') return null
  if (outcome.kind === 'Error')
    return <LoadAgain error={outcome.error} onPressed={() => pipeline.getPipeline()} />
  if (!pipeline.shown) return <CircularProgress />

  const openStages = pipeline.shown.stages.filter((stage) => !isClosing(stage))
  const closedStage = getClosedStage(pipeline.shown)
  const mayMove = mayUpdate && !pipeline.record.isConvertedAndWon()
  const showDetails = (stage: PipelineStage, mayMarkCurrent = false) =>
    openDialog(
      <PipelineStageDetailsDialog pipeline={pipeline} stage={stage} mayMarkCurrent={mayMarkCurrent} />,
    )
  if (!openStages.length) return null
  return (
    <>
      <ol className={styles.stages}>
        {openStages.map((stage) => {
          const isCurrent = stage.status === 'IN_PROGRESS'
          return (
            <li key={stage.id}>
              <button
                type="button"
                aria-current={isCurrent ? 'step' : undefined}
                data-status={stage.status}
                onClick={() => showDetails(stage, mayMove && !isCurrent)}
              >
                <span>{stage.status === 'COMPLETED' && <Icon shape={ChosenIcon} size={18} />}</span>
                {stage.name}
              </button>
            </li>
          )
        })}
      </ol>
      {closedStage ? (
        <ClosedStatus stage={closedStage} onTap={() => showDetails(closedStage)} />
      ) : (
        mayUpdate &&
        getStagesToClose(pipeline.shown).length > 0 && (
          <CloseButton details={pipeline.shown} onClosed={onClosed} />
        )
      )}
    </>
  )
}

function useUpdateAccess(): boolean {
  useWatched(PermissionsBloc)
  const record = useWatched(RecordDetailsBloc)
  return record.getRights().hasUpdateAccess()
}

function ClosedStatus({ stage, onTap }: { stage: PipelineStage; onTap: () => void }) {
  return (
    <div className={styles.closed}>
      <ClosedIcon isWon={stage.forecastingType === 'CLOSED_WON'} />
      <p>
        <span>{S.pipeline_label_status}</span>
        {stage.name}
      </p>
      <InkWellIconButton icon={InfoIcon} label={S.pipeline_button_statusDetails} onTap={onTap} />
    </div>
  )
}

const closeEntityDialog = () => import('./close_entity_dialog')

function CloseButton({ details, onClosed }: { details: PipelineResponse; onClosed: () => void }) {
  const pipeline = useBloc(PipelineBloc)
  const labels = useWatched(EntityLabelsBloc)
  const openDialog = usePipelineDialog()
  async function close() {
    const code = await navigator.load(closeEntityDialog)
    if (code && (await openDialog(<code.CloseEntityDialog pipeline={pipeline} details={details} />)))
      onClosed()
  }
  return (
    <div className={styles.close}>
      <Button
        look="stroked"
        allCaps={false}
        label={S.closeEntityDialog_title(labels.getLabel(pipeline.record.kind))}
        onPressed={close}
      />
    </div>
  )
}
