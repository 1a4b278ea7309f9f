import { type ReactNode, useLayoutEffect, useState } from 'react'
import { S } from '../../texts/l10n'
import { Button } from '../custom_widgets/button'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { NextIcon, PreviousIcon } from '../res/icons'
import styles from './entity_form_footer.module.css'

interface Props<Wrong> {
  label?: string
  /** There is nothing to save before the user has changed something. */
  isEnabled: boolean
  /** The inputs that are wrong, in the order of the form. */
  errors: readonly Wrong[]
  /** Leads to one of them. */
  onErrorPicked: (wrong: Wrong) => void
  /** Whether it says which of the errors the user is at. */
  hasPosition?: boolean
  onSave: () => void
  /** Stands above the button, such as what is known of the last save. */
  message?: ReactNode
  /** Stands before the button, and shares the line with it. */
  leading?: ReactNode
}

/** Stands below a form: leads to the errors in it, and saves it. */
export function EntityFormFooter<Wrong>({
  label = S.entityForm_buttonLabel_save,
  isEnabled,
  errors,
  onErrorPicked,
  hasPosition = true,
  onSave,
  message,
  leading,
}: Props<Wrong>) {
  const hasErrors = errors.length > 0
  const hasMessage = Boolean(message)
  // The footer may have grown over the input in use.
  useLayoutEffect(() => {
    if (hasErrors || hasMessage) document.activeElement?.scrollIntoView({ block: 'nearest' })
  }, [hasErrors, hasMessage])
  return (
    <footer className={styles.footer}>
      {hasErrors && (
        <ErrorNavigator errors={errors} onErrorPicked={onErrorPicked} hasPosition={hasPosition} />
      )}
      {message && (
        <p role="alert" className={styles.message}>
          {message}
        </p>
      )}
      <div className={styles.buttons}>
        {leading}
        <Button label={label} isEnabled={isEnabled} onPressed={onSave} />
      </div>
    </footer>
  )
}

type NavigatorProps<Wrong> = Pick<Props<Wrong>, 'errors' | 'onErrorPicked' | 'hasPosition'>

function ErrorNavigator<Wrong>({ errors, onErrorPicked, hasPosition }: NavigatorProps<Wrong>) {
  const [last, setLast] = useState<{ wrong?: Wrong; index: number }>({ index: 0 })
  const found = errors.indexOf(last.wrong as Wrong)
  // Once an error is mended, the next one takes its place.
  const current = found < 0 ? Math.min(last.index, errors.length) - 1 : found

  function step(index: number) {
    const wrong = errors[index] as Wrong
    setLast({ wrong, index })
    onErrorPicked(wrong)
  }

  return (
    <div className={styles.errors}>
      <p role="alert">{S.formError_label_count(errors.length)}</p>
      <div className={styles.steps}>
        <InkWellIconButton
          icon={PreviousIcon}
          label={S.formError_button_previous}
          onTap={current > 0 ? () => step(current - 1) : undefined}
        />
        {hasPosition && <p role="status">{S.formError_label_position(current + 1, errors.length)}</p>}
        <InkWellIconButton
          icon={NextIcon}
          label={S.formError_button_next}
          onTap={() => step(Math.min(current + 1, errors.length - 1))}
        />
      </div>
    </div>
  )
}
