/** Labels are printed by the phone app. A page makes all of them, and hands them over in one job. */
import { keyOfText, t } from '@/core/translation'

/** The two kinds of label printers. */
export type Printer = '佳博' | '鹭岛'

/** Width and height of a label in millimetres. */
export const PAPERS = ['40*60', '40*80', '76*130'] as const
export type Paper = (typeof PAPERS)[number]

/** The built-in layouts for tickets. Jobs and stored choices call them what the user read when choosing. */
const STYLE_NAMES = {
  one: 'producemng.style-one',
  two: 'producemng.style-two',
  three: 'producemng.style-three',
  four: 'producemng.style-four',
  five: 'producemng.style-five',
  six: 'producemng.style-six',
} as const
export type LabelStyle = keyof typeof STYLE_NAMES
export const STYLES = Object.keys(STYLE_NAMES) as LabelStyle[]

export function nameOfStyle(style: LabelStyle): string {
  return t(STYLE_NAMES[style])
}

/** Which style has this name, in whatever language it was chosen. */
export function styleCalled(name = ''): LabelStyle | undefined {
  const key = keyOfText(name, Object.values(STYLE_NAMES))
  return STYLES.find((style) => STYLE_NAMES[style] === key)
}

/** How a job is to be printed. */
export interface PrintSettings {
  /** Upside down. */
  isReversed: boolean
  /** The distance between labels in millimetres. */
  offset: number
  /** "0" prints the whole list over and over, "1" each label so many times. */
  print: '0' | '1'
  printNum: number
}

export function nameOfDirection(isReversed: boolean): string {
  return isReversed ? t('producemng.reverse') : t('producemng.positive')
}

export interface PrintJob extends Omit<PrintSettings, 'isReversed'> {
  printer: Printer
  /** As the page shows it. */
  direction: string
  /** Width and height of the paper, and the name of the layout. */
  style: string
  color: string[]
  size: string[]
  /** The order's parts, whether chosen or not. */
  dimension_size?: { pos: string }[]
  colorPrint: string[]
  /** The labels as pictures, for printers that take no commands. */
  imageList: LabelImage[]
  /** The records behind the labels. */
  list: object[]
  /** One label's commands for each entry of the list. */
  tspl: string[]
  /** Of the labels from the factory's own template. */
  paperSize?: Paper
}

export interface LabelImage {
  /** A JPEG as a data address, already turned if the print is reversed. */
  src: string
  /** Of the paper, in millimetres. */
  width: string
  height: string
  /** The bundle's number. */
  no: number | string
  dimension: string
  /** Of the picture. */
  domWidth: number
  domHeight: number
  gap: number
  direction: string
}
