import { S } from '../../texts/l10n'
import { Button } from '../custom_widgets/button'
import styles from './sheet_buttons.module.css'

interface Props {
  clearLabel: string
  isEnabled?: boolean
  onCleared: () => void
  onApplied: () => void
}

/** The two ways to end a sheet that changes a listing. */
export function SheetButtons({ clearLabel, isEnabled, onCleared, onApplied }: Props) {
  return (
    <footer className={styles.buttons}>
      <Button isSmall look="tertiary" label={clearLabel} isEnabled={isEnabled} onPressed={onCleared} />
      <Button isSmall label={S.homeScreen_filters_button_apply} isEnabled={isEnabled} onPressed={onApplied} />
    </footer>
  )
}
