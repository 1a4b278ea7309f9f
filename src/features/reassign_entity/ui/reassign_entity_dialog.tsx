import { useEffect, useState } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { CommonErrorHandler, showFailure } from '../../../common/common_error_handler'
import { Button } from '../../../common/custom_widgets/button'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import { Lookup } from '../../../common/custom_widgets/lookup/lookup'
import { RecordDialog } from '../../../common/custom_widgets/record_dialog'
import { isUnanswered } from '../../../common/form/save_entity_bloc'
import { Provide, useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import { ToastUtils } from '../../../core/utils/toasts'
import { ContentNotFoundException, PermissionFailException } from '../../../data/network/exceptions'
import type { EntityType } from '../../../data/records/entity_type'
import type { LookupContent } from '../../../data/records/lookup_repository'
import { S } from '../../../texts/l10n'
import { ReassignEntityBloc } from '../blocs/reassign_entity_bloc'
import styles from './reassign_entity_dialog.module.css'

interface Props {
  kind: EntityType
  id: number
  name: string
}

export const entrance = 'overlay'

/** Closes with true when the record has a new owner. */
export default function ReassignEntityDialog(record: Props) {
  return (
    <Provide blocs={() => [new ReassignEntityBloc(record.kind, record.id)]}>
      <ReassignEntity {...record} />
    </Provide>
  )
}

function ReassignEntity(record: Props) {
  const { kind, id } = record
  const route = useRoute()
  const reassignment = useBloc(ReassignEntityBloc)
  const outcome = useBlocState(reassignment)
  const changes = useBloc(RecordChangesBloc)
  const labels = useWatched(EntityLabelsBloc)
  const [owner, setOwner] = useState<LookupContent>()
  const isBusy = outcome.kind === 'Progress'

  useEffect(() => {
    if (outcome.kind === 'Success') {
      route.close(true)
      changes.announce({ kind, id })
    }
    if (outcome.kind !== 'Error') return
    const { error } = outcome
    const isGone = error instanceof ContentNotFoundException
    // The page of the record finds out what came of it.
    if (isGone || isUnanswered(error)) changes.announce({ kind, id })
    if (error instanceof PermissionFailException)
      ToastUtils.showCustomToast({
        message: S.reassignEntityDialog_msg_permissionError(labels.getLabel(kind).toLowerCase()),
      })
    // To try again helps, unless the record is gone.
    else if (isGone) CommonErrorHandler.showToast(error, route)
    else showFailure(error)
  }, [outcome, route, labels, changes, kind, id])

  return (
    <RecordDialog record={record} title={S.reassignEntityDialog_title(labels.getLabel(kind))} isBusy={isBusy}>
      <div className={styles.choice}>
        <Lookup
          label={S.reassignEntityDialog_label_assignTo}
          value={owner}
          onChanged={setOwner}
          getOptions={reassignment.getOwners}
          isEnabled={!isBusy}
        />
        {isBusy ? (
          <CircularProgress />
        ) : (
          <Button
            label={S.reassignEntityDialog_button_reassign}
            isEnabled={owner !== undefined}
            onPressed={() => owner && reassignment.reassign(owner.id)}
          />
        )}
      </div>
    </RecordDialog>
  )
}
