import { type ComponentProps, useEffect, useEffectEvent } from 'react'
import { useBloc, useBlocState } from '../../core/bloc/provide'
import { useUnsavedChanges } from '../../core/navigation/back_button'
import { useRoute } from '../../core/navigation/navigator'
import { S } from '../../texts/l10n'
import { showFailure } from '../common_error_handler'
import { showProgressDialog } from '../custom_widgets/progress_dialog'
import { EntityFormFooter } from './entity_form_footer'
import { SaveEntityBloc, UnansweredException } from './save_entity_bloc'

interface Props<Wrong>
  extends Omit<ComponentProps<typeof EntityFormFooter<Wrong>>, 'isEnabled' | 'onSave' | 'message'> {
  hasChanged: boolean
  /** Called when the user wants to save. */
  onSave: () => void
  /** Called when the form is saved, before it closes. */
  onSaved?: () => void
  onFailed?: () => void
}

/** The footer of a form that `SaveEntityBloc` sends. While it does, nothing else can be done. */
export function SavingFooter<Wrong>({ hasChanged, onSave, onSaved, onFailed, ...footer }: Props<Wrong>) {
  const route = useRoute()
  const saving = useBloc(SaveEntityBloc)
  const outcome = useBlocState(saving)
  useUnsavedChanges(hasChanged)
  const saved = useEffectEvent(() => onSaved?.())
  const failed = useEffectEvent(() => onFailed?.())
  useEffect(() => {
    if (outcome.kind === 'Progress') return showProgressDialog(S.entityForm_progress_saving)
    if (outcome.kind === 'Success') {
      saved()
      route.close(outcome.data ?? true)
    }
    if (outcome.kind !== 'Error') return
    failed()
    if (!(outcome.error instanceof UnansweredException)) showFailure(outcome.error)
  }, [outcome, route])

  function save() {
    const input = document.activeElement
    // The phone may still be correcting the last word.
    if (input instanceof HTMLInputElement || input instanceof HTMLTextAreaElement) input.blur()
    onSave()
  }

  return (
    <EntityFormFooter
      {...footer}
      isEnabled={hasChanged}
      onSave={save}
      // Each time that it comes back, screen readers read it out again.
      message={outcome.kind !== 'Progress' && saving.mayBeSaved && S.entityForm_message_unanswered}
    />
  )
}
