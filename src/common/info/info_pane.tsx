import type { ReactNode } from 'react'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { S } from '../../texts/l10n'
import { StandardPicklistsBloc } from '../blocs/standard_picklists_bloc'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { LoadAgain } from '../custom_widgets/load_again'
import { RecordDetailsBloc } from '../details/record_details_bloc'
import { BackIcon } from '../res/icons'
import { EntityInfoBloc } from './entity_info_bloc'
import styles from './info_pane.module.css'
import { getInfoSections } from './info_sections'
import { EntityInfoLoader, InfoSections } from './info_sections_view'

interface Props {
  title: string
  onBack: () => void
}

/** All fields of the record whose page this is part of, to be read only. */
export function InfoPane(props: Props) {
  return (
    <InfoFrame {...props}>
      <Provide
        blocs={(find) => [new EntityInfoBloc(find(RecordDetailsBloc).kind, find(StandardPicklistsBloc))]}
      >
        <Content />
      </Provide>
    </InfoFrame>
  )
}

/** The title of an info page, and the way back to the cards. */
export function InfoFrame({ title, onBack, children }: Props & { children: ReactNode }) {
  return (
    <section aria-label={title}>
      <header className={styles.title}>
        <InkWellIconButton icon={BackIcon} label={S.app_button_back} onTap={onBack} />
        <h2>{title}</h2>
      </header>
      {children}
    </section>
  )
}

function Content() {
  const record = useBloc(RecordDetailsBloc)
  useBlocState(record)
  const info = useBloc(EntityInfoBloc)
  const outcome = useBlocState(info)
  if (outcome.kind === 'Error') return <LoadAgain error={outcome.error} onPressed={() => info.getInfo()} />
  if (outcome.kind !== 'Success' || !record.data) return <EntityInfoLoader />
  return <InfoSections sections={getInfoSections(outcome.data, record.data.entity)} />
}
