import { RecordDetails } from '../../../common/details/record_details'
import type { RecordPage } from '../../../common/details/record_page'

export default function ContactDetailsScreen({ id }: { id: number }) {
  return <RecordDetails page={CONTACT} id={id} />
}

const CONTACT: RecordPage = {
  kind: 'contact',
  getLines: () => [],
  hasPipeline: false,
  hasBottomBar: false,
  mayAct: () => false,
  Home: () => null,
}
