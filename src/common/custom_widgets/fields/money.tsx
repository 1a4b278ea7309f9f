import { useEffect } from 'react'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import type { IdStore } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import { StandardPicklistsBloc } from '../../blocs/standard_picklists_bloc'
import type { FrameProps } from '../input_frame'
import { LoadAgain } from '../load_again'
import { TextInput } from '../text_input'
import styles from './money.module.css'
import { SearchableDropDown } from './searchable_drop_down'

/** An amount as it is typed. */
export interface TypedMoney {
  currencyId?: number
  amount: string
}

interface Props extends Omit<FrameProps, 'suffix'> {
  currencyLabel?: string
  value?: TypedMoney
  onChanged: (value: TypedMoney) => void
  isEnabled?: boolean
}

/** An amount of money in one of the account's currencies. Without a currency, it is in the first one. */
export function Money({
  currencyLabel = S.money_dropdowbLabel_currency,
  value = { amount: '' },
  onChanged,
  isEnabled = true,
  ...frame
}: Props) {
  const picklists = useBloc(StandardPicklistsBloc)
  const outcome = useBlocState(picklists)
  useEffect(() => {
    picklists.getStandardPicklists()
  }, [picklists])
  const currencies = outcome.kind === 'Success' ? outcome.data.CURRENCY : undefined
  const { amount, currencyId = currencies && getFirstCurrency(currencies)?.id } = value
  const options = currencies?.map(({ id, name }) => ({ value: id, text: name })) ?? []
  const chosen = options.find((option) => option.value === currencyId)
  return (
    <fieldset aria-label={frame.label} className={styles.money}>
      {outcome.kind === 'Error' ? (
        <LoadAgain error={outcome.error} onPressed={() => picklists.getStandardPicklists()} />
      ) : (
        <SearchableDropDown
          label={currencyLabel}
          hint={currencies ? undefined : S.lookupFormField_label_loadingSuggestions}
          options={options}
          // Old amounts may be in a currency that the account has given up.
          chosen={
            chosen ?? (currencies && currencyId ? { value: currencyId, text: `#${currencyId}` } : undefined)
          }
          onChanged={(picked) => onChanged({ currencyId: picked, amount })}
          isEnabled={isEnabled && currencies !== undefined}
        />
      )}
      <TextInput
        {...frame}
        value={amount}
        onChanged={(typed) => onChanged({ currencyId, amount: typed })}
        disabled={!isEnabled}
        inputMode="decimal"
        enterKeyHint="next"
      />
    </fieldset>
  )
}

/** The one for amounts that have none yet. */
export const getFirstCurrency = (currencies: readonly IdStore[]) =>
  currencies.find(({ name }) => name === 'INR') ?? currencies[0]
