import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { showFailure } from '../../../common/common_error_handler'
import { BottomSheet } from '../../../common/custom_widgets/bottom_sheet'
import { Button } from '../../../common/custom_widgets/button'
import { showProgressDialog } from '../../../common/custom_widgets/progress_dialog'
import { TextInput } from '../../../common/custom_widgets/text_input'
import { requestsOf } from '../../../common/form/record_requests'
import { SaveEntityBloc, UnansweredException } from '../../../common/form/save_entity_bloc'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { useUnsavedChanges } from '../../../core/navigation/back_button'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import { getPersonName, isEmailValid } from '../../../core/utils/strings'
import { ToastUtils } from '../../../core/utils/toasts'
import { type Invitee, toInvitee } from '../../../data/activities/meeting'
import type { Entity } from '../../../data/records/records_repository'
import { S } from '../../../texts/l10n'
import styles from './add_to_contact.module.css'

interface Props {
  /** The text for which nobody was found. */
  searched: string
  onContactAdded: (contact: Invitee) => void
}

/** Stands where a look-up has found nobody, and offers to add the person to the contacts. */
export function AddToContact({ searched, onContactAdded }: Props) {
  async function add() {
    const contact = await navigator.push<Invitee>(<AddContactSheet searched={searched} />, 'sheet')
    if (contact) onContactAdded(contact)
  }
  return (
    <>
      <p>{S.addToContact_label_nothingFound(searched)}</p>
      <Button
        isSmall
        look="stroked"
        allCaps={false}
        label={S.addToContact_buttonLabel_open}
        onPressed={add}
      />
    </>
  )
}

/** Closes with the new contact. */
function AddContactSheet({ searched }: Pick<Props, 'searched'>) {
  return (
    <Provide
      blocs={(find) => [
        new SaveEntityBloc(
          requestsOf('contact', undefined, find(UserBloc)),
          { kind: 'contact' },
          find(RecordChangesBloc),
        ),
      ]}
    >
      <BottomSheet title={S.addToContact_title}>
        <AddContactForm searched={searched} />
      </BottomSheet>
    </Provide>
  )
}

const FIELDS = {
  email: { label: S.addToContact_label_email, inputMode: 'email', autoCapitalize: 'none' },
  firstName: { label: S.addToContact_label_firstName },
  lastName: { label: S.addToContact_label_lastName },
} as const
type FieldName = keyof typeof FIELDS
const NAMES = Object.keys(FIELDS) as FieldName[]

function AddContactForm({ searched }: Pick<Props, 'searched'>) {
  const saving = useBloc(SaveEntityBloc)
  const [texts, setTexts] = useState({ email: searched, firstName: '', lastName: '' })
  const [isChecked, setChecked] = useState(false)
  const isValid = NAMES.every((name) => !getError(name, texts[name]))
  useUnsavedChanges(isChecked)
  useSaved((id) => toInvitee({ id, entity: 'contact', name: getPersonName(texts), emails: emailsOf(texts) }))

  function save(event: FormEvent) {
    event.preventDefault()
    setChecked(true)
    const { firstName, lastName } = texts
    if (isValid) saving.saveForm(async () => ({ lastName, firstName, emails: emailsOf(texts) }))
  }

  return (
    <form noValidate className={styles.form} onSubmit={save}>
      {NAMES.map((name) => (
        <TextInput
          key={name}
          {...FIELDS[name]}
          autoComplete="off"
          value={texts[name]}
          onChanged={(text) => {
            setTexts({ ...texts, [name]: text })
            setChecked(true)
          }}
          error={isChecked ? getError(name, texts[name]) : undefined}
        />
      ))}
      <Button look={isValid ? 'solid' : 'stroked'} label={S.addToContact_buttonLabel_add} />
    </form>
  )
}

function getError(name: FieldName, text: string): string | undefined {
  if (!text.trim()) return S.formField_label_errorIsEmpty
  if (name === 'email' && !isEmailValid(text)) return S.addToContact_error_invalidEmail
}

const emailsOf = ({ email }: { email: string }) => [{ type: 'OFFICE', value: email.trim(), primary: true }]

/** Closes the sheet once the contact is saved. After a failure, the user can try again. */
function useSaved(toContact: (id: number) => Invitee): void {
  const route = useRoute()
  const outcome = useBlocState(useBloc<SaveEntityBloc<Partial<Entity>>>(SaveEntityBloc))
  const close = useEffectEvent((id: unknown) =>
    route.close(typeof id === 'number' ? toContact(id) : undefined),
  )
  useEffect(() => {
    if (outcome.kind === 'Progress') return showProgressDialog(S.entityForm_progress_saving)
    if (outcome.kind === 'Success') close(outcome.data?.id)
    if (outcome.kind !== 'Error') return
    if (outcome.error instanceof UnansweredException)
      ToastUtils.showCustomToast({ message: S.entityForm_message_unanswered, isShort: false })
    else showFailure(outcome.error)
  }, [outcome])
}
