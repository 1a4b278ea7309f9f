import { RecordDetails } from '../../../common/details/record_details'
import type { RecordPage } from '../../../common/details/record_page'

export default function DealDetailsScreen({ id }: { id: number }) {
  return <RecordDetails page={DEAL} id={id} />
}

const DEAL: RecordPage = {
  kind: 'deal',
  getLines: () => [],
  hasPipeline: false,
  hasBottomBar: false,
  mayAct: () => false,
  Home: () => null,
}
