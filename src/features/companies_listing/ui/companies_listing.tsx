/*
 * Describes the list of companies to the common RecordListing, which does the loading and drawing.
 * COMPANIES says where the companies come from, how a row looks, and which screens open for a
 * company or a new one.
 */
import type { ReactNode } from 'react'
import { CompanyImage } from '../../../common/custom_widgets/company_image'
import { EntityRow } from '../../../common/custom_widgets/entity_row'
import type { Listing } from '../../../common/listing/listing'
import { RecordListing } from '../../../common/listing/record_listing'
import { navigator } from '../../../core/navigation/navigator'
import { CompaniesRepository, type CompanyResponse } from '../../../data/records/companies_repository'
import { S } from '../../../texts/l10n'

export default function CompaniesListing({ menu }: { menu: ReactNode }) {
  return <RecordListing listing={COMPANIES} menu={menu} />
}

/**
 * Built once when the module loads, so every showing of the list shares this one repository.
 */
const COMPANIES: Listing<CompanyResponse, CompanyResponse> = {
  kind: 'company',
  repository: new CompaniesRepository(),
  hasSmartLists: false,
  searchHint: S.companiesListing_searchBottomSheet_hint,
  // A row needs nothing beyond the response itself, which is why both type arguments are the same.
  toRow: (company) => company,
  getRowName: ({ id, name }) => name || `#${id}`,
  lines: 2,
  drawRow: ({ id, name, industry }, columns) => (
    <EntityRow
      mark={<CompanyImage companyId={id} radius={18} />}
      name={name}
      columns={columns}
      lines={[{ column: 'industry', value: industry?.name }]}
    />
  ),
  screen: 'home/company_details',
  // The form serves more than one kind of record, so it has to be told which one to add.
  add: () => navigator.open('home/entity_form', { kind: 'company' }),
}
