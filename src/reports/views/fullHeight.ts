/** For a page whose list scrolls, while the page stays: `<q-page :style-fn="fullHeight">`. */
export const fullHeight = (offset: number) => ({ height: `calc(100dvh - ${offset}px)`, minHeight: '420px' })
