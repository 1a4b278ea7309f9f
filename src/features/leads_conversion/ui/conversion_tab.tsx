/*
 * Draws one tab of the wizard: radio buttons for the mode, and under them either the form of a new
 * record or the lookup of an existing one. The mode, the form and the picked record live in the
 * EntityConversion that the wizard provides, not in these components. A radio button sets the mode
 * there, the changed state draws the tab again, and the other half takes its place.
 */
import { startTransition, useEffect, useId, useState } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import { Toggle } from '../../../common/custom_widgets/fields/toggle'
import { LoadAgain } from '../../../common/custom_widgets/load_again'
import { Lookup } from '../../../common/custom_widgets/lookup/lookup'
import type { PreviewKind } from '../../../common/entity_preview/entity_preview_layout'
import { FormField } from '../../../common/form/form_field'
import { moveOnEnter } from '../../../common/form/form_focus'
import { useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { LookupRepository } from '../../../data/records/lookup_repository'
import { S } from '../../../texts/l10n'
import { type ConversionMode, EntityConversion } from '../blocs/entity_conversion'
import styles from './conversion_tab.module.css'

interface Props {
  kind: PreviewKind
  /** Whether errors show that the user has had no chance to mend yet. */
  isChecked: boolean
}

/** Where the user says which record of a kind the lead becomes: a new one, or one that exists. */
export function ConversionTab({ kind, isChecked }: Props) {
  const conversion = useBloc(EntityConversion)
  const choice = useBlocState(conversion)[kind]
  // The conversion may have a company fixed. Its tab then shows the existing mode whatever was
  // chosen, and neither the radio buttons nor the lookup can be changed.
  const isFixed = kind === 'company' && conversion.getFixedCompany() !== undefined
  // Without a choice so far, the mode is new. A deal with no entry in the state ends up as 'new',
  // while a fixed company is 'existing' even if its entry says 'new'.
  const mode = isFixed ? 'existing' : (choice?.mode ?? 'new')
  return (
    <div className={styles.tab}>
      <ModeButtons kind={kind} mode={mode} isEnabled={!isFixed} />
      {mode === 'new' ? (
        <NewRecord kind={kind} isChecked={isChecked} />
      ) : (
        <ExistingRecord kind={kind} isChecked={isChecked} />
      )}
    </div>
  )
}

interface ModeProps {
  kind: PreviewKind
  mode: ConversionMode
  isEnabled: boolean
}

function ModeButtons({ kind, mode, isEnabled }: ModeProps) {
  const conversion = useBloc(EntityConversion)
  const permissions = useWatched(PermissionsBloc)
  const labels = useBloc(EntityLabelsBloc)
  // Radio inputs that share a name form one group. An id of its own for each component keeps the
  // groups of different tabs apart if several are in the page at once.
  const name = useId()
  // A new record takes write access to the kind, an existing one takes update access. A mode
  // without its permission gets no button at all; disabled buttons are for the fixed company.
  const modes = [
    { value: 'new', label: S.convertToEntity_label_createNew, isOffered: permissions.hasWriteAccess(kind) },
    {
      value: 'existing',
      label: S.convertToEntity_label_chooseExisting,
      isOffered: permissions.hasUpdateAccess(kind),
    },
  ] as const
  return (
    <div role="radiogroup" aria-label={labels.getLabel(kind)} className={styles.modes}>
      {modes
        .filter(({ isOffered }) => isOffered)
        .map(({ value, label }) => (
          <label key={value} className={styles.mode}>
            <input
              type="radio"
              name={name}
              checked={value === mode}
              disabled={!isEnabled}
              onChange={() => conversion.setMode(kind, value)}
            />
            {label}
          </label>
        ))}
    </div>
  )
}

function NewRecord({ kind, isChecked }: Props) {
  const form = useBloc(EntityConversion).forms[kind]
  const outcome = useBlocState(form)
  // Starts as false on each mount, so the progress circle shows first even where the form has
  // loaded already.
  const [isWhole, setWhole] = useState(false)
  // The tab shows at once, its inputs a moment later.
  useEffect(() => startTransition(() => setWhole(true)), [])
  // A failed load shows whether or not isWhole is set. The retry calls getForm() itself, because
  // the form's start() does nothing once its state has left 'Default'.
  if (outcome.kind === 'Error') return <LoadAgain error={outcome.error} onPressed={() => form.getForm()} />
  if (outcome.kind !== 'Success' || !isWhole) return <CircularProgress />
  // The toggle shows the reverse of isMandatoryEnabled: while that is true the toggle is off, and
  // switching it on calls showAllFields().
  const { sections, isMandatoryEnabled } = outcome.data
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the inputs in it hear the keys first
    <div className={styles.fields} onKeyDown={moveOnEnter}>
      <Toggle
        label={S.convertToEntity_label_autoMappedFields}
        value={!isMandatoryEnabled}
        onChanged={(isOn) => (isOn ? form.showAllFields() : form.showImportantRequiredFields())}
      />
      {sections.flatMap(({ fields }) =>
        fields.map((field) => (
          <FormField key={field.item.internalName} field={field} isChecked={isChecked} />
        )),
      )}
    </div>
  )
}

/**
 * One repository serves the lookups of all kinds; the URL passed with each search tells them
 * apart.
 */
const repository = new LookupRepository()

function ExistingRecord({ kind, isChecked }: Props) {
  const conversion = useWatched(EntityConversion)
  const lookup = conversion.lookups[kind]
  const outcome = useBlocState(lookup)
  // Loads the field that the lookup needs, on mount and whenever the lookup is another one. The
  // hook stands above the early returns because React needs the same hooks in the same order on
  // each render.
  useEffect(() => lookup.start(), [lookup])
  if (outcome.kind === 'Error') return <LoadAgain error={outcome.error} onPressed={() => lookup.getField()} />
  if (outcome.kind !== 'Success') return <CircularProgress />
  const { displayName, lookupUrl } = outcome.data
  // When set, this locks the lookup and adds a note with the names of the company and its owner.
  // For a deal or a contact it stays undefined.
  const fixed = kind === 'company' ? conversion.getFixedCompany() : undefined
  const value = conversion.getExisting(kind)
  // An empty lookup is an error only after the first press of the wizard's next button, which sets
  // isChecked.
  const isMissing = isChecked && !value
  return (
    <div className={styles.fields} data-field={kind}>
      <Toggle
        label={S.convertToEntity_label_autoMappedFields}
        value={false}
        isEnabled={false}
        onChanged={() => {}}
      />
      <Lookup
        label={`${displayName}*`}
        value={value?.id === undefined ? undefined : { id: value.id, name: value.name }}
        onChanged={(picked) => conversion.pick(kind, picked)}
        getOptions={(text) => repository.getLookupContent(lookupUrl, text)}
        isEnabled={!fixed}
        error={isMissing ? S.formField_label_errorIsEmpty : undefined}
        info={fixed && S.convertToEntity_company_info(fixed.company.name, fixed.owner)}
      />
    </div>
  )
}
