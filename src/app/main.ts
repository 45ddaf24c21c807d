/*
 * Starts the client in the page: it creates the services, routes errors to them, starts them and
 * mounts the root component with router and templates.
 */
import 'quasar/src/css/index.sass'
import '@quasar/extras/material-icons/material-icons.css'
import './styles/app.sass'
import { createApp } from 'vue'
import { buildNamed, type BuildName } from '../core/builds'
import { SERVICES, TEMPLATES } from '../core/useScreen'
import App from './App.vue'
import { look } from './look'
import { createServices } from './services'
import { startServices } from './start'
import { templates } from './templates'

const services = createServices({ APPCONFIG: buildNamed(document.documentElement.dataset.build as BuildName) })
const application = createApp(App)

application.config.errorHandler = (error, _view, cause) => {
  // As an error of the page it reaches the listener below, and also the browser's tools and the tests.
  reportError(error)
  // The cause is logged apart, as reportError passes on only the error itself.
  services.loggerSvc.error(cause)
}
// Some error events carry no error object; then their message is handled instead.
window.addEventListener('error', ({ error, message }) => services.exceptionHandler(error ?? message))
window.addEventListener('unhandledrejection', event => services.exceptionHandler(event.reason, 'unhandled rejection'))

// The listeners above come first, so that a fault during the start is handled too.
startServices(services)
void services.phoneDevice.prepareScreen()
application
  .provide(SERVICES, services)
  .provide(TEMPLATES, templates)
  .use(look)
  .use(services.screenRouter.vueRouter)
  .mount('#app')
