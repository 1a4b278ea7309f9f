/*
 * Shows all the fields of a company in sections, as a pane from which one goes back to the home
 * page. SECTIONS says which columns there are and of what type; EntityColumnsBloc gives their
 * labels and RecordDetailsBloc their values. The labels are waited for, with a loader or a way to
 * try again, while values that are not there yet are left undefined.
 */
import { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { LoadAgain } from '../../../common/custom_widgets/load_again'
import { EntityInfoLoader } from '../../../common/info/info_section'
import { InfoSections } from '../../../common/info/info_sections'
import { getInfoValue } from '../../../common/info/record_info'
import { EntityDetailsNavigationBloc } from '../../../common/record/entity_details_navigation_bloc'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { TitledPane } from '../../../common/record/titled_pane'
import { useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import type { FieldType } from '../../../data/records/layout'
import { S } from '../../../texts/l10n'

/** The fields of each section by their columns, whose headers are the labels. */
const SECTIONS: Record<string, Record<string, FieldType>> = {
  'General Information': {
    name: 'TEXT_FIELD',
    numberOfEmployees: 'PICK_LIST',
    annualRevenue: 'MONEY',
    website: 'URL',
    industry: 'PICK_LIST',
    businessType: 'PICK_LIST',
  },
  Communication: {
    emails: 'EMAIL',
    phoneNumbers: 'PHONE',
    timezone: 'PICK_LIST',
    dnd: 'TOGGLE',
  },
  Location: {
    address: 'TEXT_FIELD',
    state: 'TEXT_FIELD',
    city: 'TEXT_FIELD',
    zipcode: 'TEXT_FIELD',
    country: 'PICK_LIST',
  },
  Social: {
    facebook: 'URL',
    twitter: 'URL',
    linkedIn: 'URL',
  },
  Internals: {
    createdBy: 'LOOK_UP',
    createdAt: 'DATETIME_PICKER',
    updatedBy: 'LOOK_UP',
    updatedAt: 'DATETIME_PICKER',
  },
}

export default function CompanyInfo() {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  return (
    <TitledPane title={S.companyDetailsScreen_label_infoSections} onBack={() => navigation.selectHome()}>
      <Content />
    </TitledPane>
  )
}

function Content() {
  const company = useWatched(RecordDetailsBloc)
  // Taken without watching, because the next line follows its state, and that state is needed to
  // tell an error from loading.
  const columns = useBloc(EntityColumnsBloc)
  const outcome = useBlocState(columns)
  if (outcome.kind === 'Error')
    return <LoadAgain error={outcome.error} onPressed={() => columns.getColumns()} />
  if (outcome.kind !== 'Success') return <EntityInfoLoader />
  // Object.entries keeps the order in which such keys are written, so the order in SECTIONS is the
  // order on the page. A field's column serves three times: for its label, for its value and as
  // its internal name. Only the last differs for the website: label and value are still found
  // under website, and just the name passed on is companyWebsite.
  const sections = Object.entries(SECTIONS).map(([heading, fields]) => ({
    heading,
    infoFields: Object.entries(fields).map(([column, fieldType]) => ({
      displayName: columns.getColumnHeader(column),
      // Under this name, the info page shows an address as a link.
      internalName: column === 'website' ? 'companyWebsite' : column,
      fieldType,
      value: company.data && getInfoValue(company.data.entity, { type: fieldType, internalName: column }),
    })),
  }))
  return <InfoSections sections={sections} />
}
