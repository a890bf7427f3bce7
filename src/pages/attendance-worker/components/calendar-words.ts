/** The words of Vant's calendar, which the front end's own languages leave out. */
import { Locale } from 'vant/es/locale'
import enUS from 'vant/es/locale/lang/en-US'

Locale.add({ 'en-US': { vanCalendar: enUS.vanCalendar } })
