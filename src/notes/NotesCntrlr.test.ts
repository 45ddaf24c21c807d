/*
 * Drives the notes controller through the members that it puts on a bare reactive object, without
 * a template. A command only starts a write, and the list follows once the database reports the
 * change, so results are polled for rather than read at once. Tests that open a screen make their
 * own services, which keeps their notes apart. For sharing, an in-memory database takes the place
 * of the remote one.
 */
import { effectScope, reactive } from 'vue'
import { expect, it, onTestFinished, vi } from 'vitest'
import { memoryDatabases } from '../../test/harness/memoryDatabases'
import { createTestServices } from '../../test/harness/testServices'
import type { Services } from '../core/services'
import { NotesCntrlr, type NotesScreen } from './NotesCntrlr'

/**
 * The effect scope stands in for the mounted screen: the controller registers its clean-up with
 * the active scope, so stopping it closes the collection when the test ends.
 */
function openNotes(services: Services): NotesScreen {
  const screen = reactive({} as NotesScreen)
  const visit = effectScope()
  visit.run(() => NotesCntrlr(screen, services))
  onTestFinished(() => visit.stop())
  return screen
}

const titles = (screen: NotesScreen) =>
  screen.tasks.list.map(({ title, completed }) => (completed ? `${title} (done)` : title))

function save(screen: NotesScreen, title: string): void {
  screen.taskForm.title = title
  screen.saveTask()
}

it('notes are added, ticked off, renamed and deleted, and are still there at the next visit', async () => {
  const services = createTestServices()
  const screen = openNotes(services)
  for (const title of ['Order rice', 'Call Ravi', 'Clean']) {
    screen.newTask()
    save(screen, title)
    // Waiting for each title fixes the order of arrival, on which the positions used below depend.
    await expect.poll(() => titles(screen)).toContain(title)
  }
  // Nothing is awaited between these commands, so the list cannot change and its positions stay
  // valid throughout.
  screen.toggleCompletion(screen.tasks.list[0])
  screen.editTask(screen.tasks.list[1])
  save(screen, 'Call Ravi today')
  screen.deleteTask(screen.tasks.list[2])
  await expect.poll(() => titles(screen)).toEqual(['Order rice (done)', 'Call Ravi today'])
  // A document of another type in the same database must not turn up in the list.
  await screen.tasks.$db.put({ _id: 'other', type: 'settings' } as never)

  const later = openNotes(services)
  // Sorted, because a new visit lists the notes by their last change and not by their arrival.
  await expect.poll(() => titles(later).sort()).toEqual(['Call Ravi today', 'Order rice (done)'])
})

it('notes are taken from the shared database at the opening, and go there only on demand', async () => {
  const [device, server] = [memoryDatabases(), memoryDatabases()]
  const shared = server.open('shared', { isWrittenHere: true })
  await shared.put({ _id: 'one', type: 'all_notes_data', title: 'From afar', completed: false } as never)
  const services = createTestServices({ localDatabases: { ...device, openRemote: () => shared } })
  // This has to be set before the screen opens, as the collection looks for its shared database
  // only then.
  services.APPCONFIG.notesCouch = { url: 'http://notes.example', userName: 'anna', password: 'secret' }

  const screen = openNotes(services)
  await expect.poll(() => titles(screen)).toEqual(['From afar'])
  screen.toggleCompletion(screen.tasks.list[0])
  await expect.poll(() => titles(screen)).toEqual(['From afar (done)'])
  // The opening pulls once and pushes nothing, so the tick is stored on the device alone.
  expect(await shared.get('one')).toMatchObject({ completed: false })

  // Going online also carries over changes that were made before it.
  screen.toggleOnline()
  await expect.poll(() => shared.get('one')).toMatchObject({ completed: true })
})

it.each([
  ['', undefined],
  ['secret', { url: 'http://localhost:5984', userName: 'couchadmin', password: 'secret' }]
])('a client compiled with the notes’ password "%s" shares them through %j', async (password, notesCouch) => {
  vi.stubEnv('VITE_NOTES_PASSWORD', password)
  // The import below then loads the module afresh, so that a password read while loading is the
  // one stubbed for this row.
  vi.resetModules()
  const { buildNamed } = await import('../core/builds')
  expect(buildNamed('restaurant').notesCouch).toEqual(notesCouch)
  vi.unstubAllEnvs()
})

it('a note takes a second change before the list shows the first', async () => {
  const { tasks } = openNotes(createTestServices())
  const added = { title: 'Order rice', completed: false }
  await tasks.$add(added)
  await expect.poll(() => tasks.list).toMatchObject([added])
  const [note] = tasks.list
  expect(added).toHaveProperty('_id', note._id)
  const done = { ...note, completed: true }
  // All three start from the same old revision. They succeed because the collection runs them in
  // turn and reads the current revision before each; side by side, the later ones would end in a
  // conflict.
  await Promise.all([tasks.$update(done), tasks.$update(done), tasks.$remove(note)])
  await expect.poll(() => tasks.list).toEqual([])
})
