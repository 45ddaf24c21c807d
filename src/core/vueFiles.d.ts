/** For tools that read TypeScript without knowing Vue's files; the type check sees their real types. */
declare module '*.vue' {
  import type { Component } from 'vue'
  const component: Component
  export default component
}
