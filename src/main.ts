// Starts the page. Importing it in Node does nothing.
import './ui/base.css'

if (typeof document !== 'undefined') {
  const app = document.querySelector('#app')
  if (app) app.textContent = '师傅，车已经备好。'
}
