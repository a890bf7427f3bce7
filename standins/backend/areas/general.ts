/*
 * Serves the small things that many screens share: the tree of places, the choices for select
 * fields, and uploads. Places and choices are constants whose ids come from their position, while
 * uploaded files are handed to the file storage under a new name. The endpoints share no state
 * with each other.
 */
import { randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import type { Place } from '../../../src/services/cities'
import { issuePolicy, keep } from '../../storage/files'
import { Refusal, type Endpoints, type Text } from '../answers'

/**
 * Provinces hold cities, and each city its districts in one text separated by spaces. Ids are
 * counted from the order here, so new entries belong at the end of their level; one put in between
 * changes the ids after it.
 */
const PLACES: Record<string, Record<string, string>> = {
  浙江省: { 杭州市: '上城区 拱墅区 萧山区 余杭区', 宁波市: '海曙区 鄞州区 慈溪市', 嘉兴市: '南湖区 平湖市 桐乡市' },
  江苏省: { 苏州市: '姑苏区 吴江区 常熟市', 南通市: '崇川区 通州区 海门区' },
  广东省: { 广州市: '海珠区 番禺区 白云区', 东莞市: '虎门镇 大朗镇', 佛山市: '禅城区 南海区' },
  福建省: { 泉州市: '丰泽区 石狮市 晋江市', 厦门市: '思明区 集美区' },
  其他地区: {},
}

/**
 * The value of a choice is its position counted from 1, so cash is 4 among the ways to pay. Moving
 * a line changes what stored values mean.
 */
const DICTIONARIES: Record<string, Text[]> = {
  CompanyStaffSex: [
    ['男', 'Male'],
    ['女', 'Female'],
  ],
  GarmentOutgoingOrdersPayType: [
    ['微信', 'WeChat'],
    ['支付宝', 'Alipay'],
    ['银行转账', 'Bank transfer'],
    ['现金', 'Cash'],
  ],
}

/** Ids grow by two digits with each level: 1, 101, 10101. */
function cityTree(): Place[] {
  // Builds one level of the tree from the id above it. The second province is 0 * 100 + 2 = 2, its
  // second city 2 * 100 + 2 = 202, and that city's third district 20203. With more than 99 entries
  // in a level the ids would run into those of the next branch.
  const level = <T>(entries: T[], above: number, make: (entry: T, value: number) => Place) =>
    entries.map((entry, at) => make(entry, above * 100 + at + 1))
  return level(Object.entries(PLACES), 0, ([label, cities], value) => ({
    value,
    label,
    children: level(Object.entries(cities), value, ([label, areas], value) => ({
      value,
      label,
      children: level(areas.split(' '), value, (label, value) => ({ value, label })),
    })),
  }))
}

export const general: Endpoints = {
  'POST /city/page': cityTree,

  'POST /index/dict': ({ translate }) =>
    Object.fromEntries(
      Object.entries(DICTIONARIES).map(([type, labels]) => [
        type,
        labels.map((label, at) => ({ value: at + 1, label: translate(label) })),
      ]),
    ),

  'GET /upload/policy': issuePolicy,

  'POST /index': ({ body: { file, path = 'files' } }) => {
    if (!file) throw new Refusal(['没有收到文件', 'No file arrived'])
    // The random name keeps two uploads of the same file name apart; only the extension survives,
    // so photo.jpg becomes files/, a UUID and .jpg.
    const name = `${path}/${randomUUID()}${extname(file.name)}`
    return { path: `/${name}`, url: keep(name, file) }
  },
}
