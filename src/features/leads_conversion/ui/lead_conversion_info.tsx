/*
 * Words the notice at the foot of the conversion screens from the kinds given, or from none.
 */
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import type { PreviewKind } from '../../../common/entity_preview/entity_preview_layout'
import { useWatched } from '../../../core/bloc/provide'
import { S } from '../../../texts/l10n'
import styles from './lead_conversion_info.module.css'

/** Says what the lead will become. */
export function LeadConversionInfo({ kinds }: { kinds: readonly PreviewKind[] }) {
  const labels = useWatched(EntityLabelsBloc)
  const lead = labels.getLabel('lead')
  // The labels follow the order of the kinds: with deal and contact, the warning ends in their two
  // labels joined as "Deal/Contact". An empty list names all three kinds in a different warning.
  return (
    <p className={styles.info}>
      {kinds.length
        ? `${S.leadConversionScreen_warningWithDeal(lead)} ${kinds.map((kind) => labels.getLabel(kind)).join('/')}`
        : S.leadConversionScreen_warningWithoutAny(
            lead,
            labels.getLabel('deal'),
            labels.getLabel('contact'),
            labels.getLabel('company'),
          )}
    </p>
  )
}
