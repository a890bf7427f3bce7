/** Twenty invented places: around the factory's gate, around where the phone is at first, and in other cities. */
export interface MapPlace {
  /**
   * `P` and the place's position in the whole list, from P1 to P20. A place put in between shifts
   * the ids of all after it.
   */
  id: string
  name: string
  address: string
  lng: number
  lat: number
  province: string
  /** Empty where the province is a city itself. */
  city: string
  area: string
}

/**
 * The address may be empty, as for a bus stop or a crossing.
 */
type Row = [name: string, address: string, lng: number, lat: number]

const HANGZHOU = ['浙江省', '杭州市'] as const

/**
 * Grouped by area, so that region and area are written once. The order matters, since ids follow
 * it: the first group holds P1 to P6, the second P7 to P13.
 */
const AREAS: [region: readonly [province: string, city: string], area: string, rows: Row[]][] = [
  [
    HANGZHOU,
    '萧山区',
    [
      ['禾衣制衣东大门', '经济技术开发区3号大街18号', 120.2843, 30.1861],
      ['禾衣制衣成品仓库', '经济技术开发区3号大街18号5幢', 120.2851, 30.1868],
      ['青麦面料市场', '经济技术开发区桂林路77号', 120.2812, 30.1839],
      ['三号大街公交站', '', 120.2836, 30.1852],
      ['职工公寓北区', '经济技术开发区桂林路102号', 120.2874, 30.1893],
      ['晚风小吃店', '经济技术开发区3号大街25号', 120.2858, 30.1849],
    ],
  ],
  [
    HANGZHOU,
    '拱墅区',
    [
      ['禾衣制衣市区办事处', '新桥路12号星河大厦8层', 120.1554, 30.2743],
      ['星河大厦', '新桥路12号', 120.1552, 30.2741],
      ['星河大厦地下停车场（新桥路入口，限高2.1米，货车请走北侧卸货通道）', '新桥路12号地下一层', 120.1547, 30.2738],
      ['小满咖啡', '新桥路9号', 120.1563, 30.2749],
      ['新桥路口', '', 120.1571, 30.2736],
      ['河畔公园', '沿河路1号', 120.1523, 30.2761],
      ['云线纽扣批发部', '沿河路40号', 120.1508, 30.2722],
    ],
  ],
  [HANGZHOU, '余杭区', [['临平洗水厂', '工业园北路6号', 120.3, 30.42]]],
  // The back end's list of cities doesn't have this area.
  [HANGZHOU, '西湖区', [['茶山会议中心', '茶山路200号', 120.0921, 30.2217]]],
  [['浙江省', '宁波市'], '海曙区', [['海川码头仓库', '江岸路3号', 121.5401, 29.8623]]],
  [['江苏省', '苏州市'], '吴江区', [['丝路面料仓库', '绸都大道88号', 120.6453, 31.1389]]],
  [['广东省', '广州市'], '海珠区', [['南布市场', '布行路16号', 113.3172, 23.0835]]],
  [
    ['上海市', ''],
    '浦东新区',
    [
      ['初棠服装展厅', '东平路500号', 121.5447, 31.2212],
      ['初棠服装仓库', '东平路518号', 121.5461, 31.2207],
    ],
  ],
]

/**
 * Ids are given in a second pass, because a place's position among all is known only once the
 * groups are flattened.
 */
export const places: MapPlace[] = AREAS.flatMap(([[province, city], area, rows]) =>
  rows.map(([name, address, lng, lat]) => ({ id: '', name, address, lng, lat, province, city, area })),
).map((place, at) => ({ ...place, id: `P${at + 1}` }))

/** Metres, near enough for a drawn map. */
export function metresBetween(one: { lng: number; lat: number }, other: { lng: number; lat: number }) {
  const degree = 111_320
  // A degree of longitude shrinks with the cosine of the latitude: at 30° north, 0.001° is about
  // 96 metres across but 111 metres northward. P7 and P8 differ by 0.0002° both ways, about 19 and
  // 22 metres, which gives 29.
  const across = (one.lng - other.lng) * degree * Math.cos((one.lat * Math.PI) / 180)
  return Math.round(Math.hypot(across, (one.lat - other.lat) * degree))
}
