import { useState } from 'react'
import { launchBrowser } from '../../platform/launcher'
import { S } from '../../texts/l10n'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { TitledDialog } from '../custom_widgets/titled_dialog'
import { OpenInBrowserIcon } from '../res/icons'
import styles from './embedded_action_view.module.css'

/** Shows an installed app in a frame. A site can refuse that without telling this app: the browser still opens it. */
export function EmbeddedActionView({ url, title }: { url: string; title: string }) {
  const [isLoading, setLoading] = useState(true)
  return (
    <TitledDialog
      title={title}
      className={styles.dialog}
      buttons={
        <InkWellIconButton
          icon={OpenInBrowserIcon}
          label={S.embeddedActionView_button_openInBrowser}
          onTap={() => launchBrowser(url)}
        />
      }
    >
      <div className={styles.page}>
        <iframe
          title={title}
          // Its own origin lets the installed app keep its sign-in.
          sandbox="allow-scripts allow-forms allow-popups allow-same-origin"
          referrerPolicy="no-referrer"
          src={url}
          onLoad={() => setLoading(false)}
        />
        {isLoading && (
          <div className={styles.cover}>
            <CircularProgress />
          </div>
        )}
      </div>
    </TitledDialog>
  )
}
