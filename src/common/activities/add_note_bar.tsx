import { S } from '../../texts/l10n'
import foot from '../custom_widgets/foot.module.css'
import { Icon } from '../custom_widgets/icon'
import { AddIcon } from '../res/icons'
import styles from './add_note_bar.module.css'
import type { NoteSubject } from './create_note_dialog'
import { openNoteEditor } from './open_note_editor'

/** The bar below the notes on a task or a meeting. */
export function AddNoteBar({ subject }: { subject: NoteSubject }) {
  return (
    <div className={foot.bar}>
      <button type="button" onClick={() => openNoteEditor(subject)}>
        <span className={styles.addNote}>
          <Icon shape={AddIcon} size={12} />
          {S.taskDetail_label_addNewNote}
        </span>
      </button>
    </div>
  )
}
