/** What the factory sews: styles with their colours, sizes and priced processes. */
import type { Category, ProcessTable, Style } from '../../../../src/services/styles/styles'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { departments, type Owned } from '../people/people'
import { garment, type Garment } from '../pictures'

/**
 * Fill colours for the drawings, as hex digits without a leading sign. Each colour named in
 * `STYLES` needs an entry, because the lookup in `styles` asserts that it finds one and would
 * otherwise hand undefined to `garment`.
 */
const COLOURS: Record<string, string> = {
  白色: 'fbfbf8',
  黑色: '3b3d42',
  藏青: '34496b',
  浅灰: 'b7bcc4',
  雾蓝: '8fa9c4',
  豆绿: '9bb08b',
  米杏: 'e3d2b5',
  砖红: 'b5614c',
  藕粉: 'dcb3ae',
  牛仔蓝: '5d7da3',
  卡其: 'b79f78',
}

/** Processes of a kind of garment with their prices per piece and the parts that they make, in the order of work. */
const WORK = {
  knit: '合肩 0.32,上领 0.65,上袖 0.58,埋夹 0.52,卷袖口 0.30,卷下摆 0.34,剪线 0.15,整烫 0.38,包装 0.22',
  shirt:
    '做领 1.10,做门襟 0.72,合肩 0.40,上领 1.25,上袖 0.95,埋夹 0.68,做袖口 0.86,卷下摆 0.42,锁眼 0.36,钉扣 0.30,整烫 0.75,包装 0.25',
  hoodie: '做帽 1.35,上口袋 0.88,合肩 0.36,上帽 0.92,上袖 0.70,埋夹 0.62,上罗纹 0.78,剪线 0.18,整烫 0.48,包装 0.25',
  trousers:
    '做前袋 0.96,做后袋 0.90,合裆 0.62,上拉链 0.88,合侧缝 0.66,上腰 1.15,钉串带 0.52,卷脚口 0.38,打枣 0.28,整烫 0.55,包装 0.25',
  dress:
    '收省 0.48,合肩 0.36,做领口 0.85,上袖 0.80,合侧缝 0.60,接腰 0.92,上隐形拉链 1.20,卷下摆 0.58,整烫 0.85,包装 0.30',
  down: '绗线 2.60 前片,充绒 1.80 前片,做口袋 1.45 口袋,合肩 0.65,上袖 1.30 袖子,埋夹 1.10,上拉链 1.85,上领 1.60 领子,做下摆 0.95,拍绒 0.80,检针 0.30,包装 0.45',
}

/** Category, name, style number, drawing, work, colours, sizes, customer. */
const STYLES: [string, string, string, Garment, keyof typeof WORK, string, string, string][] = [
  ['T恤', '圆领短袖T恤', 'TX2401', 'tee', 'knit', '白色 黑色 雾蓝 豆绿', 'S M L XL 2XL', '杭州云织服饰'],
  ['T恤', '宽松落肩印花T恤', 'TX2406', 'tee', 'knit', '藕粉 白色 藏青', 'M L XL', '杭州云织服饰'],
  ['T恤', '商务翻领POLO衫', 'PL2403', 'polo', 'knit', '藏青 白色 浅灰', 'M L XL 2XL 3XL', '宁波海川贸易'],
  ['衬衫', '免烫长袖衬衫', 'CS2311', 'shirt', 'shirt', '雾蓝 白色', '38 39 40 41 42', '宁波海川贸易'],
  ['衬衫', '亚麻休闲衬衫', 'CS2405', 'shirt', 'shirt', '米杏 豆绿', 'S M L XL', '上海初棠服装'],
  ['裤子', '直筒牛仔裤', 'NZ2402', 'jeans', 'trousers', '牛仔蓝 黑色', '28 29 30 31 32 33 34', '广州蓝原商贸'],
  ['裤子', '多口袋工装短裤', 'DK2404', 'shorts', 'trousers', '卡其 黑色', 'M L XL 2XL', '广州蓝原商贸'],
  ['裙子', '收腰碎花连衣裙', 'LY2407', 'dress', 'dress', '砖红 藕粉', 'S M L', '上海初棠服装'],
  ['裙子', '高腰A字半身裙', 'BQ2403', 'skirt', 'dress', '黑色 卡其', 'S M L XL', '上海初棠服装'],
  ['卫衣', '连帽抽绳卫衣', 'WY2312', 'hoodie', 'hoodie', '浅灰 藏青 豆绿', 'M L XL 2XL', '杭州云织服饰'],
  ['羽绒服', '轻薄短款羽绒服', 'YR2310', 'down', 'down', '藏青 米杏 黑色', 'S M L XL', '苏州暖屿服饰'],
  [
    '羽绒服',
    '秋冬新款加厚连帽中长款白鸭绒羽绒服（可拆卸毛领，防风防泼水面料）',
    'YR2315-A',
    'down',
    'down',
    '砖红 黑色',
    'S M L XL 2XL',
    '苏州暖屿服饰',
  ],
  ['童装', '儿童纯棉短袖T恤', 'TZ2402', 'tee', 'knit', '米杏 雾蓝 藕粉', '100 110 120 130 140', '宁波海川贸易'],
  ['工作服', '夏季短袖工作服', 'GZ2401', 'polo', 'shirt', '雾蓝 浅灰', 'M L XL 2XL 3XL', '嘉兴恒力机械'],
]

/** Larger sizes of this one take longer, and are paid better. */
const PRICED_BY_SIZE = 'YR2310'

/**
 * Categories that aren't listed here get the four default measurements in `categories`.
 */
const MEASURED: Record<string, string> = { 裤子: '裤长 腰围 臀围 脚口', 裙子: '裙长 腰围 胸围' }

/**
 * The set drops repeated categories but keeps the order of first appearance, so `STYLES` yields 8
 * of them. The first four count as built in, which means that reordering `STYLES` can change which
 * ones do.
 */
export const categories = new Table<Category>(() =>
  [...new Set(STYLES.map(([category]) => category))].map((name, at) => ({
    name,
    pid: -1,
    is_sys: at < 4 ? 1 : 0,
    pos: (MEASURED[name] ?? '衣长 胸围 肩宽 袖长').split(' ').map((name) => ({ name })),
  })),
)

/**
 * Reads `categories` while building its rows. Both come from `STYLES`, so the lookup by category
 * name finds its record.
 */
export const styles = new Table<Style & Owned>(() =>
  STYLES.map(([category, name, style_no, kind, work, colours, sizes, customer_name], at): NewRow<Style> => {
    const colors = colours.split(' ')
    // One picture per colour, in the order of `colors`; the first one also serves as the picture
    // of the style.
    const colors_img = colors.map((color) => ({ color, img: garment(kind, COLOURS[color]!) }))
    // `processs_id` equals the id of the embedded table, and `processTables` is filled from these
    // styles in the same order, so the numbers agree. `dep_id` alternates between 3 and 4. Dates
    // go from 120 days ago to 25.1 for the fourteenth style; from an eighteenth on they would lie
    // in the future.
    return {
      name,
      style_no,
      style_img: [{ url: colors_img[0]!.img }],
      colors,
      colors_img,
      dimensions: sizes.split(' '),
      dimension_size: [],
      category_id: categories.rows.find(({ name }) => name === category)!.id,
      dep_id: 3 + (at % 2),
      customer_name,
      remark: '',
      processs_id: at + 1,
      processs: processTable(at + 1, name, WORK[work], style_no === PRICED_BY_SIZE ? sizes.split(' ') : []),
      recycle_bin: 0,
      // Sewn for the company that designed it.
      origin_style_id: customer_name === '嘉兴恒力机械' ? 731 : null,
      create_time: daysAgo(120 - at * 7.3),
    }
  }),
)

/**
 * Builds a process table from one text of `WORK`. An empty `sizes` means one price for all sizes:
 * type "0" and empty `size_price` lists. Otherwise the type is "1", on the table and on each
 * process.
 */
function processTable(id: number, name: string, work: string, sizes: string[]): ProcessTable {
  const type: ProcessTable['type'] = sizes.length ? '1' : '0'
  // Numbers start at 1 and follow the order of the text. Fixed work stores the same position as
  // `step_no`, so moving a process within `WORK` changes the number it is known by.
  const process = work.split(',').map((entry, at) => {
    // Name and price are required and the part is optional, all separated by single spaces, so
    // none of them may contain a space or a comma.
    const [name, price, part = ''] = entry.split(' ') as [string, string, string?]
    // Each size adds 5% of the base price to the one before. For 2.60 and the sizes S, M, L and XL
    // that makes 2.60, 2.73, 2.86 and 2.99. The inner `at` counts sizes, not processes.
    return {
      no: at + 1,
      name,
      price,
      size_price: sizes.map((size, at) => ({ price: (Number(price) * (1 + at / 20)).toFixed(2), sizes: [size] })),
      part,
      partList: part ? [part] : [],
      open: true,
      multiple: false,
      type,
    }
  })
  // The field `work` is the number of processes, unlike the parameter of that name, which is their
  // text.
  return {
    id,
    name,
    work: process.length,
    process,
    type,
    mobile_price: true,
    many: false,
    multiple: false,
    open_part: false,
  }
}

/**
 * Returns a copy with category and department looked up at each call, so the stored style keeps
 * only their ids.
 */
export function showStyle(style: Style): Style {
  return { ...style, category: brief(categories, style.category_id), dep: brief(departments, style.dep_id) }
}

/**
 * Passes on just id and name, whatever else the record holds, and null when the table finds no
 * record.
 */
function brief(table: Table<{ id: number; name: string }>, id: unknown) {
  const record = table.find(id)
  return record ? { id: record.id, name: record.name } : null
}
