import type { Dayjs } from 'dayjs'
import { t } from '@/core/translation'

/** Monday to Sunday, as every list of weekdays numbers them. */
export const getWeekOptions = () => [
  { id: 1, name: t('attendance.Mon') },
  { id: 2, name: t('attendance.Tues') },
  { id: 3, name: t('attendance.Wed') },
  { id: 4, name: t('attendance.Thu') },
  { id: 5, name: t('attendance.Fri') },
  { id: 6, name: t('attendance.Sat') },
  { id: 7, name: t('attendance.Sun') },
]

export const weekdayOf = (date: Dayjs) => getWeekOptions()[(date.day() || 7) - 1]!.name
