/*
 * Holds the tabs in which the user fills in or picks the records that a lead becomes, and leads on
 * to the preview. The outer component creates one EntityConversion and provides it, so the tabs,
 * the footer and the preview all work on the same forms and choices. The next button marks the
 * tabs as checked, then looks for a company, then for an incomplete kind. If there is one, its tab
 * is selected and the field at fault entered; if not, the request is built once and the preview
 * pushed.
 */
import { useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { StandardPicklistsBloc } from '../../../common/blocs/standard_picklists_bloc'
import { TenantBloc } from '../../../common/blocs/tenant_bloc'
import { showFailure } from '../../../common/common_error_handler'
import { Button } from '../../../common/custom_widgets/button'
import { confirm } from '../../../common/custom_widgets/confirmation_alert'
import { DetailTabsLayout } from '../../../common/custom_widgets/tab_bar/detail_tabs_layout'
import type { PreviewKind } from '../../../common/entity_preview/entity_preview_layout'
import { EntityFormFooter } from '../../../common/form/entity_form_footer'
import { enterField } from '../../../common/form/form_focus'
import { ChosenIcon } from '../../../common/res/icons'
import { Provide, useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { useBack, useUnsavedChanges } from '../../../core/navigation/back_button'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import { EntityConversion } from '../blocs/entity_conversion'
import { ConversionFrame, type ConvertedLead } from './conversion_frame'
import { ConversionPreview } from './conversion_preview'
import { ConversionTab } from './conversion_tab'
import { LeadConversionInfo } from './lead_conversion_info'

interface Props {
  lead: ConvertedLead
  /** What the lead is to become. */
  kinds: readonly PreviewKind[]
}

/** A tab for each record that the lead becomes, new or existing. Nothing is sent from here. */
export function LeadConversionWizard({ lead, kinds }: Props) {
  return (
    <Provide
      blocs={(find) => [
        new EntityConversion(kinds, lead.entity, {
          permissions: find(PermissionsBloc),
          picklists: find(StandardPicklistsBloc),
          tenant: find(TenantBloc),
        }),
      ]}
    >
      <Wizard lead={lead} kinds={kinds} />
    </Provide>
  )
}

function Wizard({ lead, kinds }: Props) {
  const route = useRoute()
  const conversion = useWatched(EntityConversion)
  const labels = useWatched(EntityLabelsBloc)
  // The cast rests on kinds not being empty, which the selection screen sees to before it pushes
  // the wizard.
  const [selected, select] = useState(kinds[0] as PreviewKind)
  // Set by the first press of next and not set back, so from then on errors show in every tab,
  // including those not visited yet.
  const [isChecked, setChecked] = useState(false)
  // This runs after the awaits in goOn(), so it reads the mode and the form from the conversion at
  // that moment and not from an earlier render.
  const { goOn, isBusy } = useNext(conversion, lead, (incomplete) => {
    const form = conversion.forms[incomplete]
    const isNew = conversion.state[incomplete]?.mode === 'new'
    // The tab and its fields must be in the page before one can be entered. React would otherwise
    // put off the update, and enterField() would run while the former tab still stands.
    flushSync(() => {
      select(incomplete)
      if (isNew) form.showIncomplete()
    })
    // A new record is entered at its first wrong field. An existing one has a single lookup, which
    // carries the kind as its data-field, so the kind itself is passed.
    enterField(isNew ? form.progress.state.wrong[0]?.item.internalName : incomplete)
  })
  // Runs on mount for the first tab, and again after each change of tab, whether the user picked
  // it or next led there.
  useEffect(() => conversion.open(selected), [conversion, selected])
  useUnsavedChanges(true)
  useBack(true, leave)

  // Shared by the footer's back button and the back handler, so both ask before the wizard closes.
  async function leave() {
    const isConfirmed = await confirm({
      title: S.convertLeadAlert_label_warning,
      message: S.convertLeadAlert_message_warningMessage,
    })
    if (isConfirmed) route.close()
  }

  // The errors are switched on before the check begins, so they show even while goOn() is still
  // waiting.
  function next() {
    setChecked(true)
    goOn()
  }

  return (
    <ConversionFrame
      title={S.leadConversion_title(labels.getLabel('lead'))}
      lead={lead}
      onClosed={() => route.close()}
      foot={
        <>
          <LeadConversionInfo kinds={kinds} />
          <Footer kind={selected} isChecked={isChecked} isBusy={isBusy} onBack={leave} onNext={next} />
        </>
      }
    >
      <DetailTabsLayout
        look="folders"
        selected={selected}
        onSelected={select}
        tabs={kinds.map((kind) => ({
          kind,
          label: labels.getLabel(kind),
          icon: ChosenIcon,
          page: <ConversionTab kind={kind} isChecked={isChecked} />,
        }))}
      />
    </ConversionFrame>
  )
}

/** Leads to the first tab that isn't complete, or else to the preview. */
function useNext(
  conversion: EntityConversion,
  lead: ConvertedLead,
  onIncomplete: (kind: PreviewKind) => void,
) {
  const route = useRoute()
  const [isBusy, setBusy] = useState(false)
  // The user may leave the wizard during an await. Without this test, a late answer would select a
  // tab in a closed wizard or push a preview over another screen.
  const isOpen = () => navigator.state.includes(route)

  async function goOn() {
    // Where this button stands, the next screen has one that converts.
    setBusy(true)
    // Whatever way this ends, by an incomplete tab, the preview or a failure, the finally block
    // ends the wait and enables the button again.
    try {
      navigator.wait.begin()
      // It may complete the company's tab.
      await conversion.findCompany()
      // Must come after findCompany(): asked earlier, it could still name the company although the
      // search is about to settle it.
      const incomplete = conversion.getIncompleteKind()
      if (incomplete) return isOpen() && onIncomplete(incomplete)
      // The preview shows whole values, such as a pipeline with its stage.
      await conversion.getRequest()
      // Reached only if getRequest() succeeded; its result isn't kept, as the preview asks for the
      // request again when the user converts.
      if (isOpen()) navigator.push(<ConversionPreview conversion={conversion} lead={lead} />, 'form')
    } catch (error) {
      // Failures end here, which is why next() can call goOn() without awaiting it.
      showFailure(error)
    } finally {
      navigator.wait.end()
      setBusy(false)
    }
  }

  return { goOn, isBusy }
}

interface FooterProps {
  kind: PreviewKind
  isChecked: boolean
  isBusy: boolean
  onBack: () => void
  onNext: () => void
}

function Footer({ kind, isChecked, isBusy, onBack, onNext }: FooterProps) {
  const conversion = useBloc(EntityConversion)
  const { progress } = conversion.forms[kind]
  const { wrong } = useBlocState(progress)
  // The form's errors matter only while a new record is being made. An existing record, such as a
  // fixed company, rules them out even where the mode in the state is still 'new'.
  const isNew = !conversion.getExisting(kind) && conversion.state[kind]?.mode === 'new'
  return (
    <EntityFormFooter
      label={S.convertToEntity_label_next}
      isEnabled={!isBusy}
      errors={isChecked && isNew ? wrong : []}
      hasPosition={false}
      onErrorPicked={({ item }) => enterField(item.internalName)}
      onSave={onNext}
      leading={<Button look="stroked" label={S.convertToEntity_label_back} onPressed={onBack} />}
    />
  )
}
