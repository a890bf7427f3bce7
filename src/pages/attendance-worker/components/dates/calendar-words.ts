/** The words of Vant's calendar, which the front end's own languages leave out. */
import { Locale } from 'vant/es/locale'
import enUS from 'vant/es/locale/lang/en-US'
import zhCN from 'vant/es/locale/lang/zh-CN'

const monthTitle = (year: number, month: number) => `${year}-${String(month).padStart(2, '0')}`
Locale.add({
  'zh-CN': { vanCalendar: zhCN.vanCalendar },
  'en-US': { vanCalendar: { ...enUS.vanCalendar, monthTitle } },
})
