import { INFO_FIELDS, InfoTextField, SocialMediaField } from './info_fields'
import { InfoSection } from './info_section'
import type { RecordSection } from './record_info'

/** The values of a record, below the headings of their sections. */
export function InfoSections({ sections }: { sections: readonly RecordSection[] }) {
  return sections.map(({ heading, infoFields }) => {
    const OtherField = heading === 'Social' ? SocialMediaField : InfoTextField
    return (
      <InfoSection key={infoFields[0]?.internalName} heading={heading}>
        <dl>
          {infoFields.map((field) => {
            const Field = INFO_FIELDS[field.fieldType] ?? OtherField
            return <Field key={field.internalName} {...field} />
          })}
        </dl>
      </InfoSection>
    )
  })
}
