import { UserApiService } from '../../data/account/user_api_service'
import { getFirstCurrency, type TypedMoney } from '../custom_widgets/fields/money'
import { Field } from './field'

/** Holds an amount and its currency. */
export class MoneyField extends Field<TypedMoney> {
  /** An amount may have been typed before the currencies were there. */
  override async settle(): Promise<void> {
    const { value } = this
    if (!this.isChanged || !value?.amount.trim() || value.currencyId !== undefined) return
    const { CURRENCY } = await new UserApiService().getStandardPicklists()
    this.value = { ...value, currencyId: getFirstCurrency(CURRENCY)?.id }
  }
}
