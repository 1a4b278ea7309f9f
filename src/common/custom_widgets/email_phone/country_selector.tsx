import { type FormEvent, useEffect, useRef, useState } from 'react'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import { DropDownIcon, SearchIcon } from '../../res/icons'
import { BottomSheet } from '../bottom_sheet'
import fields from '../fields/fields.module.css'
import { Icon } from '../icon'
import { InputFrame } from '../input_frame'
import list from '../option_list.module.css'
import { TextInput } from '../text_input'
import styles from './country_selector.module.css'
import { type Country, getAllCountries, isFound } from './phone_numbers'

interface Props {
  /** Of the country: several share one dial code. */
  code?: string
  dialCode?: string
  onSelected: (country: Pick<Country, 'code' | 'dialCode'>) => void
}

/** Shows the dial code of a phone number, and finds another one by its country. */
export function CountrySelector({ code, dialCode, onSelected }: Props) {
  async function select() {
    const country = await navigator.push<Country>(<CountriesSheet chosen={code} />, 'sheet')
    if (country) onSelected({ code: country.code, dialCode: country.dialCode })
  }
  return (
    <InputFrame label={S.countrySelector_label_code}>
      {({ className, 'aria-invalid': _, ...control }) => (
        <div className={fields.field}>
          <button
            {...control}
            type="button"
            aria-haspopup="dialog"
            aria-labelledby={`${control['aria-labelledby']} ${control.id}`}
            className={`${className} ${fields.button}`}
            onClick={select}
          >
            {dialCode}
            <Icon shape={DropDownIcon} size={20} />
          </button>
        </div>
      )}
    </InputFrame>
  )
}

function CountriesSheet({ chosen }: { chosen?: string }) {
  const route = useRoute()
  const [countries] = useState(getAllCountries)
  const [text, setText] = useState('')
  const input = useRef<HTMLInputElement>(null)
  const rows = useRef<HTMLDivElement>(null)
  useEffect(() => input.current?.focus({ preventScroll: true }), [])
  const found = countries.filter((country) => isFound(country, text))

  /** Away goes the phone's keyboard, and one more Enter picks the first country. */
  function leaveSearch(event: FormEvent) {
    event.preventDefault()
    rows.current?.querySelector('button')?.focus()
  }

  return (
    <BottomSheet title={S.countrySelector_title}>
      <form className={styles.countries} onSubmit={leaveSearch}>
        <TextInput
          ref={input}
          enterKeyHint="search"
          autoComplete="off"
          label={S.lookup_label_searchHint}
          value={text}
          onChanged={setText}
          suffix={<Icon shape={SearchIcon} size={20} />}
        />
        <p role="status" className={list.message}>
          {found.length === 0 && S.filterParam_lookupField_no_match_hint}
        </p>
        {/* What is found for another text is read from its top. */}
        <div key={text} ref={rows} tabIndex={-1} className={styles.list}>
          {found.map((country) => (
            <button
              key={country.code}
              ref={country.code === chosen ? show : undefined}
              type="button"
              aria-current={country.code === chosen}
              onClick={() => route.close(country)}
            >
              <span aria-hidden>{country.flag}</span>
              {`${country.name} (${country.dialCode})`}
            </button>
          ))}
        </div>
      </form>
    </BottomSheet>
  )
}

const show = (row: HTMLElement | null) => row?.scrollIntoView({ block: 'center' })
