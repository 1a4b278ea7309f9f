import { memo, type ReactNode, useState } from 'react'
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
  const { item } = field
  const input = FIELD_INPUTS[item.type]
  if (!input) return
  return (
    <FieldPlace name={item.internalName} isOff={!isEnabled && !field.isReadOnly}>
      {(isLeft) => (
        <input.Input
          field={field}
          label={field.getFieldLabel()}
          value={value}
          onChanged={(changed) => {
            field.value = changed
          }}
          isEnabled={isEnabled}
          error={isChecked || (isLeft && !input.waitsForSave) ? getShownError(field) : undefined}
          helperText={item.active ? undefined : S.formField_helperMsg_inactive}
        />
      )}
    </FieldPlace>
  )
})

interface PlaceProps {
  name: string
  isOff?: boolean
  /** Draws the input, and is told whether the user has been there and left. */
  children: (isLeft: boolean) => ReactNode
}

/** The place in a form that the footer leads to by its name. */
export function FieldPlace({ name, isOff, children }: PlaceProps) {
  const [isLeft, setLeft] = useState(false)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: nothing is done here, it is only left
    <div
      data-field={name}
      tabIndex={-1}
      className={styles.field}
      data-off={isOff}
      onBlur={(event) => hasLeft(event) && setLeft(true)}
    >
      {children(isLeft)}
    </div>
  )
}
