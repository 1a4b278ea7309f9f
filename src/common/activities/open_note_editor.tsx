import { navigator } from '../../core/navigation/navigator'
import type { NoteSubject } from './create_note_dialog'

const loadDialog = () => import('./create_note_dialog')

/** Lets the user write a note on a record. Gives whether it was saved. */
export async function openNoteEditor(subject: NoteSubject): Promise<boolean> {
  const code = await navigator.load(loadDialog)
  if (!code) return false
  return (await navigator.push<true>(<code.CreateNoteDialog subject={subject} />, 'overlay')) ?? false
}
