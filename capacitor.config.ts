/** The phone app: the compiled pages in Capacitor's frame. EDITION names the build that it opens. */
const edition = process.env.EDITION ?? 'retail'

export default {
  appId: `example.quorvane.wendamo.${edition}`,
  appName: 'Wendamo',
  webDir: 'dist',
  server: {
    appStartPath: `/${edition}.html`,
    // Store servers speak plain HTTP, which a page with a secure address may not ask.
    androidScheme: 'http',
    cleartext: true
  }
}
