import type { ReactNode } from 'react'
import { useBloc } from '../../core/bloc/provide'
import { EntityDetailsNavigationBloc } from './entity_details_navigation_bloc'
import { RecordDetailsBloc } from './record_details_bloc'
import styles from './tabs_pane.module.css'
import { TitledPane } from './titled_pane'

/** A pane of a record's page with tabs, whose lists scroll by themselves. */
export function TabsPane({ title, children }: { title: string; children: ReactNode }) {
  const { kind } = useBloc(RecordDetailsBloc)
  const navigation = useBloc(EntityDetailsNavigationBloc)
  return (
    <TitledPane title={title} onBack={() => navigation.selectHome()}>
      <div className={styles.pane} data-kind={kind}>
        {children}
      </div>
    </TitledPane>
  )
}
