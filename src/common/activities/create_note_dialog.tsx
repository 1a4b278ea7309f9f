import { useEffect, useId, useRef, useState } from 'react'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { useBack, useUnsavedChanges } from '../../core/navigation/back_button'
import { useRoute } from '../../core/navigation/navigator'
import { ToastUtils } from '../../core/utils/toasts'
import { type NotedRecord, NotesRepository } from '../../data/activities/notes_repository'
import { S } from '../../texts/l10n'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { showFailure } from '../common_error_handler'
import { Button } from '../custom_widgets/button'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { confirm } from '../custom_widgets/confirmation_alert'
import { RecordDialog } from '../custom_widgets/record_dialog'
import { SaveEntityBloc, UnansweredException } from '../form/save_entity_bloc'
import styles from './create_note_dialog.module.css'

export interface NoteSubject extends NotedRecord {
  /** Without one, the dialog doesn't say which record it is about. */
  name?: string
}

/** The user writes a note on a record. Closes with true when it was saved. */
export function CreateNoteDialog({ subject }: { subject: NoteSubject }) {
  const { kind, id } = subject
  const save = ({ description }: { description?: unknown }) =>
    new NotesRepository().addNote({ kind, id }, String(description))
  return (
    <Provide
      blocs={(find) => [
        new SaveEntityBloc({ save }, { kind: 'note', addedTo: { kind, id } }, find(RecordChangesBloc)),
      ]}
    >
      <CreateNote subject={subject} />
    </Provide>
  )
}

const MAX_CHARACTERS = 2500

function CreateNote({ subject }: { subject: NoteSubject }) {
  const route = useRoute()
  const saving = useBloc(SaveEntityBloc)
  const outcome = useBlocState(saving)
  const isSaving = outcome.kind === 'Progress'
  const field = useRef<HTMLTextAreaElement>(null)
  const counterId = useId()
  const [text, setText] = useState('')
  const isBlank = text.trim() === ''
  useUnsavedChanges(!isBlank)
  useBack(!isBlank, leave)
  useEffect(() => field.current?.focus(), [])

  useEffect(() => {
    if (outcome.kind === 'Success') {
      // An earlier try may have left a warning there.
      ToastUtils.hide()
      route.close(true)
    }
    if (outcome.kind !== 'Error') return
    if (outcome.error instanceof UnansweredException)
      ToastUtils.showCustomToast({ message: S.createNoteDialog_message_unanswered, isShort: false })
    else showFailure(outcome.error)
  }, [outcome, route])

  async function leave() {
    if (isBlank || (await confirm({ message: S.createNoteDialog_message_discard }))) route.close()
  }

  function save() {
    // The phone may still be correcting the last word, or cutting off what is too long.
    field.current?.blur()
    saving.saveForm(async () => ({ description: field.current?.value }))
  }

  return (
    <RecordDialog
      record={subject}
      title={S.createNoteDialog_label_createNote}
      isBusy={isSaving}
      onClosed={leave}
    >
      <textarea
        ref={field}
        className={styles.text}
        rows={5}
        maxLength={MAX_CHARACTERS}
        placeholder={S.createNoteDialog_hint_typeHere}
        aria-label={S.createNoteDialog_label_createNote}
        aria-describedby={counterId}
        value={text}
        readOnly={isSaving}
        onChange={({ target }) => setText(target.value)}
      />
      <Counter id={counterId} remaining={MAX_CHARACTERS - text.length} />
      <div className={styles.foot}>
        {isSaving ? (
          <CircularProgress />
        ) : (
          <Button label={S.createNoteDialogButton_label_createNote} isEnabled={!isBlank} onPressed={save} />
        )}
      </div>
    </RecordDialog>
  )
}

function Counter({ id, remaining }: { id: string; remaining: number }) {
  return (
    <div id={id} aria-live="polite" className={styles.counter} data-full={remaining <= 0}>
      {getCounterText(remaining)}
    </div>
  )
}

function getCounterText(remaining: number): string {
  if (remaining > 100) return ''
  if (remaining > 1) return S.createNoteDialog_hint_remainingCharacters(remaining)
  return remaining === 1
    ? S.createNoteDialog_hint_remainingCharacter
    : S.createNoteDialog_hint_maxCharacterLimit
}
