import { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { TitledDialog } from '../../../common/custom_widgets/titled_dialog'
import { LEADS, type LeadsListItem } from '../../../common/listing/leads'
import { RecordItem } from '../../../common/listing/record_rows'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { Provide, useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import { DuplicateLeadsBloc } from '../blocs/duplicate_leads_bloc'
import styles from './duplicate_leads.module.css'

/** Tells how many duplicates the lead has, if any, and shows them. */
export function DuplicateLeadsBadge() {
  return (
    <Provide blocs={(find) => [new DuplicateLeadsBloc(find(RecordDetailsBloc).id, find(RecordChangesBloc))]}>
      <Badge />
    </Provide>
  )
}

function Badge() {
  const duplicates = useWatched(DuplicateLeadsBloc)
  const columns = useBloc(EntityColumnsBloc)
  const { data: leads = [] } = duplicates
  if (!leads.length) return
  return (
    <button
      type="button"
      className={styles.badge}
      onClick={() => navigator.push(<DuplicateLeadsDialog leads={leads} columns={columns} />, 'overlay')}
    >
      <span>
        {leads.length === 1
          ? S.leadDetails_label_one_duplicate_found
          : S.leadDetails_label_duplicates_found(leads.length)}
      </span>
    </button>
  )
}

interface Props {
  leads: readonly LeadsListItem[]
  columns: EntityColumnsBloc
}

function DuplicateLeadsDialog({ leads, columns }: Props) {
  const route = useRoute()
  const labels = useWatched(EntityLabelsBloc)
  useBlocState(columns)
  const label = leads.length === 1 ? labels.getLabel('lead') : labels.getLabelPlural('lead')
  return (
    <TitledDialog title={S.duplicateLeads_title(labels.getLabelPlural('lead'))}>
      <p className={styles.count}>{S.duplicateLeads_label_leads_found(leads.length, label)}</p>
      {leads.map((lead) => (
        <RecordItem
          key={lead.id}
          row={lead}
          list={LEADS}
          columns={columns}
          open={(screen, record) => {
            route.close()
            // In place of the page that the dialog was opened on.
            navigator.replace(screen, record)
          }}
        />
      ))}
    </TitledDialog>
  )
}
