import { type ComponentProps, useState } from 'react'
import { type FrameProps, InputFrame } from './input_frame'

interface Props extends FrameProps, Omit<ComponentProps<'input'>, 'id' | 'placeholder' | 'onChange'> {
  /** Left out where the input alone keeps what is typed: then nothing is drawn anew for a key. */
  value?: string
  onChanged: (value: string) => void
}

/** A line to type in. Its label stands in the empty line and moves above it when the line is used. */
export function TextInput({ label, error, helperText, suffix, onChanged, ...input }: Props) {
  const [isEmpty, setEmpty] = useState(true)
  return (
    <InputFrame
      label={label}
      error={error}
      helperText={helperText}
      suffix={suffix}
      isEmpty={input.value === undefined ? isEmpty : input.value === ''}
    >
      {(control) => (
        <input
          {...input}
          {...control}
          onChange={({ target }) => {
            setEmpty(target.value === '')
            onChanged(target.value)
          }}
        />
      )}
    </InputFrame>
  )
}
