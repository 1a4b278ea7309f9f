import type { ReactNode } from 'react'
import type { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { CircularBoxedText } from '../../../common/custom_widgets/circular_boxed_text'
import { EntityRow } from '../../../common/custom_widgets/entity_row'
import { Icon } from '../../../common/custom_widgets/icon'
import type { Listing } from '../../../common/listing/listing'
import { RecordListing } from '../../../common/listing/record_listing'
import { StakeholderIcon } from '../../../common/res/icons'
import { useWatched } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { getPersonInitials, getPersonName } from '../../../core/utils/strings'
import { type ContactResponse, ContactsRepository } from '../../../data/records/contacts_repository'
import { nameOf } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'

export default function ContactsListing({ menu }: { menu: ReactNode }) {
  return <RecordListing listing={CONTACTS} menu={menu} />
}

interface Contact {
  id: number
  name: string
  initials: string
  numberOfDeals: number
  isStakeholder: boolean
  companyName?: string
  designation: string
}

const CONTACTS: Listing<ContactResponse, Contact> = {
  kind: 'contact',
  repository: new ContactsRepository(),
  hasSmartLists: true,
  searchHint: S.contactsListing_searchBottomSheet_hint,
  toRow: ({ id, firstName, lastName, company, designation, stakeholder, associatedDeals }, metaData) => ({
    id,
    name: getPersonName({ firstName, lastName }),
    initials: getPersonInitials({ firstName, lastName }),
    numberOfDeals: associatedDeals.length,
    isStakeholder: stakeholder,
    companyName: nameOf(metaData, 'company', company),
    designation,
  }),
  getRowName: ({ id, name }) => name || `#${id}`,
  getInitials: ({ initials }) => initials,
  drawRow: (contact, columns) => <ListItemContact contact={contact} columns={columns} />,
  screen: 'home/contact_details',
  add: () => navigator.open('home/entity_form', { kind: 'contact' }),
}

function ListItemContact({ contact, columns }: { contact: Contact; columns: EntityColumnsBloc }) {
  const permissions = useWatched(PermissionsBloc)
  const { id, name, initials, numberOfDeals, isStakeholder, companyName, designation } = contact
  return (
    <EntityRow
      mark={<CircularBoxedText text={initials} />}
      caption={permissions.hasReadAccess('deal') ? getDealsLabel(numberOfDeals) : undefined}
      badge={
        isStakeholder && (
          <Icon shape={StakeholderIcon} size={13} label={S.contact_details_screen_stakeholder_label} />
        )
      }
      name={name}
      id={id}
      columns={columns}
      lines={[
        { column: 'company', value: companyName },
        { column: 'designation', value: designation },
      ]}
    />
  )
}

function getDealsLabel(count: number): string {
  if (count === 0) return S.contacts_listing_item_label_no_deals
  return count === 1 ? S.contacts_listing_item_label_deal(count) : S.contacts_listing_item_label_deals(count)
}
