/** The sound that calls somebody to the device: a short tone, again and again. */
import type { Services } from '../core/services'

export interface Chime {
  play(): void
  stop(): void
}

const PITCH_HZ = 880
const TONE_S = 0.4
const REPEAT_MS = 1500

export function chime({ appLifetime }: Services): Chime {
  let audio: AudioContext | undefined
  let timer: ReturnType<typeof setInterval> | undefined

  function sound(): void {
    audio ??= new AudioContext()
    // A page that nobody has touched must be silent; its tones would all come at the first tap.
    if (audio.state !== 'running') return void audio.resume()
    const tone = new OscillatorNode(audio, { frequency: PITCH_HZ })
    const volume = new GainNode(audio)
    volume.gain.setValueAtTime(0.3, audio.currentTime).exponentialRampToValueAtTime(0.001, audio.currentTime + TONE_S)
    tone.connect(volume).connect(audio.destination)
    tone.start()
    tone.stop(audio.currentTime + TONE_S)
  }

  function stop(): void {
    clearInterval(timer)
    timer = undefined
  }
  appLifetime.onStop(stop)

  return {
    play() {
      if (timer || typeof AudioContext === 'undefined') return
      timer = setInterval(sound, REPEAT_MS)
      sound()
    },
    stop
  }
}
