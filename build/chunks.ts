/**
 * What nearly every page shows comes with the application script: it is a few KB, and a phone then asks the server
 * for six files at its start, not for sixteen.
 */
const EVERYWHERE = [
  /\/src\/(screen|core|store|styles)\//,
  /\/src\/components\/(dromix\/(nav-bar|fixed|bottom)|app-image|list-end|list-card|search-box|select-list)\b/,
  /\/vant\/es\/(button|icon|badge|loading|overlay|popup|switch|composables|utils)\//,
]
/** Fetched when they are used. */
const LATER = /(dialog-kit|preview-kit|control-texts|pull-down|scrambler|pictures|qr-code|sharing|wechat)\b/

export function chunkOf(module: string) {
  if (!LATER.test(module) && EVERYWHERE.some((place) => place.test(module))) return 'base'
}
