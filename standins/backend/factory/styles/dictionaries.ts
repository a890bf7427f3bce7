/** The names that styles are made of, as a factory keeps them: what every company has, and what it added itself. */
import zh from '../../../../src/locales/zh-Hans/salary'
import type { Colour, NamedEntry } from '../../../../src/services/styles/dictionaries'
import { Table, type NewRow } from '../../table'

/** An entry, a section of entries, or a group of sections. Groups stand under 0. */
export interface Entry extends NamedEntry {
  pid: number
  is_sys: 0 | 1
}

/** Pages know the section of the factory's own entries by this name, in their language. */
export const CUSTOM = zh['salary.Custom-Name']

/** Groups with their sections and the entries in them. */
type Groups = Record<string, Record<string, string>>

function entries(groups: Groups) {
  const rows: NewRow<Entry>[] = []
  // The table numbers its rows from 1, so the new length is the new row's id.
  const add = (name: string, pid: number, is_sys: 0 | 1 = 1) => rows.push({ name, pid, is_sys })
  for (const [group, sections] of Object.entries(groups)) {
    const top = add(group, 0)
    for (const [section, names] of Object.entries({ [CUSTOM]: '', ...sections })) {
      const pid = add(section, top)
      for (const name of names.split(' ').filter(Boolean)) add(name, pid, section === CUSTOM ? 0 : 1)
    }
  }
  return rows
}

export const styleNames = new Table<Entry>(() =>
  entries({
    上装: {
      [CUSTOM]: '落肩印花T恤 云感防晒衣',
      针织: '圆领T恤 V领T恤 POLO衫 背心 打底衫 卫衣 连帽卫衣',
      梭织: '长袖衬衫 短袖衬衫 西装 风衣 夹克 棉服 羽绒服',
    },
    下装: { 裤: '牛仔裤 休闲裤 西裤 运动裤 短裤 阔腿裤', 裙: '半身裙 百褶裙 牛仔裙' },
    套装: { 连身: '连衣裙 连体裤 吊带裙', 成套: '运动套装 睡衣套装 工作服' },
  }),
)

export const sizes = new Table<Entry>(() =>
  entries({
    成人: {
      [CUSTOM]: '均码',
      字母码: 'XS S M L XL 2XL 3XL 4XL 5XL',
      号型: '155/80A 160/84A 165/88A 170/92A 175/96A 180/100A 185/104A',
    },
    裤装: { 腰围: '26 27 28 29 30 31 32 33 34 36 38', 臀围: '85 90 95 100 105 110' },
    童装: { 身高: '73 80 90 100 110 120 130 140 150 160' },
  }),
)

export const parts = new Table<Entry>(() =>
  entries({
    上装: {
      [CUSTOM]: '帽檐',
      大身: '前片 后片 侧片 门襟 下摆 口袋',
      领袖: '领子 领口 袖子 袖口 肩部 帽子',
    },
    下装: { 裤身: '前裤片 后裤片 腰头 裤脚 裆部 侧缝', 配件: '拉链 串带 后袋 前袋' },
  }),
)

const COLOURS = `
  白色 黑色 米白 象牙白 本白 浅灰 中灰 深灰 炭灰 花灰 银灰 红色 大红 酒红 砖红 玫红 粉红 藕粉 桃红 橘红 橙色 杏色
  米杏 米色 卡其 驼色 咖啡 深咖 棕色 焦糖 黄色 鹅黄 姜黄 柠檬黄 金色 绿色 军绿 墨绿 豆绿 果绿 薄荷绿 橄榄绿 湖蓝
  天蓝 雾蓝 宝蓝 藏青 牛仔蓝 浅牛仔蓝 孔雀蓝 紫色 浅紫 香芋紫 葡萄紫`
  .trim()
  .split(/\s+/)

export const colours = new Table<Colour>(() => [
  ...COLOURS.map((name) => ({ name, is_sys: 1 as const })),
  ...['海盐蓝', '奶油白', '燕麦色', '落日橘'].map((name) => ({ name, is_sys: 0 as const })),
])
