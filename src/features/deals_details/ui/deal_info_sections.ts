import type { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import {
  getDealCustomFieldsInfoSection,
  getInfoValue,
  type InfoField,
  type RecordSection,
} from '../../../common/info/record_info'
import { formatDate, type Moment } from '../../../core/utils/dates'
import type { Entity } from '../../../data/records/records_repository'
import { S } from '../../../texts/l10n'
import type { DealInfoBloc } from '../blocs/deal_info_bloc'

type Info = NonNullable<DealInfoBloc['data']>

/** Four sections that every account has, and one with the fields that it has added. */
export function getDealInfoSections(deal: Entity, info: Info, columns: EntityColumnsBloc): RecordSection[] {
  const { layout, company, product } = info
  const header = (column: string) => columns.getColumnHeader(column)
  const picked = (column: string) =>
    field(header(column), column, getInfoValue(deal, { type: 'LOOK_UP', internalName: column }))
  const price = product?.price && { currencyId: product.price.currency?.id, value: product.price.value }
  const others = getDealCustomFieldsInfoSection(layout, deal)
  return [
    {
      heading: S.dealInfo_heading_general,
      infoFields: [
        picked('ownedBy'),
        field(header('estimatedValue'), 'estimatedValue', deal.estimatedValue, 'MONEY'),
        field(header('actualValue'), 'actualValue', deal.actualValue, 'MONEY'),
        field(
          header('estimatedClosureOn'),
          'estimatedClosureOn',
          formatDate(deal.estimatedClosureOn as Moment),
        ),
        field(
          header('actualClosureDate'),
          'actualClosureDate',
          formatDate(deal.actualClosureDate as Moment, "dd/MM/yyyy 'at' h:mm a"),
        ),
      ],
    },
    {
      heading: S.dealInfo_heading_company,
      infoFields: [
        field(header('company'), 'company', company?.name),
        field(S.dealInfo_label_industry, 'industry', company?.industry),
        field(S.dealInfo_label_website, 'companyWebsite', company?.website),
      ],
    },
    {
      heading: S.dealInfo_heading_product,
      infoFields: [
        field(header('product'), 'product', product && [product], 'LOOK_UP'),
        { ...field(S.dealInfo_label_price, 'price', price, 'MONEY'), isGrouped: false },
        field(S.product_details_description_btn_label, 'description', product?.description),
      ],
    },
    {
      heading: header('source'),
      infoFields: [picked('campaign'), picked('source')],
    },
    ...(others ? [others] : []),
  ]
}

const field = (
  displayName: string,
  internalName: string,
  value: unknown,
  fieldType: InfoField['fieldType'] = 'TEXT_FIELD',
): InfoField => ({ displayName, internalName, value, fieldType })
