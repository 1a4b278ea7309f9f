import { startTransition, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { useUnsavedChanges } from '../../core/navigation/back_button'
import { useRoute } from '../../core/navigation/navigator'
import { ToastUtils } from '../../core/utils/toasts'
import { ContentNotFoundException } from '../../data/network/exceptions'
import type { RecordKind, RecordReference } from '../../data/records/records_repository'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { CommonErrorHandler, showFailure } from '../common_error_handler'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { Icon } from '../custom_widgets/icon'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { LoadAgain } from '../custom_widgets/load_again'
import { showProgressDialog } from '../custom_widgets/progress_dialog'
import { SectionHeader } from '../custom_widgets/section_header'
import { CloseIcon, MandatoryIcon } from '../res/icons'
import styles from './entity_form.module.css'
import { EntityFormBloc, type EntityFormView } from './entity_form_bloc'
import { EntityFormFooter } from './entity_form_footer'
import type { Field } from './field'
import { FieldFilter } from './field_filter'
import { FormField } from './form_field'
import { enterField, moveOnEnter, showField } from './form_focus'
import { getPreset, requestsOf } from './record_requests'
import { SaveEntityBloc, UnansweredException } from './save_entity_bloc'

interface Props {
  kind: RecordKind
  /** Of the record to edit; without one, the form adds a new record. */
  id?: number
  /** The internal name of the field to scroll to. */
  field?: string
  /** The record that a new task is for. */
  relatedTo?: RecordReference
}

/** Adds or edits a record, with the fields that the service publishes for its kind. */
export function EntityForm({ kind, id, field, relatedTo }: Props) {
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
          new SaveEntityBloc(requestsOf(kind, id, user), { kind, id }, find(RecordChangesBloc)),
        ]
      }}
    >
      <main className={styles.form}>
        <Header kind={kind} isEditing={id !== undefined} />
        <Body field={field} isEditing={id !== undefined} />
      </main>
    </Provide>
  )
}

/** There before the replies are. */
function Header({ kind, isEditing }: { kind: RecordKind; isEditing: boolean }) {
  const route = useRoute()
  const labels = useBloc(EntityLabelsBloc)
  useBlocState(labels)
  const title = isEditing ? S.entityForm_headerLabel_editLead : S.entityForm_headerLabel_addLead
  return (
    <header className={styles.header}>
      <h1>{title(kind === 'task' ? S.addTaskScreen_label_task : labels.getLabel(kind))}</h1>
      <InkWellIconButton icon={CloseIcon} label={S.app_button_close} onTap={() => route.close()} />
    </header>
  )
}

interface BodyProps {
  field?: string
  isEditing: boolean
}

function Body(props: BodyProps) {
  const changes = useBloc(RecordChangesBloc)
  const form = useBloc(EntityFormBloc)
  const outcome = useBlocState(form)
  const { isEditing } = props
  const route = useRoute()
  const error = outcome.kind === 'Error' && outcome.error
  const isGone = isEditing && error instanceof ContentNotFoundException
  useEffect(() => {
    if (!isGone) return
    // The record's page must go, too.
    changes.announce(form.record)
    CommonErrorHandler.showToast(error, route)
  }, [isGone, error, route, changes, form])
  if (error && !isGone) return <LoadAgain error={error} onPressed={() => form.getForm()} />
  return outcome.kind === 'Success' ? <Fields {...props} view={outcome.data} /> : <CircularProgress />
}

function Fields({ view, field, isEditing }: BodyProps & { view: EntityFormView }) {
  const form = useBloc(EntityFormBloc)
  const saving = useBloc(SaveEntityBloc)
  const [isChecked, setChecked] = useState(isEditing)
  const [isWhole, setWhole] = useState(false)
  const isShown = (one: Field) => view.sections.some(({ fields }) => fields.includes(one))
  useSaving()
  // The first section can be used while the others are still drawn.
  useEffect(() => startTransition(() => setWhole(true)), [])
  useEffect(() => {
    if (view && isWhole) showField(field)
  }, [view, isWhole, field])

  function save() {
    const input = document.activeElement
    // The phone may still be correcting the last word.
    if (input instanceof HTMLInputElement || input instanceof HTMLTextAreaElement) input.blur()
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
    <div className={styles.content}>
      {form.kind !== 'task' && <FieldFilter view={view} />}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the inputs in it hear the keys first */}
      <div className={styles.body} onKeyDown={moveOnEnter}>
        {view.isMandatoryEnabled && (
          <p className={styles.notice}>
            <Icon shape={MandatoryIcon} size={8} color="var(--primary)" />
            {S.formFilter_label_showMandatoryFields}
          </p>
        )}
        {view.sections.slice(0, isWhole ? undefined : 1).map(({ id, heading, fields }) => (
          <section key={id} tabIndex={-1} className={styles.section}>
            <SectionHeader heading={heading} />
            {fields.map((one) => (
              <FormField key={one.item.internalName} field={one} isChecked={isChecked} />
            ))}
          </section>
        ))}
      </div>
      <Footer isChecked={isChecked} onSaved={save} onErrorPicked={enterWrong} />
    </div>
  )
}

/** Nothing else can be done while the form is on its way. */
function useSaving(): void {
  const route = useRoute()
  const form = useBloc(EntityFormBloc)
  const outcome = useBlocState(useBloc(SaveEntityBloc))
  useEffect(() => {
    if (outcome.kind === 'Progress') return showProgressDialog(S.entityForm_progress_saving)
    if (outcome.kind === 'Success') {
      if (form.kind === 'task') showTaskSaved(form.isNew)
      route.close(outcome.data ?? true)
    }
    if (outcome.kind !== 'Error') return
    form.showAllFields()
    if (!(outcome.error instanceof UnansweredException)) showFailure(outcome.error)
  }, [outcome, route, form])
}

function showTaskSaved(isNew: boolean): void {
  const message = isNew
    ? S.taskForm_label_successMessage(S.addTaskScreen_label_task)
    : S.taskForm_label_updateMessage
  ToastUtils.showCustomToast({ message, toastStatus: 'VALID' })
}

interface FooterProps {
  isChecked: boolean
  onSaved: () => void
  onErrorPicked: (wrong: Field) => void
}

/** Drawn anew when there is another error, not for every key. */
function Footer({ isChecked, onSaved, onErrorPicked }: FooterProps) {
  const form = useBloc(EntityFormBloc)
  const { hasChanged, wrong } = useBlocState(form.progress)
  const saving = useBloc(SaveEntityBloc)
  const isSaving = useBlocState(saving).kind === 'Progress'
  useUnsavedChanges(hasChanged)
  return (
    <EntityFormFooter
      label={form.kind === 'task' && form.isNew ? S.addTaskScreen_label_addTask : undefined}
      isEnabled={hasChanged}
      errors={isChecked ? wrong : []}
      onErrorPicked={onErrorPicked}
      onSaved={onSaved}
      // Each time that it comes back, screen readers read it out again.
      message={!isSaving && saving.mayBeSaved && S.entityForm_message_unanswered}
    />
  )
}
