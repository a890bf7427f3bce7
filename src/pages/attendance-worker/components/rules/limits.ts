/** The lines for what attendance groups and older rules both limit. */
import { t } from '@/core/translation'

export interface Limit<Name extends string> {
  label: string
  before?: string
  /** The numbers to type, each with the words after it. */
  fields: { name: Name; unit: string }[]
}

/** From when on being late is absence. */
export const absenceLimit = (): Limit<'absenteeism_minute'> => ({
  label: t('attendance.Absenteeism-rules'),
  before: t('attendance.be-late'),
  fields: [{ name: 'absenteeism_minute', unit: t('attendance.be-late1') }],
})

/** How many missed clock-ins may be applied for, and how little overtime. */
export const requestLimits = (): Limit<'buka_times' | 'over_times'>[] => [
  {
    label: t('attendance.Card-Replacement-Application'),
    before: t('attendance.Maximum-per-month'),
    fields: [{ name: 'buka_times', unit: t('attendance.ci') }],
  },
  { label: t('attendance.Minimum-overtime'), fields: [{ name: 'over_times', unit: t('attendance.minute') }] },
]
