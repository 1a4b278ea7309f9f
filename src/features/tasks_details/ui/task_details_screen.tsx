import { PlainPage } from '../../../common/custom_widgets/plain_page'

/** A task by itself. */
export default function TaskDetailsScreen({ name }: { id: number; name?: string }) {
  return (
    <PlainPage>
      <h1>{name}</h1>
    </PlainPage>
  )
}
