import type { ComponentProps } from 'react'
import { type FrameProps, InputFrame } from './input_frame'

interface Props extends FrameProps, Omit<ComponentProps<'input'>, 'id' | 'placeholder' | 'onChange'> {
  value: string
  onChanged: (value: string) => void
}

/** A line to type in. Its label stands in the empty line and moves above it when the line is used. */
export function TextInput({ label, error, helperText, suffix, onChanged, ...input }: Props) {
  return (
    <InputFrame label={label} error={error} helperText={helperText} suffix={suffix}>
      {(control) => (
        <input {...input} {...control} placeholder=" " onChange={(event) => onChanged(event.target.value)} />
      )}
    </InputFrame>
  )
}
