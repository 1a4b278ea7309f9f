import { S } from '../../texts/l10n'
import type { NoteSubject } from '../custom_widgets/create_note/create_note_dialog'
import { openNoteEditor } from '../custom_widgets/create_note/open_note_editor'
import { Icon } from '../custom_widgets/icon'
import foot from '../details/details_foot.module.css'
import { AddIcon } from '../res/icons'
import styles from './add_note_bar.module.css'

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
