import { AppDefaultShimmer } from '../custom_widgets/app_default_shimmer'
import { SectionHeader } from '../custom_widgets/section_header'
import { INFO_FIELDS, InfoTextField, SocialMediaField } from './info_fields'
import type { InfoSection } from './info_sections'
import styles from './info_sections_view.module.css'

/** The values of a record, below the headings of their sections. */
export function InfoSections({ sections }: { sections: readonly InfoSection[] }) {
  return sections.map(({ heading, infoFields }) => {
    const OtherField = heading === 'Social' ? SocialMediaField : InfoTextField
    return (
      <section key={infoFields[0]?.internalName} className={styles.section}>
        <SectionHeader heading={heading} />
        <dl>
          {infoFields.map((field) => {
            const Field = INFO_FIELDS[field.fieldType] ?? OtherField
            return <Field key={field.internalName} {...field} />
          })}
        </dl>
      </section>
    )
  })
}

/** Stands in place of the first section while that is loading. */
export function EntityInfoLoader() {
  const field = (
    <div className={styles.loading}>
      <i />
      <b />
    </div>
  )
  return (
    <AppDefaultShimmer>
      <div className={styles.section}>
        <div className={styles.loading}>
          <b />
        </div>
        {field}
        {field}
        {field}
        {field}
      </div>
    </AppDefaultShimmer>
  )
}
