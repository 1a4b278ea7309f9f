import { useId, useState } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { Fold } from '../../../common/custom_widgets/fold'
import { Icon } from '../../../common/custom_widgets/icon'
import { type ConvertedRecord, getConvertedRecords } from '../../../common/entity_preview/converted_records'
import { RecordPreview } from '../../../common/entity_preview/record_preview'
import card from '../../../common/record/card.module.css'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { ConvertedIcon, DropDownIcon } from '../../../common/res/icons'
import { useWatched } from '../../../core/bloc/provide'
import { S } from '../../../texts/l10n'
import styles from './lead_converted_layout.module.css'

/** Says that a lead was converted, and shows the records that it became. */
export function LeadConvertedLayout() {
  const lead = useWatched(RecordDetailsBloc)
  const permissions = useWatched(PermissionsBloc)
  if (!lead.isConverted()) return null
  const records = lead.data ? getConvertedRecords(lead.data) : []
  const readable = records.filter(({ kind }) => permissions.hasReadAccess(kind))
  if (!records.length) return <LeadConvertedCard />
  return readable.length > 0 && <LeadConvertedDropDown records={readable} />
}

function LeadConvertedCard() {
  return (
    <div className={card.card}>
      <p className={`${card.line} ${styles.header}`}>
        <Title />
      </p>
    </div>
  )
}

/** Asks for the records when it is first unfolded. */
function LeadConvertedDropDown({ records }: { records: readonly ConvertedRecord[] }) {
  const labels = useWatched(EntityLabelsBloc)
  const [isUnfolded, setUnfolded] = useState(false)
  const [isAskedFor, setAskedFor] = useState(false)
  const foldId = useId()

  function toggle() {
    setAskedFor(true)
    setUnfolded(!isUnfolded)
  }

  return (
    <div className={card.card}>
      <button
        type="button"
        className={`${card.line} ${styles.header}`}
        aria-expanded={isUnfolded}
        aria-controls={foldId}
        onClick={toggle}
      >
        <Title subtitle={isUnfolded ? '' : records.map(({ kind }) => labels.getLabel(kind)).join(', ')} />
        <Icon shape={DropDownIcon} size={20} color="var(--secondary)" className={styles.arrow} />
      </button>
      <Fold id={foldId} isUnfolded={isUnfolded}>
        {isAskedFor && records.map((record) => <RecordPreview key={record.kind} {...record} isLarge />)}
      </Fold>
    </div>
  )
}

function Title({ subtitle }: { subtitle?: string }) {
  const labels = useWatched(EntityLabelsBloc)
  return (
    <>
      <Icon shape={ConvertedIcon} size={28} color="var(--valid)" />
      <span className={card.texts}>
        {S.leadConvertedSuccess_label(labels.getLabel('lead'))}
        {subtitle && <small>{subtitle}</small>}
      </span>
    </>
  )
}
