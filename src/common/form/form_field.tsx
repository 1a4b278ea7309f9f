import { memo, useState } from 'react'
import { useBlocState } from '../../core/bloc/provide'
import { hasLeft } from '../../core/utils/focus'
import { S } from '../../texts/l10n'
import type { Field } from './field'
import { FIELD_INPUTS, getShownError } from './fields/field_inputs'
import styles from './form_field.module.css'

interface Props {
  field: Field
  /** Whether errors show that the user has had no chance to mend yet. */
  isChecked: boolean
}

/** The input of one field, with all that inputs of every type share. */
export const FormField = memo(({ field, isChecked }: Props) => {
  const { value, isEnabled } = useBlocState(field)
  const [isLeft, setLeft] = useState(false)
  const { item } = field
  const input = FIELD_INPUTS[item.type]
  if (!input) return
  const isErrorShown = isChecked || (isLeft && !input.waitsForSave)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: nothing is done here, it is only left
    <div
      data-field={item.internalName}
      tabIndex={-1}
      className={styles.field}
      data-off={!isEnabled && !field.isReadOnly}
      onBlur={(event) => hasLeft(event) && setLeft(true)}
    >
      <input.Input
        field={field}
        label={field.getFieldLabel()}
        value={value}
        onChanged={(changed) => {
          field.value = changed
        }}
        isEnabled={isEnabled}
        error={isErrorShown ? getShownError(field) : undefined}
        helperText={item.active ? undefined : S.formField_helperMsg_inactive}
      />
    </div>
  )
})
