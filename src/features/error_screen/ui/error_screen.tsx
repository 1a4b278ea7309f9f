import { useEffect } from 'react'
import lost from '../../../../assets/images/art_bg_404_error_page.svg'
import { Button } from '../../../common/custom_widgets/button'
import { useBack } from '../../../core/navigation/back_button'
import { useRoute } from '../../../core/navigation/navigator'
import { ToastUtils } from '../../../core/utils/toasts'
import { S } from '../../../texts/l10n'
import styles from './error_screen.module.css'

/** Stands in place of a record that is gone or that the user may not see. */
export default function ErrorScreen() {
  const route = useRoute()
  const close = () => route.close()
  // Also when nothing is below: the home screen opens then.
  useBack(true, close)
  useEffect(() => {
    ToastUtils.showCustomToast({ message: S.errorScreen_label_no_permissions, toastStatus: 'INVALID' })
  }, [])
  return (
    <main className={styles.page} style={{ backgroundImage: `url("${lost}")` }}>
      <h1>{S.errorScreen_label_error_message}</h1>
      <Button label={S.errorScreen_button_label} onPressed={close} />
    </main>
  )
}
