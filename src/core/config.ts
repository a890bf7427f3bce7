/** The front end's constants and the settings of its build. */
import type { PageAddress } from '@/screen/page-table'

// Every setting is written out as `import.meta.env.…`: a build puts its value in the place of exactly these words, also in
// the script of the document's head.
export const AppConfig = {
  /** First part of the server address. */
  URL: import.meta.env.VITE_SERVER_URL || '/fast/',
  /** Path segment behind `URL`, and the request header `Port`. */
  PORT: 'com',
  APP_VERSION: '4',
  /** Scrambles bodies before a login has brought a key of its own. The back end must have the same. */
  SECRUIT_KEY: import.meta.env.VITE_SCRAMBLE_KEY || '-VLQR-',
  /** App id of the WeChat official account. Empty turns the WeChat login off. */
  appId: import.meta.env.VITE_WECHAT_APP_ID || '',
  /** Web service key of the Tencent map service. No page needs it yet. */
  TECENT_AK: import.meta.env.VITE_TENCENT_MAP_KEY || '',
  /** Address of a visit statistics service, whose requests travel unscrambled. */
  HM_URL: import.meta.env.VITE_STATISTICS_URL || '',

  // Keys of stored values.
  TOKEN_KEY: 'Token',
  KEY: 'k',
  SESSION_KEY: 'nFzl6DX3',
  DICT_KEY: 'DICT_KEY:KWP',
}

/** The servers that links may name. Empty allows all. */
export const LINKED_SERVERS = (import.meta.env.VITE_LINKED_SERVERS || '').split(/[\s,]+/).filter(Boolean)

/** The service behind the attendance pages' maps: its web key, and what its script asks for besides. */
export const AMAP = {
  key: import.meta.env.VITE_AMAP_KEY || '',
  securityCode: import.meta.env.VITE_AMAP_SECURITY_CODE || '',
  scriptUrl: import.meta.env.VITE_AMAP_SCRIPT_URL || '/map',
  serviceUrl: import.meta.env.VITE_AMAP_SERVICE_URL || '/map',
}

/** Marks addresses of the file host. Uploads to any other address go to the server. */
export const STATIC_HOST = import.meta.env.VITE_STATIC_HOST || '/storage'

/** Where people outside the factory open what was shared with them. Empty is where this document came from. */
export const SHARE_HOST = import.meta.env.VITE_SHARE_HOST || ''

/** The maker's share page, and the page of his mini program, that cards of the referral programme lead to. */
export const REFERRAL_CARD = {
  shareUrl: import.meta.env.VITE_REFERRAL_SHARE_URL || '',
  programName: import.meta.env.VITE_REFERRAL_PROGRAM_NAME || '',
  programPath: import.meta.env.VITE_REFERRAL_PROGRAM_PATH || '',
  appId: import.meta.env.VITE_REFERRAL_PROGRAM_APP_ID || '',
}

/** What the sign-in to the dashboard's demonstration begins with. */
export const DEMO_ACCOUNT = {
  mobile: import.meta.env.VITE_DEMO_MOBILE || '',
  password: import.meta.env.VITE_DEMO_PASSWORD || '',
}

/** Where WeChat asks its users for their consent to a login. Empty turns the way there off. */
export const WECHAT_AUTHORIZE_URL = import.meta.env.VITE_WECHAT_AUTHORIZE_URL || ''

/** Where the sign-in and the identity check are. Both are served by the view for addresses outside the page table. */
export const LOGIN_ROUTE = (import.meta.env.VITE_LOGIN_ROUTE || '/login') as PageAddress
export const IDENTITY_ROUTE = (import.meta.env.VITE_IDENTITY_ROUTE || '/identity') as PageAddress
/** Where going back leads when there is nothing to go back to. */
export const HOME_ROUTE = (import.meta.env.VITE_HOME_ROUTE || '/') as PageAddress
