/*
 * Offers a checkbox for each kind of record that the user's permissions allow, and leads on from
 * what is ticked. With nothing ticked the next step is the alert, which converts the lead alone;
 * otherwise it is the wizard, which gets the lead and the ticked kinds. The wizard's code is a
 * separate chunk, fetched ahead while the user is still choosing. Nothing is converted on this
 * screen.
 */
import { useEffect, useState } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { Button } from '../../../common/custom_widgets/button'
import { Toggle } from '../../../common/custom_widgets/fields/toggle'
import { KindIcon, type PreviewKind } from '../../../common/entity_preview/entity_preview_layout'
import { useWatched } from '../../../core/bloc/provide'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import { ConversionFrame, type ConvertedLead } from './conversion_frame'
import frame from './conversion_frame.module.css'
import styles from './entity_selection_screen.module.css'
import { LeadConversionInfo } from './lead_conversion_info'

export const entrance = 'form'

const wizard = () => import('./lead_conversion_wizard')

/** Where the user says what a lead is to become: a deal, a contact, a company, or none of them. */
export default function EntitySelectionScreen({ lead }: { lead: ConvertedLead }) {
  const route = useRoute()
  const permissions = useWatched(PermissionsBloc)
  const labels = useWatched(EntityLabelsBloc)
  const [ticked, setTicked] = useState<readonly PreviewKind[]>([])
  const offered = permissions.getConversionKinds()
  // Filtering the offered kinds, not the ticked ones, keeps their order whatever order the user
  // ticks in. If deal, contact and company are offered and company is ticked before deal, the
  // result is deal, company. A ticked kind that is no longer offered drops out as well.
  const kinds = offered.filter((kind) => ticked.includes(kind))
  // The void keeps the effect from returning a value, which React would take for its cleanup
  // function.
  useEffect(() => void navigator.loadAhead([wizard]), [])

  async function convert() {
    // The wizard selects the first of its kinds as its tab, so an empty list must not reach it.
    if (!kinds.length) return navigator.open('home/lead_conversion_alert', { lead })
    const code = await navigator.load(wizard)
    // If the load gives no module, the user stays on this screen with the ticks kept.
    if (code) navigator.push(<code.LeadConversionWizard lead={lead} kinds={kinds} />)
  }

  const close = () => route.close()
  return (
    <ConversionFrame
      title={S.leadConversion_title(labels.getLabel('lead'))}
      lead={lead}
      onClosed={close}
      foot={
        <>
          <LeadConversionInfo kinds={kinds} />
          <div className={frame.buttons}>
            <Button
              isSmall
              look="tertiary"
              label={S.leadConversionScreen_buttonLabel_cancel}
              onPressed={close}
            />
            <Button isSmall label={S.leadConversionScreen_buttonLabel_convert} onPressed={convert} />
          </div>
        </>
      }
    >
      {offered.map((kind) => (
        <div key={kind} className={styles.kind}>
          <Toggle
            isCheckbox
            label={labels.getLabel(kind)}
            icon={<KindIcon kind={kind} />}
            value={ticked.includes(kind)}
            onChanged={(isTicked) =>
              setTicked(isTicked ? [...ticked, kind] : ticked.filter((other) => other !== kind))
            }
          />
        </div>
      ))}
    </ConversionFrame>
  )
}
