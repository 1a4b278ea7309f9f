import { useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { ToastUtils } from '../../core/utils/toasts'
import { ContentNotFoundException } from '../../data/network/exceptions'
import { S } from '../../texts/l10n'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { LoadAgain } from '../custom_widgets/load_again'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { RecordProvider } from '../record/record_provider'
import { InfoIcon } from '../res/icons'
import { EntityPreviewLayout, type PreviewKind } from './entity_preview_layout'
import { PREVIEW_COLUMNS, type PreviewColumns } from './preview_columns'
import styles from './record_preview.module.css'

interface Props {
  kind: PreviewKind
  id: number
  isLarge?: boolean
  columns?: PreviewColumns
}

/** The card of a record that exists: loads the record, and leads to its page. */
export function RecordPreview({ kind, id, isLarge = false, columns = PREVIEW_COLUMNS[kind] }: Props) {
  const permissions = useWatched(PermissionsBloc)
  if (!permissions.hasReadAccess(kind)) return <HiddenRecord kind={kind} isLarge={isLarge} />
  return (
    <RecordProvider kind={kind} id={id}>
      <Card kind={kind} isLarge={isLarge} columns={columns} />
    </RecordProvider>
  )
}

function Card({ kind, isLarge, columns }: Required<Omit<Props, 'id'>>) {
  const record = useBloc(RecordDetailsBloc)
  const outcome = useBlocState(record)
  const headers = useWatched(EntityColumnsBloc)
  const labels = useWatched(EntityLabelsBloc)
  const label = labels.getLabel(kind)
  const look = { kind, isLarge }

  if (outcome.kind === 'Error' && outcome.error instanceof ContentNotFoundException)
    return <HiddenRecord {...look} />
  if (outcome.kind === 'Error')
    return (
      <EntityPreviewLayout {...look}>
        <LoadAgain error={outcome.error} onPressed={() => record.getDetails()} />
      </EntityPreviewLayout>
    )
  if (outcome.kind !== 'Success')
    return (
      <EntityPreviewLayout {...look}>
        <div className={styles.loading} style={{ minHeight: `${3 * Object.keys(columns).length + 3}rem` }}>
          <CircularProgress />
        </div>
      </EntityPreviewLayout>
    )
  const open = () => navigator.open(`home/${kind}_details`, { id: record.id })
  const items = Object.entries(columns).map(([column, getValue]) => ({
    header: headers.getColumnHeader(column),
    value: getValue(record),
  }))
  return (
    <EntityPreviewLayout
      {...look}
      end={
        <button type="button" className={styles.link} onClick={open}>
          {S.leadConvertedSuccessScreen_link_entity(label)}
        </button>
      }
      items={[{ header: S.entityPreview_label_name(label), value: record.getFullName() }, ...items]}
    />
  )
}

/** The record is there, but hidden from the user. */
function HiddenRecord(look: Pick<Props, 'kind' | 'isLarge'>) {
  const labels = useWatched(EntityLabelsBloc)
  const label = labels.getLabel(look.kind)
  const explain = () =>
    ToastUtils.showCustomToast({ message: S.leadConvertedCard_info_label(label), isShort: false })
  return (
    <EntityPreviewLayout
      {...look}
      end={
        <span className={styles.notice}>
          {S.leadConvertedCard_inside_label(label)}
          <InkWellIconButton
            icon={InfoIcon}
            size={16}
            label={S.leadConvertedCard_info_label(label)}
            onTap={explain}
          />
        </span>
      }
    />
  )
}
