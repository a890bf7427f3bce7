export { Locale } from 'vant/es/locale'
export { default as english } from 'vant/es/locale/lang/en-US'
export { default as chinese } from 'vant/es/locale/lang/zh-CN'
