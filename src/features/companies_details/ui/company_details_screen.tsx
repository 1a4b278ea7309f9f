/*
 * Describes the details page of a company to the common RecordDetails, which draws it. COMPANY
 * holds what differs for companies: the picture, the lines with it, the right to act and the home
 * page. The home page shows a few basic facts and the associated contacts and deals, and its
 * button leads to the full info through EntityDetailsNavigationBloc. The parts take the company
 * from RecordDetailsBloc and not from props, so they work only inside that page.
 */
import type { IconNode } from 'lucide'
import type { CSSProperties, ReactNode } from 'react'
import { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { drawAmount } from '../../../common/custom_widgets/amount'
import { Button } from '../../../common/custom_widgets/button'
import { CompanyImage } from '../../../common/custom_widgets/company_image'
import { Icon } from '../../../common/custom_widgets/icon'
import { AssociatedContactsCard, AssociatedDealsCard } from '../../../common/details/associated_cards'
import { RecordDetails } from '../../../common/details/record_details'
import type { RecordPage } from '../../../common/details/record_page'
import { EntityDetailsNavigationBloc } from '../../../common/record/entity_details_navigation_bloc'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import type { RecordProps } from '../../../common/record/record_provider'
import { BusinessTypeIcon, ContactsIcon, RevenueIcon, WebsiteIcon } from '../../../common/res/icons'
import { useBloc, useWatched } from '../../../core/bloc/provide'
import { launchUrl, readWebAddress } from '../../../platform/launcher'
import { S } from '../../../texts/l10n'
import styles from './company_details_screen.module.css'

export default function CompanyDetailsScreen(record: RecordProps) {
  return <RecordDetails page={COMPANY} {...record} />
}

/**
 * Loads the code of the info page only when it is called. It stands outside the component so that
 * the navigation is given the same function each time and not a new one for each render.
 */
const companyInfo = () => import('./company_info')

const COMPANY: RecordPage = {
  kind: 'company',
  Picture: Logo,
  // The lines can be asked for before the company has loaded, hence the optional access; the
  // values are simply missing until then.
  getLines: (company) => [
    { column: 'industry', value: company.data?.industry?.name },
    { column: 'annualRevenue', value: drawAmount(company.data?.annualRevenue) },
  ],
  hasPipeline: false,
  hasBottomBar: false,
  // A function and not a fixed value, as the rights depend on the company at hand.
  mayAct: (company) => company.getRights().hasUpdateAccess(),
  Home: CompanyHome,
}

function Logo() {
  // The picture gets no props, so the id comes from the bloc. That id doesn't depend on the loaded
  // data.
  return <CompanyImage companyId={useBloc(RecordDetailsBloc).id} radius={22} />
}

function CompanyHome() {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  return (
    <>
      <header className={styles.title}>
        <h2>{S.companyDetailsScreen_label_basicInfo}</h2>
        <Button
          look="text"
          allCaps={false}
          label={S.companyDetailsScreen_button_viewMoreInfo}
          onPressed={() => navigation.select(companyInfo)}
        />
      </header>
      <BasicInfo />
      <AssociatedContactsCard />
      <AssociatedDealsCard />
    </>
  )
}

function BasicInfo() {
  const company = useWatched(RecordDetailsBloc)
  // Until the company has loaded, the facts are all empty. The website falls back to an empty
  // string because readWebAddress and launchUrl are given a string; its tile can be tapped only if
  // readWebAddress makes something of the text, and is plain text otherwise.
  const { numberOfEmployees, website = '', businessType } = company.data ?? {}
  return (
    <ul className={styles.facts}>
      <Fact icon={ContactsIcon} color="var(--primary)" column="numberOfEmployees">
        {numberOfEmployees?.name}
      </Fact>
      <Fact icon={RevenueIcon} color="var(--valid)" column="annualRevenue">
        {drawAmount(company.data?.annualRevenue)}
      </Fact>
      <Fact
        icon={WebsiteIcon}
        color="var(--neutral)"
        column="website"
        onTap={readWebAddress(website) ? () => launchUrl(website) : undefined}
      >
        {website}
      </Fact>
      <Fact icon={BusinessTypeIcon} color="var(--invalid)" column="businessType">
        {businessType?.name}
      </Fact>
    </ul>
  )
}

interface FactProps {
  icon: IconNode
  /**
   * Any CSS colour, also a variable, as it is passed on to the stylesheet as --color.
   */
  color: string
  /** Its header names the fact. */
  column: string
  /**
   * Turns the whole tile into a button; without it, the tile does nothing.
   */
  onTap?: () => void
  children: ReactNode
}

/**
 * A value that is missing or an empty string gives way to the text for empty data. The cast of the
 * style is there because the type CSSProperties doesn't know custom properties such as --color.
 */
function Fact({ icon, color, column, onTap, children }: FactProps) {
  const columns = useWatched(EntityColumnsBloc)
  // A real button can be reached by keyboard and is announced as one, so the tile is a button only
  // if there is something to tap.
  const Tile = onTap ? 'button' : 'div'
  return (
    <li style={{ '--color': color } as CSSProperties}>
      <Tile className={styles.fact} onClick={onTap}>
        <span className={styles.icon}>
          <Icon shape={icon} />
        </span>
        <small>{columns.getColumnHeader(column)}</small>{' '}
        <span>{children || S.field_label_emptyTextData}</span>
      </Tile>
    </li>
  )
}
