/**
 * The phone: signs in, opens the first page, and stands ready for every page that starts in one of its frames.
 * Its address may hold any of the settings: `/phone/?kind=ios&inject=late&lang=en&route=/pages/model/list`.
 */
import { answers } from './answers'
import { install } from './bridge'
import { disguise } from './disguise'
import { find } from './element'
import { log, note } from './log'
import { drawMenu } from './menu'
import { drawPanel } from './panel'
import { settings } from './settings'
import { signInAtStart } from './sign-in'
import { closeViews, openView, views, type PageWindow } from './web-views'

const LATE = 250

/** A page calls this before its own scripts. */
function attach(page: PageWindow) {
  const view = views.find((view) => view.page === page)
  if (!view) return
  disguise(page, view, settings.kind)

  const installNow = () =>
    install(settings.kind, page, Object.keys(answers), (method, params) => {
      note(view.id, method, params)
      return answers[method]!(params, view)
    })
  if (settings.inject === 'early') installNow()
  if (settings.inject === 'late') setTimeout(installNow, LATE)
}

/** What pages reach for, and browser tests. */
Object.assign(window, { phone: { attach, views, log, settings } })

drawPanel()
drawMenu()
find('#title-bar button').onclick = () => closeViews(views.at(-1))

await signInAtStart()
openView(settings.route)
