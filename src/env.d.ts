/// <reference types="vite/client" />

/** The settings of a build. Their meaning and their values without a setting stand in `core/config.ts`. */
interface ImportMetaEnv {
  /**
   * The start-up code tests this only for truth, so any text that isn't empty opens the gallery in
   * a build, even 'false' or '0'.
   */
  readonly VITE_GALLERY?: string
  /**
   * Vite puts the values into the script when it builds, so a changed setting needs a new build.
   */
  readonly VITE_SERVER_URL?: string
  readonly VITE_LINKED_SERVERS?: string
  readonly VITE_SCRAMBLE_KEY?: string
  readonly VITE_LOGIN_ROUTE?: string
  readonly VITE_IDENTITY_ROUTE?: string
  readonly VITE_HOME_ROUTE?: string
  readonly VITE_TENCENT_MAP_KEY?: string
  readonly VITE_AMAP_KEY?: string
  readonly VITE_AMAP_SECURITY_CODE?: string
  readonly VITE_AMAP_SCRIPT_URL?: string
  readonly VITE_AMAP_SERVICE_URL?: string
  readonly VITE_STATIC_HOST?: string
  readonly VITE_SHARE_HOST?: string
  readonly VITE_REFERRAL_SHARE_URL?: string
  readonly VITE_REFERRAL_PROGRAM_NAME?: string
  readonly VITE_REFERRAL_PROGRAM_PATH?: string
  readonly VITE_REFERRAL_PROGRAM_APP_ID?: string
  readonly VITE_DEMO_MOBILE?: string
  readonly VITE_DEMO_PASSWORD?: string
  readonly VITE_WECHAT_APP_ID?: string
  readonly VITE_WECHAT_AUTHORIZE_URL?: string
  readonly VITE_STATISTICS_URL?: string
}

/**
 * TypeScript can't read a .vue file by itself, so without this declaration each import of one
 * would fail the type check.
 */
declare module '*.vue' {
  import type { DefineComponent } from 'vue'
  // The wide types accept whatever a component has, so nothing about its props is checked through
  // this declaration.
  const component: DefineComponent<object, object, any>
  export default component
}
