import { navigator } from '../../core/navigation/navigator'
import { ProductDetailsDialog } from './product_details_dialog'
import styles from './product_field.module.css'

interface Props {
  products: readonly { id: number; name?: string }[]
}

/** The products of a record. Each opens the details of all, and comes first there. */
export function ProductField({ products }: Props) {
  function openDetails(tapped: number) {
    const others = products.map(({ id }) => id).filter((id) => id !== tapped)
    navigator.push(<ProductDetailsDialog ids={[tapped, ...others]} />, 'overlay')
  }

  return (
    <ul className={styles.chips}>
      {products.map(({ id, name }) => (
        <li key={id}>
          <button type="button" onClick={() => openDetails(id)}>
            {name || `#${id}`}
          </button>
        </li>
      ))}
    </ul>
  )
}
