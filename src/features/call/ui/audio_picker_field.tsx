import { type ChangeEvent, useRef } from 'react'
import { ClearButton } from '../../../common/custom_widgets/clear_button'
import styles from '../../../common/custom_widgets/fields/fields.module.css'
import { Icon } from '../../../common/custom_widgets/icon'
import { type FrameProps, InputFrame } from '../../../common/custom_widgets/input_frame'
import { AttachIcon } from '../../../common/res/icons'
import { ToastUtils } from '../../../core/utils/toasts'
import { S } from '../../../texts/l10n'

interface Props extends Omit<FrameProps, 'suffix'> {
  /** Of the file that is chosen, or that was attached before. */
  fileName?: string
  /** Called without a file when the choice is cleared. */
  onChanged: (file?: File) => void
  isEnabled?: boolean
}

const MAX_MEGABYTES = 25

/** Attaches a sound file of the phone. */
export function AudioPickerField({ fileName, onChanged, isEnabled = true, ...frame }: Props) {
  const input = useRef<HTMLInputElement>(null)
  const hasClearButton = Boolean(fileName) && isEnabled

  function pick({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0]
    // So that the same file can be picked again.
    target.value = ''
    if (!file) return
    if (file.size > MAX_MEGABYTES * 1_000_000)
      ToastUtils.showCustomToast({
        message: S.logCallFormScreen_label_recordingFileExceedingMaxSize(MAX_MEGABYTES),
        toastStatus: 'INVALID',
      })
    else onChanged(file)
  }

  function clear() {
    onChanged()
    // The button goes away, and would take the focus along.
    input.current?.focus()
  }

  return (
    <InputFrame {...frame} isEmpty={!fileName} suffix={hasClearButton && <ClearButton onTap={clear} />}>
      {({ className, ...control }) => (
        <div className={styles.field}>
          {/* Phones report some recordings as video, or without a type: those that the list leaves out can be picked, too. */}
          <input
            {...control}
            ref={input}
            type="file"
            accept="audio/*,.amr,.3gp"
            disabled={!isEnabled}
            className={`${className} ${styles.picker}`}
            onChange={pick}
          />
          <div aria-hidden className={`${className} ${styles.button}`}>
            <span className={styles.fileName}>{fileName}</span>
            {!hasClearButton && <Icon shape={AttachIcon} size={20} />}
          </div>
        </div>
      )}
    </InputFrame>
  )
}
