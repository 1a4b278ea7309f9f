import { RecordDetails } from '../../../common/details/record_details'
import type { RecordPage } from '../../../common/details/record_page'

export default function CompanyDetailsScreen({ id }: { id: number }) {
  return <RecordDetails page={COMPANY} id={id} />
}

const COMPANY: RecordPage = {
  kind: 'company',
  getLines: () => [],
  hasPipeline: false,
  hasBottomBar: false,
  mayAct: () => false,
  Home: () => null,
}
