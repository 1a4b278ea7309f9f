import { type ReactNode, startTransition, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { Icon } from '../../../common/custom_widgets/icon'
import { EntityFormBloc, type EntityFormView } from '../../../common/form/entity_form_bloc'
import type { Field } from '../../../common/form/field'
import { FormField } from '../../../common/form/form_field'
import { enterField, showField } from '../../../common/form/form_focus'
import { FormFields, FormScreen, FormSection, LoadedForm } from '../../../common/form/form_screen'
import { requestsOf } from '../../../common/form/record_requests'
import { SaveEntityBloc } from '../../../common/form/save_entity_bloc'
import { SavingFooter } from '../../../common/form/saving_footer'
import { MandatoryIcon } from '../../../common/res/icons'
import { Provide, useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { ToastUtils } from '../../../core/utils/toasts'
import type { RecordKind, RecordReference } from '../../../data/records/records_repository'
import { S } from '../../../texts/l10n'
import { getPreset } from '../blocs/new_record_values'
import styles from './entity_form_screen.module.css'
import { FieldFilter } from './field_filter'

interface Props {
  kind: RecordKind
  /** Of the record to edit; without one, the form adds a new record. */
  id?: number
  /** The internal name of the field to scroll to. */
  field?: string
  /** The record that a new task is for. */
  relatedTo?: RecordReference
}

export const entrance = 'form'

/** Adds or edits a record, with the fields that the service publishes for its kind. */
export default function EntityFormScreen({ kind, id, field, relatedTo }: Props) {
  return (
    <Provide
      blocs={(find) => {
        const user = find(UserBloc)
        const permissions = find(PermissionsBloc)
        const mayChangeOwner = async () => {
          await permissions.getPermissions()
          return permissions.hasUpdateAccess(kind)
        }
        return [
          new EntityFormBloc(kind, { id, mayChangeOwner, getPreset: () => getPreset(kind, user, relatedTo) }),
          new SaveEntityBloc(
            requestsOf(kind, id, user),
            { kind, id, addedTo: relatedTo && { kind: relatedTo.kind, id: relatedTo.id } },
            find(RecordChangesBloc),
          ),
        ]
      }}
    >
      <Screen kind={kind} isEditing={id !== undefined}>
        <Body field={field} isEditing={id !== undefined} />
      </Screen>
    </Provide>
  )
}

interface ScreenProps {
  kind: RecordKind
  isEditing: boolean
  children: ReactNode
}

function Screen({ kind, isEditing, children }: ScreenProps) {
  const labels = useWatched(EntityLabelsBloc)
  const title = isEditing ? S.entityForm_headerLabel_editLead : S.entityForm_headerLabel_addLead
  return (
    <FormScreen title={title(kind === 'task' ? S.addTaskScreen_label_task : labels.getLabel(kind))}>
      {children}
    </FormScreen>
  )
}

interface BodyProps {
  field?: string
  isEditing: boolean
}

function Body(props: BodyProps) {
  const form = useBloc(EntityFormBloc)
  return (
    <LoadedForm source={form} record={form.record} onLoadAgain={() => form.getForm()}>
      {(view) => <Fields {...props} view={view} />}
    </LoadedForm>
  )
}

function Fields({ view, field, isEditing }: BodyProps & { view: EntityFormView }) {
  const form = useBloc(EntityFormBloc)
  const saving = useBloc(SaveEntityBloc)
  const [isChecked, setChecked] = useState(isEditing)
  const [isWhole, setWhole] = useState(false)
  const isShown = (one: Field) => view.sections.some(({ fields }) => fields.includes(one))
  // The first section can be used while the others are still drawn.
  useEffect(() => startTransition(() => setWhole(true)), [])
  useEffect(() => {
    if (view && isWhole) showField(field)
  }, [view, isWhole, field])

  function save() {
    setChecked(true)
    const { wrong } = form.progress.state
    if (!wrong.length) saving.saveForm(() => form.getCompleteDelta())
    else if (!wrong.every(isShown)) form.showAllFields()
  }

  function enterWrong(wrong: Field) {
    if (!isShown(wrong)) flushSync(() => form.showAllFields())
    enterField(wrong.item.internalName)
  }

  return (
    <FormFields
      top={form.kind !== 'task' && <FieldFilter view={view} />}
      footer={<Footer isChecked={isChecked} onSave={save} onErrorPicked={enterWrong} />}
    >
      {view.isMandatoryEnabled && (
        <p className={styles.notice}>
          <Icon shape={MandatoryIcon} size={8} color="var(--primary)" />
          {S.formFilter_label_showMandatoryFields}
        </p>
      )}
      {view.sections.slice(0, isWhole ? undefined : 1).map(({ id, heading, fields }) => (
        <FormSection key={id} heading={heading}>
          {fields.map((one) => (
            <FormField key={one.item.internalName} field={one} isChecked={isChecked} />
          ))}
        </FormSection>
      ))}
    </FormFields>
  )
}

function showTaskSaved(isNew: boolean): void {
  const message = isNew
    ? S.taskForm_label_successMessage(S.addTaskScreen_label_task)
    : S.taskForm_label_updateMessage
  ToastUtils.showCustomToast({ message, toastStatus: 'VALID' })
}

interface FooterProps {
  isChecked: boolean
  onSave: () => void
  onErrorPicked: (wrong: Field) => void
}

/** Drawn anew when there is another error, not for every key. */
function Footer({ isChecked, ...props }: FooterProps) {
  const form = useBloc(EntityFormBloc)
  const { hasChanged, wrong } = useBlocState(form.progress)
  const isTask = form.kind === 'task'
  return (
    <SavingFooter
      {...props}
      label={isTask && form.isNew ? S.addTaskScreen_label_addTask : undefined}
      hasChanged={hasChanged}
      errors={isChecked ? wrong : []}
      onSaved={() => isTask && showTaskSaved(form.isNew)}
      onFailed={() => form.showAllFields()}
    />
  )
}
