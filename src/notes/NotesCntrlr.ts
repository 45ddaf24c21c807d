/** A list of things to do, kept on this device. */
import { markRaw, onScopeDispose } from 'vue'
import type { Services } from '../core/services'
import type { CommonValidationKit } from '../common/screenKit'
import type { ModalView } from '../common/overlays/modalViews'
import type { Note, NoteCollection } from './notesDataSvc'

export interface NotesScreen extends CommonValidationKit {
  /**
   * Kept raw, so that Vue does not wrap the collection and its database in proxies.
   */
  tasks: NoteCollection
  /** The task in the window; without `task` a new one. */
  taskForm: { title: string; task?: Note }
  newTask(): void
  editTask(task: Note): void
  saveTask(): void
  closeTask(): void
  toggleCompletion(task: Note): void
  deleteTask(task: Note): void
  /** The notes go to the other devices and come from them as they change. */
  online: boolean
  toggleOnline(): void
}

/**
 * Must run inside an active effect scope, otherwise the collection would never be closed.
 */
export function NotesCntrlr(screen: NotesScreen, services: Services): void {
  const { commonControllerValidationSvc, GOBACK, modalViews, notesDataSvc } = services
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  GOBACK.backButtonHandle()
  const tasks = notesDataSvc('tendrik_notes_db', 'all_notes_data')
  // Ends the change feed and any replication, but leaves the database open for writes that are
  // still under way.
  onScopeDispose(tasks.$close)
  let modal: ModalView | undefined

  // Commands do not wait for their writes: the list changes when the feed reports them, and a
  // failure goes to the screen's error handling.
  const write = (writing: Promise<unknown>) => void writing.catch(error => screen.handleError(error))

  function openForm(task?: Note): void {
    // The title is copied, so typing leaves the listed note alone until it is saved.
    screen.taskForm = { title: task?.title ?? '', task }
    modal = modalViews.create('Notes/task', screen)
    modal.show()
  }

  const members: Partial<NotesScreen> = {
    tasks: markRaw(tasks),
    online: false,
    // Passes no argument on, so that a click event cannot be taken for a task to edit.
    newTask: () => openForm(),
    editTask: openForm,
    closeTask: () => modal?.remove(),
    saveTask() {
      const { title, task } = screen.taskForm
      screen.closeTask()
      // Without a task a note is added; with one, an unchanged title writes nothing.
      if (!task) write(tasks.$add({ title, completed: false }))
      else if (title !== task.title) write(tasks.$update({ ...task, title }))
    },
    toggleCompletion: task => write(tasks.$update({ ...task, completed: !task.completed })),
    deleteTask(task) {
      // The window may show the very note that goes; if none was ever opened, this does nothing.
      screen.closeTask()
      write(tasks.$remove(task))
    },
    toggleOnline() {
      screen.online = !screen.online
      if (screen.online) tasks.$syncOn()
      else tasks.$syncOff()
    }
  }
  Object.assign(screen, members)
}
