import { useMemo, useState } from 'react'
import nothingThere from '../../../assets/images/art_blank_slate_list_negative.svg'
import { useBloc, useWatched } from '../../core/bloc/provide'
import { getPersonInitials, getPersonName } from '../../core/utils/strings'
import { type ContactResponse, ContactsRepository } from '../../data/records/contacts_repository'
import { S } from '../../texts/l10n'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { BlankSlate } from '../custom_widgets/blank_slate'
import { CircularBoxedText } from '../custom_widgets/circular_boxed_text'
import { EntityRow } from '../custom_widgets/entity_row'
import { Toggle } from '../custom_widgets/fields/toggle'
import { Icon } from '../custom_widgets/icon'
import { fieldRule } from '../listing/json_rules'
import type { RecordList } from '../listing/listing'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { StakeholderIcon } from '../res/icons'
import { AssociatedRecords } from './associated_records'
import styles from './associated_records.module.css'

/** The contacts of the deal or company whose page this is part of. */
export default function AssociatedContacts() {
  const { kind, id } = useBloc(RecordDetailsBloc)
  const labels = useWatched(EntityLabelsBloc)
  const [isStakeholder, setStakeholder] = useState(false)
  const list = useMemo(
    () => (kind === 'deal' ? contactsOfDeal : contactsOfCompany)(id, isStakeholder),
    [kind, id, isStakeholder],
  )
  const title = labels.getLabelPlural('contact')
  return (
    <AssociatedRecords
      list={list}
      getTitle={(total) => (total === undefined ? title : `${title} (${total})`)}
      empty={
        <BlankSlate
          image={nothingThere}
          title={S.leadsListing_filters_blankSlate_title}
          message={S.contactsListing_label_noContactsFound(labels.getLabel('contact'), labels.getLabel(kind))}
        />
      }
    >
      {(rows) => (
        <>
          <div className={styles.switch}>
            <Toggle
              label={S.associatedContactsLayout_label_showStakeholder}
              value={isStakeholder}
              onChanged={setStakeholder}
            />
          </div>
          {rows}
        </>
      )}
    </AssociatedRecords>
  )
}

type Contacts = RecordList<ContactResponse, ContactResponse>

const repository = new ContactsRepository()

function contactsOfDeal(id: number, isStakeholder: boolean): Contacts {
  const ofDeal = fieldRule('associatedDeals', 'long', 'equal', id)
  const stakeholders = fieldRule('stakeholder', 'boolean', 'equal', true)
  return {
    ...contactsFrom((query) => repository.getDealAssociatedContacts(query)),
    alwaysRule: isStakeholder ? [ofDeal, stakeholders] : ofDeal,
  }
}

const contactsOfCompany = (id: number, isStakeholder: boolean): Contacts =>
  contactsFrom(({ page, size }) => repository.getCompanyAssociatedContacts(id, { isStakeholder, page, size }))

const contactsFrom = (search: Contacts['repository']['search']): Contacts => ({
  kind: 'contact',
  repository: { getColumnsLayout: () => repository.getColumnsLayout(), search },
  toRow: (contact) => contact,
  getRowName: (contact) => getPersonName(contact) || `#${contact.id}`,
  getInitials: getPersonInitials,
  lines: 3,
  drawRow: drawContact,
  screen: 'home/quick_contact',
})

function drawContact(contact: ContactResponse, columns: EntityColumnsBloc) {
  const { stakeholder, designation, department } = contact
  return (
    <EntityRow
      mark={<CircularBoxedText text={getPersonInitials(contact)} />}
      badge={
        stakeholder && (
          <Icon shape={StakeholderIcon} size={13} label={S.contact_details_screen_stakeholder_label} />
        )
      }
      name={getPersonName(contact)}
      columns={columns}
      lines={[
        { column: 'designation', value: designation },
        { column: 'department', value: department },
      ]}
    />
  )
}
