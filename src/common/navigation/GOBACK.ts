/**
 * Lets a screen hand the header's back button and the device's back button to the
 * navigation stack for the time of its visit, lets what stands over a screen close first,
 * and lets a screen ask before the user walks away from unsaved work.
 */
import type { Services } from '../../core/services'

export interface GoBack {
  /** What the header's and the browser's back button do at this moment. */
  softBack(): void
  /** Back does `goBack` until the screen is left; without one it goes down the stack. */
  backButtonHandle(goBack?: () => void): void
  /**
   * Back closes this (a window, a detail over its list) until the function given is called or the
   * screen is left. A popup `outlivesScreen`: it stays over the next one.
   */
  closeFirst(close: () => void, options?: { outlivesScreen?: boolean }): () => void
  /**
   * Until the screen is left, `leave` waits for this, also while another screen picks a record for it.
   * A screen with a `goBack` of its own asks there itself.
   */
  askBeforeLeaving(mayLeave: Question): void
  /** For the ways out beside Back: the menu, the logout, a reload, a typed address. */
  leave(go: () => unknown): Promise<void>
  /** Until this has ended, Back and `leave` do nothing: who walks away from a booking can't tell whether it is stored. */
  stayFor<Result>(work: Promise<Result>): Promise<Result>
}

/** Back may keep what every other way out drops. */
type Question = (isByBack: boolean) => Promise<boolean>

async function goUnlessKept(questions: readonly Question[], isByBack: boolean, go: () => unknown): Promise<void> {
  for (const mayLeave of questions) if (!(await mayLeave(isByBack))) return
  await go()
}

export function GOBACK(services: Services): GoBack {
  const { navHandler, phoneDevice, screenRouter } = services
  const pop = () => void goUnlessKept(questions, true, () => navHandler.pop())
  let questions: Question[] = []
  /**
   * The questions of the screens that wait for a pick. Back returns to these screens. Every other way out leaves them
   * too, so their questions are asked then.
   */
  let callersQuestions: Question[] = []
  let screenBack: (() => void) | undefined
  let closers: { close: () => void; outlivesScreen?: boolean }[] = []
  let stopListening: (() => void) | undefined
  let worksUnderWay = 0

  const softBack = () => (closers.at(-1)?.close ?? screenBack ?? pop)()

  const hasEnded = () => Promise.resolve(worksUnderWay === 0)
  const leave = (go: () => unknown) => goUnlessKept([hasEnded, ...questions, ...callersQuestions], false, go)

  /**
   * While the client does not listen to the device's back button, the device handles it by itself, as in any
   * application.
   */
  function followDevice(): void {
    stopListening?.()
    stopListening = screenBack || closers.length > 0 ? phoneDevice.onBackButton(softBack) : undefined
  }

  function beginScreen(goBack?: () => void): void {
    screenBack = goBack
    closers = closers.filter(({ outlivesScreen }) => outlivesScreen)
    followDevice()
  }

  // Runs before the next screen is set up, which may therefore install its own handling.
  screenRouter.onChange(({ isPick }) => {
    callersQuestions = isPick ? [...callersQuestions, ...questions] : []
    questions = []
    beginScreen()
  })

  function closeFirst(close: () => void, options?: { outlivesScreen?: boolean }): () => void {
    const closer = { close, ...options }
    closers.push(closer)
    followDevice()
    return () => {
      closers = closers.filter(other => other !== closer)
      followDevice()
    }
  }

  return {
    softBack,
    leave,
    closeFirst,
    askBeforeLeaving: mayLeave => void questions.push(mayLeave),
    backButtonHandle: (goBack = pop) => beginScreen(goBack),
    async stayFor(work) {
      // What opens meanwhile, such as an error, is closed by Back as ever.
      const release = closeFirst(() => undefined, { outlivesScreen: true })
      worksUnderWay++
      try {
        return await work
      } finally {
        worksUnderWay--
        release()
      }
    }
  }
}
