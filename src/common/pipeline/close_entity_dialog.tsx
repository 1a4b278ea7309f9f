import { useId, useState } from 'react'
import { useWatched } from '../../core/bloc/provide'
import { readNumber } from '../../core/utils/numbers'
import type { PipelineResponse, PipelineStage } from '../../data/records/pipelines_repository'
import type { MoneyResponse } from '../../data/records/record_values'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { StandardPicklistsBloc } from '../blocs/standard_picklists_bloc'
import { getFirstCurrency, Money, type TypedMoney } from '../custom_widgets/fields/money'
import styles from './close_entity_dialog.module.css'
import { ClosedIcon } from './closed_icon'
import { getReasons, getStagesToClose } from './closing_stages'
import type { PipelineBloc } from './pipeline_bloc'
import { MoveButton, PipelineDialog } from './pipeline_dialog'

interface Props {
  pipeline: PipelineBloc
  details: PipelineResponse
}

/** Closes a record as won, unqualified or lost. */
export function CloseEntityDialog({ pipeline, details }: Props) {
  const labels = useWatched(EntityLabelsBloc)
  const { kind } = pipeline.record
  const label = labels.getLabel(kind)
  const [chosen, setChosen] = useState<PipelineStage>()
  /** By stage: each keeps its reason while the user looks at the others. */
  const [picked, setPicked] = useState<Record<number, string>>({})
  // A deal is won in the currency that it was estimated in.
  const unknownValue = { amount: '', currencyId: pipeline.record.data?.estimatedValue?.currencyId }
  const [value, setValue] = useState<TypedMoney>(unknownValue)
  const actualValue = useMoney(value)
  const groupId = useId()

  const isWon = chosen?.forecastingType === 'CLOSED_WON'
  const isValueNeeded = isWon && kind === 'deal'
  const reasons = chosen ? getReasons(details, chosen) : []
  const reason = (chosen && picked[chosen.id]) ?? reasons[0] ?? ''

  function choose(stage: PipelineStage) {
    setChosen(stage)
    setValue(unknownValue)
  }

  return (
    <PipelineDialog pipeline={pipeline} title={S.closeEntityDialog_title(label)}>
      <fieldset className={styles.ways}>
        <legend>{`${S.closeEntityDialog_label_selectOneToClose} ${label}`}</legend>
        {getStagesToClose(details).map((stage) => (
          <div key={stage.id} data-chosen={stage === chosen}>
            <label className={styles.way}>
              <input type="radio" name={groupId} checked={stage === chosen} onChange={() => choose(stage)} />
              <ClosedIcon isWon={stage.forecastingType === 'CLOSED_WON'} />
              {`${label} ${stage.name}`}
            </label>
            {stage === chosen && reasons.length > 0 && (
              <Reasons
                label={stage.name}
                reasons={reasons}
                value={reason}
                onChanged={(reason) => setPicked({ ...picked, [stage.id]: reason })}
              />
            )}
            {stage === chosen && isValueNeeded && (
              <div className={styles.value}>
                <Money
                  label={S.closeDealDialog_label_actualValue}
                  value={value}
                  onChanged={setValue}
                  error={value.amount.trim() && !actualValue ? S.filter_label_invalidNumber : undefined}
                />
              </div>
            )}
          </div>
        ))}
      </fieldset>
      <MoveButton
        label={S.closeEntityDialog_title(label)}
        stageId={isValueNeeded && !actualValue ? undefined : chosen?.id}
        closing={{ reasonForClosing: isWon ? undefined : reason, actualValue }}
      />
    </PipelineDialog>
  )
}

/** Undefined until there is an amount. Without a chosen currency it is in the one that the input shows. */
function useMoney({ amount, currencyId }: TypedMoney): MoneyResponse | undefined {
  const picklists = useWatched(StandardPicklistsBloc)
  const value = readNumber(amount)
  if (value === undefined) return
  return {
    currencyId: currencyId ?? getFirstCurrency(picklists.data?.CURRENCY ?? [])?.id,
    value: Number(value),
  }
}

interface ReasonsProps {
  label: string
  reasons: readonly string[]
  value: string
  onChanged: (reason: string) => void
}

function Reasons({ label, reasons, value, onChanged }: ReasonsProps) {
  const groupId = useId()
  return (
    <div role="radiogroup" aria-label={label} className={styles.reasons}>
      {reasons.map((reason) => (
        <label key={reason}>
          <input type="radio" name={groupId} checked={reason === value} onChange={() => onChanged(reason)} />
          {reason}
        </label>
      ))}
    </div>
  )
}
