/** What the style form works on: made from a saved style or from nothing, and made into what is saved. */
import { layChanges, layList } from '@/core/changes'
import type { Id } from '@/core/ids'
import type { ImageList } from '@/services/files'
import { layTable, workText } from './processes'
import type { Measure } from './size-chart'
import type { EditFlags, ProcessTable, Style } from './styles'

export interface Named {
  name: string
}

/** A colour's place for one picture. */
export interface ColourPicture {
  color: string
  url: ImageList
}

/** The record that the process table editor gets too, under these names. */
export interface StyleFields extends EditFlags {
  /** The saved style that is edited. A copy has none: its processes are its own, and nobody has worked on them. */
  style_id: Id | ''
  style_img: ImageList
  name: string
  number: string
  /** What is typed into the fields for colours and sizes, and not yet taken. */
  color: string
  size: string
  /** How many processes there are, in words. Empty without any. */
  work: string
  processs_id: number | ''
  processs: ProcessTable
  customer: string
  /** The department has no field: it goes back as it came. */
  product: string
  dep_id: number | ''
  colorImgList: ColourPicture[]
  sizeList: Measure[]
  category: string
  category_id: Id | ''
  require: string
}

export interface StyleDraft {
  fields: StyleFields
  colours: Named[]
  sizes: Named[]
}

export function newDraft(): StyleDraft {
  return {
    fields: {
      style_id: '',
      style_img: [],
      name: '',
      number: '',
      color: '',
      size: '',
      work: '',
      processs_id: '',
      processs: { mobile_price: true, many: true, type: 0, process: [] },
      customer: '',
      product: '',
      dep_id: '',
      colorImgList: [],
      sizeList: [],
      category: '',
      category_id: '',
      require: '',
    },
    colours: [],
    sizes: [],
  }
}

export function draftOf(id: Id, style: Style, isCopy: boolean): StyleDraft {
  const { fields } = newDraft()
  const { processs, dep, category } = style
  const count = processs?.work ?? processs?.process?.length
  return {
    fields: {
      ...fields,
      ...(!isCopy && { style_id: id, ...flagsOf(style) }),
      style_img: style.style_img ?? [],
      name: style.name ?? '',
      number: (style.style_no ?? '') + (isCopy ? '-1' : ''),
      work: count ? workText(count) : '',
      processs_id: processs?.id ?? style.processs_id ?? '',
      processs: processs ?? fields.processs,
      customer: style.customer_name ?? '',
      product: dep?.name ?? '',
      dep_id: dep?.id ?? style.dep_id ?? '',
      colorImgList: colourPictures(style),
      sizeList: style.dimension_size ?? [],
      category: category?.name ?? '',
      category_id: style.category_id || category?.id || '',
      require: style.remark ?? '',
    },
    colours: asNamed(style.colors),
    sizes: asNamed(style.dimensions),
  }
}

/** A place for each stored picture, and for each colour that has none yet. */
function colourPictures({ colors, colors_img }: Style): ColourPicture[] {
  const stored = colors_img ?? []
  const known = new Set(stored.map(({ color }) => color))
  const missing = (colors ?? []).filter((color) => !known.has(color)).map((color) => ({ color, img: '' }))
  return [...stored, ...missing].map(({ color, img }) => ({ color, url: img ? [{ url: img }] : [] }))
}

const asNamed = (names?: string[] | null): Named[] => (names ?? []).map((name) => ({ name }))

/** What may be done to the processes. */
function flagsOf(style: Style): EditFlags {
  return {
    can_edit_process_no: style.can_edit_process_no !== false,
    can_edit_process_name: style.can_edit_process_name !== false,
    can_edit_process_price: style.can_edit_process_price !== false,
    can_delete_process: style.can_delete_process !== false,
    can_add_process: style.can_add_process !== false,
    only_delete_last_process: style.only_delete_last_process === true,
  }
}

export function styleOf({ fields, colours, sizes }: StyleDraft) {
  return {
    dep_id: fields.dep_id || 0,
    dimension_size: [...fields.sizeList],
    category_id: fields.category_id,
    processs_id: fields.processs_id,
    processs: fields.processs,
    name: fields.name,
    remark: fields.require,
    // Lists read the address from a record.
    style_img: fields.style_img.map((picture) => (typeof picture === 'string' ? { url: picture } : picture)),
    style_no: fields.number,
    colors_img: fields.colorImgList.map(({ color, url: [picture] }) => ({
      color,
      img: (typeof picture === 'string' ? picture : picture?.url) ?? '',
    })),
    customer_name: fields.customer,
    colors: colours.map(({ name }) => name),
    dimensions: sizes.map(({ name }) => name),
  }
}

type SavedFields = ReturnType<typeof styleOf>

/** What the user has changed on the form, over the style as it stands now. */
export function layStyle(before: SavedFields, after: SavedFields, now: SavedFields): SavedFields {
  return layChanges(before, after, now, {
    colors: (...lists) => layList(...lists),
    dimensions: (...lists) => layList(...lists),
    colors_img: layEntries(({ color }) => color),
    dimension_size: layEntries(({ pos, size }) => `${pos}\n${size}`),
    processs: (...tables) => layTable(...tables),
  })
}

/** Joins two users' changes of a list whose entries change, too: a colour's picture, or a measure. */
function layEntries<Entry extends object>(keyOf: (entry: Entry) => string) {
  return (before: Entry[], after: Entry[], now: Entry[]) =>
    layList(before, after, now, keyOf).map((entry) => {
      const isIts = (other: Entry) => keyOf(other) === keyOf(entry)
      const [old, mine] = [before.find(isIts), after.find(isIts)]
      return old && mine ? layChanges(old, mine, entry) : entry
    })
}

/** Several names can be typed at once, with "," between them. The Chinese marks may stand within one: "黑、白拼接". */
export function typedNames(text: string): Named[] {
  return text
    .split(',')
    .map((name) => ({ name: name.trim() }))
    .filter(({ name }) => name)
}
