import { AppDefaultShimmer } from '../custom_widgets/app_default_shimmer'
import { CardStripLoader } from '../custom_widgets/card_strip'
import styles from './entity_details_loader.module.css'

interface Props {
  hasPipeline: boolean
  hasActivities: boolean
}

/** Stands in place of the panel, the activities and the cards while the record is on its way. */
export function EntityDetailsLoader({ hasPipeline, hasActivities }: Props) {
  return (
    <AppDefaultShimmer>
      {hasPipeline && <div className={styles.panel} />}
      {hasActivities && (
        <>
          <CardStripLoader />
          <CardStripLoader />
        </>
      )}
      <div className={styles.card}>
        <i />
        <b />
      </div>
    </AppDefaultShimmer>
  )
}
