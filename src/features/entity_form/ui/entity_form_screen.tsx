import type { ComponentProps } from 'react'
import { EntityForm } from '../../../common/form/entity_form'

export const entrance = 'form'

export default function EntityFormScreen(props: ComponentProps<typeof EntityForm>) {
  return <EntityForm {...props} />
}
