import { AppDefaultShimmer } from '../custom_widgets/app_default_shimmer'
import styles from './activity_loader.module.css'

/** Stands in place of the tabs of a task or a meeting, and of the values in the first one. */
export function ActivityLoader() {
  return (
    <AppDefaultShimmer>
      <div className={styles.chips}>
        <b />
        <i />
        <i />
        <i />
      </div>
      {Array.from({ length: 8 }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same
        <div key={index} className={styles.info}>
          <i />
          <b />
        </div>
      ))}
    </AppDefaultShimmer>
  )
}
