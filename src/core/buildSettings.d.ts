/** What `.env` gives the client when it is compiled. */
interface ImportMetaEnv {
  readonly VITE_CLOUD_DEMO_HOST?: string
  readonly VITE_DEMO_USER?: string
  readonly VITE_DEMO_PASSWORD?: string
  readonly VITE_NOTES_URL?: string
  readonly VITE_NOTES_USER?: string
  readonly VITE_NOTES_PASSWORD?: string
}
