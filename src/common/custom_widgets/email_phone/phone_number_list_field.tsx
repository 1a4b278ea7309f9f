import { textOf } from '../../../data/records/phone_texts'
import { S } from '../../../texts/l10n'
import { TextInput } from '../text_input'
import { withText } from './communication'
import { CommunicationList, type CommunicationListProps, type ValueProps } from './communication_list'
import { CountrySelector } from './country_selector'
import { isPhoneValid, splitDialCode, withCountry } from './phone_numbers'

const TYPES = {
  MOBILE: S.formField_dropdownItem_mobile,
  WORK: S.formField_dropdownItem_work,
  HOME: S.formField_dropdownItem_home,
  PERSONAL: S.formField_dropdownItem_personal,
}

const NEW_ENTRY = { type: 'MOBILE', ...withCountry({ value: '' }) }

/** The phone numbers of a person or a company. */
export function PhoneNumberListField(props: CommunicationListProps) {
  return (
    <CommunicationList
      {...props}
      types={TYPES}
      newEntry={NEW_ENTRY}
      addLabel={S.phoneNumberField_buttonLabel_addPhoneNumber}
      isValid={isPhoneValid}
    >
      {(value) => <PhoneNumber {...value} />}
    </CommunicationList>
  )
}

function PhoneNumber({ entry, onChanged, isStored, ...input }: ValueProps) {
  const shown = withCountry(entry)
  const text = textOf(entry)

  function enter(typed: string) {
    const changed = withText(shown, typed)
    const isPasted = typed.length > text.length + 1
    // Typed key by key, a dial code is known to be complete only when the user leaves.
    onChanged(isPasted ? splitDialCode(changed) : changed)
  }

  return (
    <>
      <CountrySelector
        code={shown.code}
        dialCode={shown.dialCode}
        onSelected={(country) => onChanged({ ...splitDialCode(entry), ...country })}
      />
      <TextInput
        {...input}
        label={
          entry.primary ? S.phoneNumberField_labelPrimary_phoneNumber : S.phoneNumberField_label_phoneNumber
        }
        type="tel"
        autoComplete="off"
        enterKeyHint="next"
        value={text}
        onChanged={enter}
        onBlur={() => isStored || onChanged(splitDialCode(entry))}
      />
    </>
  )
}
