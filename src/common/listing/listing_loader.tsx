import { AppDefaultShimmer } from '../custom_widgets/app_default_shimmer'
import styles from './listing_loader.module.css'

/** Grey rows in place of those that are on their way, as many as fill the screen of a phone. */
export function ListingLoader({ lines = 4 }: { lines?: number }) {
  return (
    <AppDefaultShimmer>
      {Array.from({ length: Math.ceil(32 / lines) }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same
        <section key={index} className={styles.row}>
          <i />
          {Array.from({ length: lines }, (_, line) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines neither come nor go
            <b key={line} />
          ))}
        </section>
      ))}
    </AppDefaultShimmer>
  )
}
