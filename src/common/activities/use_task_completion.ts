import { useSyncExternalStore } from 'react'
import { Bloc } from '../../core/bloc/bloc'
import { useBloc } from '../../core/bloc/provide'
import { ToastUtils } from '../../core/utils/toasts'
import { TasksRepository } from '../../data/activities/tasks_repository'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { showFailure } from '../common_error_handler'

/** The ids of the tasks that are being completed. A task can be on show in several places, and is still sent once. */
class TaskCompletionBloc extends Bloc<readonly number[]> {
  readonly #repository = new TasksRepository()

  /** Gives whether the task is completed by this call. */
  async markTaskAsCompleted(id: number, changes: RecordChangesBloc): Promise<boolean> {
    if (this.state.includes(id)) return false
    this.emit([...this.state, id])
    try {
      await this.#repository.markTaskAsCompleted(id)
      changes.announce({ kind: 'task', id, event: 'completed' })
      return true
    } finally {
      this.emit(this.state.filter((other) => other !== id))
    }
  }
}

const completions = new TaskCompletionBloc([])

/** Completes a task, and tells whether that is under way, from here or from anywhere else. */
export function useTaskCompletion(id: number, successMessage?: string) {
  const changes = useBloc(RecordChangesBloc)
  const isCompleting = useSyncExternalStore(completions.listen, () => completions.state.includes(id))

  async function complete(): Promise<boolean> {
    try {
      const isCompleted = await completions.markTaskAsCompleted(id, changes)
      if (isCompleted && successMessage)
        ToastUtils.showCustomToast({ message: successMessage, toastStatus: 'VALID' })
      return isCompleted
    } catch (error) {
      showFailure(error)
      return false
    }
  }

  return { isCompleting, complete }
}
