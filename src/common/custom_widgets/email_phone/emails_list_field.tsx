import { textOf } from '../../../data/records/phone_texts'
import { S } from '../../../texts/l10n'
import { TextInput } from '../text_input'
import { isAddressValid, withText } from './communication'
import { CommunicationList, type CommunicationListProps, type ValueProps } from './communication_list'

const TYPES = {
  OFFICE: S.formField_dropdownItem_office,
  PERSONAL: S.formField_dropdownItem_personal,
}

/** The e-mail addresses of a person or a company. */
export function EmailsListField(props: CommunicationListProps) {
  return (
    <CommunicationList
      {...props}
      types={TYPES}
      newEntry={{ type: 'OFFICE', value: '' }}
      addLabel={S.emailField_buttonLabel_addEmail}
      isValid={isAddressValid}
    >
      {(value) => <EmailAddress {...value} />}
    </CommunicationList>
  )
}

function EmailAddress({ entry, onChanged, isStored, ...input }: ValueProps) {
  return (
    <TextInput
      {...input}
      label={entry.primary ? S.loginScreen_label_email : S.associatedContactsDialog_label_email}
      inputMode="email"
      autoCapitalize="none"
      autoComplete="off"
      enterKeyHint="next"
      value={textOf(entry)}
      onChanged={(typed) => onChanged(withText(entry, typed))}
    />
  )
}
