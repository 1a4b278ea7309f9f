import { useRef } from 'react'
import { formatDate, formatToUtcString, type Moment, toDateTime } from '../../../core/utils/dates'
import { S } from '../../../texts/l10n'
import { CalendarIcon, ClockIcon } from '../../res/icons'
import { Icon } from '../icon'
import { type FrameProps, InputFrame } from '../input_frame'
import styles from './fields.module.css'

const KINDS = {
  date: { type: 'date', pattern: 'dd/MM/yyyy', hint: S.date_picker_hint, icon: CalendarIcon },
  time: { type: 'time', pattern: 'hh:mm a', hint: S.time_picker_hint, icon: ClockIcon },
  dateTime: {
    type: 'datetime-local',
    pattern: 'dd/MM/yyyy | hh:mm a',
    hint: S.dateTimeField_label_hint,
    icon: CalendarIcon,
  },
}

interface Props extends FrameProps {
  /** As the service writes it: "2021-06-01T18:30:00.000Z". */
  value?: string
  /** A day comes as its midnight, a time on the day that was there. Phones let the user clear the field, too. */
  onChanged: (value?: string) => void
  inputKind: keyof typeof KINDS
  /** How the value is shown. */
  format?: string
  /** Stands in the field as long as it is empty. */
  hint?: string
  firstDate?: string
  lastDate?: string
  isEnabled?: boolean
}

/** Shows a moment as the phone's clock does, and lets the user pick another one in the phone's own picker. */
export function DateTimeField({
  value,
  onChanged,
  inputKind,
  format = KINDS[inputKind].pattern,
  hint = KINDS[inputKind].hint,
  firstDate,
  lastDate,
  isEnabled = true,
  ...frame
}: Props) {
  const { type, icon } = KINDS[inputKind]
  const picker = useRef<HTMLInputElement>(null)

  function pick({ value: picked, validity }: HTMLInputElement) {
    // Some phones offer the days before the first and after the last one, too.
    if (!validity.valid) return
    const { date } = partsOf(toDateTime(value) ?? Temporal.Now.zonedDateTimeISO())
    const moment = toDateTime(inputKind === 'time' ? `${date}T${picked}` : picked)
    onChanged(moment && formatToUtcString(moment))
  }

  return (
    <InputFrame {...frame}>
      {({ className, ...control }) => (
        <div className={styles.field}>
          <input
            ref={picker}
            type={type}
            value={partsOf(value)[inputKind]}
            min={partsOf(firstDate)[inputKind]}
            max={partsOf(lastDate)[inputKind]}
            onChange={({ target }) => pick(target)}
            tabIndex={-1}
            aria-hidden
          />
          <button
            {...control}
            aria-labelledby={`${control['aria-labelledby']} ${control.id}`}
            type="button"
            className={`${className} ${styles.button}`}
            disabled={!isEnabled}
            onClick={() => picker.current?.showPicker()}
          >
            {formatDate(value, format) || <span className={styles.hint}>{hint}</span>}
            <Icon shape={icon} size={20} />
          </button>
        </div>
      )}
    </InputFrame>
  )
}

/** What the browser's inputs for days and times hold, each its part. */
function partsOf(moment?: Moment) {
  const dateTime = toDateTime(moment)?.toPlainDateTime().toString({ smallestUnit: 'minute' }) ?? ''
  const [date = '', time = ''] = dateTime.split('T')
  return { date, time, dateTime }
}
