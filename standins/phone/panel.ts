/** The control panel beside the phone. */
import { pageTable } from '../../src/screen/page-table'
import { staff } from './back-end'
import { element, find } from './element'
import { logList, note } from './log'
import { scanLabel } from './scan'
import { change, settings, type Settings } from './settings'
import { restartPages, signInAtStart } from './sign-in'
import { arrange, closeViews, copyInto, openView, views } from './web-views'

/**
 * The keys are the values of `Sensor` in the settings. `choice` takes them as plain strings, so
 * the compiler wouldn't notice a key that isn't one of them.
 */
const SENSOR = { found: 'found', slow: 'after 5 s', off: 'location is off', refused: 'refused', silent: 'no answer' }

/**
 * Each field takes its value from the settings once, while it is drawn. Whatever changes a setting
 * elsewhere must also set the field, as `askWho` does with the select named `who`.
 */
export function drawPanel() {
  const person = choice('who', 'Person', { '': 'Owner' }, restart)
  find('#panel').append(
    group('Page', addressField(), commands()),
    group('Messages', logList),
    group(
      'Start',
      person,
      choice('lang', 'Language', { '': 'not set', zh: '中文', en: 'English' }, restart),
      choice('kind', 'Interface', { android: 'Android object', ios: 'iOS handlers', functions: 'functions' }, restart),
      choice('inject', 'Injected', { early: 'before the page', late: '250 ms late', never: 'never' }, restart),
      choice('secure', 'Bodies', { '': 'plain', 1: 'scrambled' }, restart),
      text('server', 'Server', restart),
    ),
    group(
      'Surroundings',
      choice('position', 'Position', SENSOR),
      text('latitude', 'Latitude'),
      text('longitude', 'Longitude'),
      choice('wifi', 'Wi-Fi', SENSOR),
      text('networks', 'Networks'),
    ),
  )
  const people = person.querySelector('select')!
  void offerStaff(people)
  // Somebody may have been taken in meanwhile.
  people.onpointerenter = () => offerStaff(people)
}

/** Pages read the settings of this kind only when they start. */
async function restart() {
  // Signing in comes first, because a view puts the session's token into its frame's address when
  // it loads. Restarted earlier, the pages would carry the previous login.
  await signInAtStart()
  restartPages()
}

/**
 * Runs again whenever the pointer enters the select, so it replaces the groups instead of adding
 * to them, and keeps only the first option, the owner. `settings.who` is read after the answer has
 * come, so a choice made meanwhile stays selected.
 */
async function offerStaff(select: HTMLSelectElement) {
  const groups = (await staff()).map(([label, people]) => {
    const options = people.map(({ mobile, realname, pos }) => {
      const name = pos ? `${realname} · ${pos.name}` : realname
      return element('option', { value: mobile, selected: mobile === settings.who }, name)
    })
    return element('optgroup', { label }, ...options)
  })
  select.replaceChildren(select.options[0]!, ...groups)
}

function addressField() {
  const routes = pageTable.map(({ aliasPath, routePath }) => element('option', { value: aliasPath ?? routePath }))
  const field = text('route', 'Address')
  // An input's `list` property is read-only, so the attribute has to tie it to the datalist.
  field.querySelector('input')!.setAttribute('list', 'routes')
  field.append(element('datalist', { id: 'routes' }, ...routes))
  return field
}

function commands() {
  const button = (textContent: string, onclick: () => void) => element('button', { textContent, onclick })
  return element(
    'div',
    { className: 'commands' },
    button('Open', () => openView(settings.route)),
    button('Close', () => closeViews(views.at(-1))),
    button('Turn', turn),
    button('Scan a label', scanLabel),
    button('Push route', () => push('route', splitAddress(settings.route))),
    button('Push back', () => push('back')),
  )
}

/** Turns the phone by hand: a page that has laid it on its side never sets it up again. */
function turn() {
  const view = views.at(-1)
  if (!view) return
  view.isLandscape = !view.isLandscape
  arrange()
}

/** Sends a command into the page on top, as the phone app does by itself. */
function push(method: 'route' | 'back', argument?: object) {
  const view = views.at(-1)
  if (!view) return
  note(view.id, `→ ${method}`, argument)
  view.page.receiveAppMessages(method, copyInto(view.page, argument))
}

function splitAddress(address: string) {
  // For example, `/pages/model/list?id=4` gives the url `/pages/model/list` and the params `{ id:
  // '4' }`. Without a query, `params` is undefined, and the JSON copy in `copyInto` leaves it out.
  const [url, query] = address.split('?')
  return { url, params: query && Object.fromEntries(new URLSearchParams(query)) }
}

function group(title: string, ...fields: Node[]) {
  return element('section', {}, element('h2', {}, title), ...fields)
}

function choice(name: keyof Settings, label: string, choices: Record<string, string>, then?: () => void) {
  // `Object.entries` puts integer-like keys first, so "Bodies" lists 1 before the empty key.
  // `selected` goes by the setting, whatever the order.
  const options = Object.entries(choices).map(([value, text]) =>
    element('option', { value, selected: value === settings[name] }, text),
  )
  return labelled(label, element('select', { name }, ...options), then)
}

function text(name: keyof Settings, label: string, then?: () => void) {
  return labelled(label, element('input', { name, value: settings[name] }), then)
}

function labelled(label: string, field: HTMLSelectElement | HTMLInputElement, then?: () => void) {
  // The field's name is the key of its setting. `change` must run before `then`, because `restart`
  // signs in and loads the pages from the settings.
  field.onchange = () => {
    change(field.name as keyof Settings, field.value)
    then?.()
  }
  return element('label', {}, element('span', {}, label), field)
}
