import { AuthenticationBloc } from '../../../common/blocs/authentication_bloc'
import { Button } from '../../../common/custom_widgets/button'
import { PagedList } from '../../../common/custom_widgets/paged_list'
import { Provide, useBloc } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { S } from '../../../generated/l10n'
import { type Lead, LeadsListingBloc } from '../blocs/leads_listing_bloc'
import styles from './leads_listing_screen.module.css'

export default function LeadsListingScreen() {
  return (
    <Provide blocs={() => [new LeadsListingBloc()]}>
      <LeadsListing />
    </Provide>
  )
}

function LeadsListing() {
  const authentication = useBloc(AuthenticationBloc)
  return (
    <main className={styles.page}>
      <Button
        look="text"
        label={S.homeScreen_navDrawer_button_signOut}
        onPressed={() => authentication.logout()}
      />
      <PagedList bloc={useBloc(LeadsListingBloc)} label="Leads">
        {(lead) => <ListItemLead key={lead.id} {...lead} />}
      </PagedList>
    </main>
  )
}

function ListItemLead({ id, name, companyName, owner }: Lead) {
  return (
    <article>
      <button
        type="button"
        className={styles.lead}
        onClick={() => navigator.open('home/lead_details', { id })}
      >
        <strong>{name}</strong>
        <span>{companyName}</span>
        <span>{`Owner: ${owner}`}</span>
      </button>
    </article>
  )
}
