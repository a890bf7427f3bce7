/** The back end that this document talks to. Set once, at start. */
import { AppConfig, LINKED_SERVERS } from './config'

const OWN_SERVER = AppConfig.URL + AppConfig.PORT

export const server = {
  address: '',
  /** Bodies travel scrambled. */
  isSecurity: false,
}

/** Takes the server that the opener names, if links may name it, or the build's own. Says whether it took the first. */
export function chooseServer(named = '') {
  const isTaken = !!named && mayBeLinked(named)
  server.address = isTaken ? named : OWN_SERVER
  return isTaken
}

function mayBeLinked(address: string) {
  const inFolder = (text: string) => absolute(text).replace(/\/?$/, '/')
  return (
    !LINKED_SERVERS.length ||
    [OWN_SERVER, ...LINKED_SERVERS].some((allowed) => inFolder(address).startsWith(inFolder(allowed)))
  )
}

/** The server's name, where it isn't the one that the build belongs to. */
export function foreignServer() {
  const address = absolute(server.address)
  return address === absolute(OWN_SERVER) ? '' : address.replace(/^\w+:\/\/([^/]*).*/, '$1')
}

export function absolute(address: string) {
  try {
    return new URL(address, location.href).href
  } catch {
    // A link named no real address: the page still starts, and its requests fail.
    return address
  }
}
