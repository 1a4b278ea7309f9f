import { AppDefaultShimmer } from '../custom_widgets/app_default_shimmer'
import styles from './entity_details_loader.module.css'

/** Stands in place of the panel and the cards while the record is on its way. */
export function EntityDetailsLoader({ hasPipeline }: { hasPipeline: boolean }) {
  return (
    <AppDefaultShimmer>
      {hasPipeline && <div className={styles.panel} />}
      <div className={styles.card}>
        <i />
        <b />
      </div>
    </AppDefaultShimmer>
  )
}
