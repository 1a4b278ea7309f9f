import type { ReactNode } from 'react'
import { SharedColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { InkWellIconButton } from '../../../common/custom_widgets/ink_well_icon_button'
import { withHeader } from '../../../common/custom_widgets/with_header'
import { CloseIcon } from '../../../common/res/icons'
import { useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import type { Entity } from '../../../data/records/records_repository'
import { repositoryOf } from '../../../data/records/repositories'
import { S } from '../../../texts/l10n'
import styles from './conversion_frame.module.css'

/** The lead to convert, as its page holds it. Every screen of the conversion gets the same one. */
export interface ConvertedLead {
  id: number
  name: string
  stage: string
  owner: string
  /** As the service gave it. */
  entity: Entity
}

interface Props {
  title: string
  lead: ConvertedLead
  /** Called by the close button. */
  onClosed: () => void
  children: ReactNode
  foot: ReactNode
}

/** The look of all screens of a conversion: which lead it is about stands at the top. */
export function ConversionFrame({ title, lead, onClosed, children, foot }: Props) {
  return (
    <main className={styles.frame}>
      <header className={styles.header}>
        <h1>{title}</h1>
        <InkWellIconButton icon={CloseIcon} label={S.app_button_close} onTap={onClosed} />
        <Lead {...lead} />
      </header>
      <div className={styles.content}>{children}</div>
      <footer className={styles.foot}>{foot}</footer>
    </main>
  )
}

function Lead({ id, name, stage, owner }: ConvertedLead) {
  const labels = useWatched(EntityLabelsBloc)
  const columns = useBloc(SharedColumnsBloc).getColumnsOf('lead', repositoryOf('lead'))
  useBlocState(columns)
  return (
    <div className={styles.lead}>
      {name && <p>{withHeader(labels.getLabel('lead'), `${name} #(${id})`)}</p>}
      {stage && <p>{withHeader(columns.getColumnHeader('pipelineStage'), stage)}</p>}
      {owner && <p>{withHeader(columns.getColumnHeader('ownerId'), owner)}</p>}
    </div>
  )
}
