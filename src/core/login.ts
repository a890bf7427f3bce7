/**
 * The stored login: its token and its session key. A link may name any server, so the login is kept with the
 * server that gave it, and no other server ever gets it.
 */
import { getStored, removeStored, setStored } from '@/screen/storage'
import { AppConfig } from './config'
import { server } from './server'

const SERVER_KEY = 'TokenServer'

export function storedToken(): string {
  return (isForThisServer() && getStored(AppConfig.TOKEN_KEY)) || ''
}

export function storedKey(): string {
  return (isForThisServer() && getStored(AppConfig.KEY)) || ''
}

/** The key for bodies: the session's own, or the built-in one. */
export function scrambleKey(): string {
  return storedKey() || AppConfig.SECRUIT_KEY
}

export function keepToken(token: string) {
  if (!isForThisServer()) removeStored(AppConfig.KEY)
  setStored(AppConfig.TOKEN_KEY, token)
  setStored(SERVER_KEY, absolute(server.address))
}

export function keepKey(key: string) {
  if (isForThisServer()) setStored(AppConfig.KEY, key)
}

export function dropLogin() {
  removeStored(AppConfig.TOKEN_KEY)
  removeStored(AppConfig.KEY)
}

function isForThisServer() {
  const owner = getStored(SERVER_KEY) || absolute(AppConfig.URL + AppConfig.PORT)
  return owner === absolute(server.address)
}

function absolute(address: string) {
  try {
    return new URL(address, location.href).href
  } catch {
    // A link named no real address: the page still starts, and its requests fail.
    return address
  }
}
