import { navigator } from '../../core/navigation/navigator'
import { S } from '../../texts/l10n'
import { InfoIcon } from '../res/icons'
import { Icon } from './icon'
import { InkWellIconButton } from './ink_well_icon_button'
import { TitledDialog } from './titled_dialog'
import styles from './titled_dialog.module.css'

/** Explains in a dialog what there is no room for beside it. */
export function InfoButton({ text }: { text: string }) {
  const explain = () =>
    navigator.push(
      <TitledDialog mark={<Icon shape={InfoIcon} />} title={S.convertToEntity_deal_label_info}>
        <p className={styles.text}>{text}</p>
      </TitledDialog>,
      'overlay',
    )
  return <InkWellIconButton icon={InfoIcon} label={S.convertToEntity_deal_label_info} onTap={explain} />
}
