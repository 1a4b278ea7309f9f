import { type FormEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { navigator, useRoute } from '../../core/navigation/navigator'
import { S } from '../../texts/l10n'
import { BottomSheet } from '../custom_widgets/bottom_sheet'
import { ClearButton } from '../custom_widgets/clear_button'
import { TextInput } from '../custom_widgets/text_input'
import styles from './searching_sheet.module.css'

interface Props {
  title: ReactNode
  /** Names the fields that are searched. */
  hint: string
  searched: string
}

/** Answers with the text to search for; undefined when it is blank or the sheet is closed. */
export function editSearch(props: Props): Promise<string | undefined> {
  return navigator.push<string>(<SearchingSheet {...props} />, 'sheet')
}

function SearchingSheet({ title, hint, searched }: Props) {
  const route = useRoute()
  const [text, setText] = useState(searched)
  const input = useRef<HTMLInputElement>(null)
  useEffect(() => input.current?.focus({ preventScroll: true }), [])

  function clear() {
    setText('')
    // The button goes away, and would take the focus and the phone's keyboard along.
    input.current?.focus()
  }

  function search(event: FormEvent) {
    event.preventDefault()
    route.close(text.trim() || undefined)
  }

  return (
    <BottomSheet title={title}>
      <form className={styles.form} onSubmit={search}>
        <TextInput
          ref={input}
          type="search"
          enterKeyHint="search"
          label={S.homeScreen_filters_search}
          value={text}
          onChanged={setText}
          helperText={hint}
          suffix={text && <ClearButton onTap={clear} />}
        />
      </form>
    </BottomSheet>
  )
}
