/** What the service tells its users: tutorials, agreements, and who stands behind it. */
import type { Agreement, Article } from '../../../../src/services/account/articles'
import { Table } from '../../table'
import { garment } from '../pictures'

/**
 * Gives a heading and a numbered list with one entry for each line. The texts go in as they are,
 * so any markup within them takes effect, and tutorials can append more HTML to the result.
 */
const step = (title: string, ...lines: string[]) =>
  `<h3>${title}</h3><ol>${lines.map((line) => `<li>${line}</li>`).join('')}</ol>`

/** Title, subtitle, how many days ago, what it says. */
const TUTORIALS: [string, string, string, string][] = [
  [
    '扫码计件：从扫菲到提交',
    '新员工第一天就能学会',
    '2026-06-01',
    step('扫码', '打开首页的“扫码”', '对准工菲上的二维码', '选择做好的工序，核对数量') +
      '<p>数量<b>不能超过</b>这一扎剩下的件数。做错了可以请组长<span style="color: #ff3634">取消计件</span>。</p>',
  ],
  [
    '裁床单怎么建',
    '颜色、尺码、层数一次填好',
    '2026-06-12',
    step('新建', '选择款式', '填写各床的层数', '生成工菲并打印') +
      '<table><tr><th>颜色</th><th>S</th><th>M</th><th>L</th></tr><tr><td>藏青</td><td>40</td><td>60</td><td>40</td></tr></table>',
  ],
  [
    '月底工资结算全流程：核对、结算、发放、导出工资条，以及发现问题以后怎样撤回',
    '适合会计和厂长',
    '2026-07-03',
    step('结算', '按部门或员工筛选', '核对计件工资', '结算，然后发放'),
  ],
  ['排班和考勤组', '六十个人的班，几分钟排好', '2026-08-20', step('排班', '建好班次', '建考勤组', '批量排班')],
]

/**
 * The position in TUTORIALS decides the picture: 0 to 2 take a garment from the list of three, and
 * 3 has an empty cover, the case of an article without one. A fifth tutorial would need a garment
 * of its own in that list.
 */
export const articles = new Table<Article>(() =>
  TUTORIALS.map(([name, subtitle, public_day, content], at) => ({
    ...{ name, subtitle, public_day, content },
    cover: at === 3 ? [] : [{ url: garment((['tee', 'shirt', 'jeans'] as const)[at]!, '4a6fa5') }],
    video: null,
  })),
)

const text = (...paragraphs: string[]) => paragraphs.map((paragraph) => `<p>${paragraph}</p>`).join('')

/**
 * The contents are put together once, when the module loads. The keys are plain strings to the
 * compiler, so it won't notice a misspelt one.
 */
export const AGREEMENTS: Record<string, Agreement> = {
  user: {
    title: '用户协议',
    content: text(
      '欢迎使用本服务。',
      '账号由您所在的工厂开通，请妥善保管密码。',
      '<b>计件和工资记录</b>以工厂确认的为准。',
    ),
  },
  privacy: {
    title: '隐私政策',
    content: text('我们只收集完成计件、考勤和工资结算所需要的信息。', '位置只在打卡时读取。'),
  },
  cooper: {
    title: '商务合作',
    content: text('欢迎各地的服务商和我们合作。', '电话：<a href="tel:05718266000">0571-8266000</a>'),
  },
  invite: { title: '邀请有奖', content: text('邀请一家工厂开通，双方各得一个月的使用时间。') },
}

/**
 * One plain object, not a Table, so it has no rows or ids.
 */
export const ABOUT = {
  logo: [],
  desc: '服装工厂的计件、工资和考勤',
  business: '0571-8266000',
  feedback: 'help@example.com',
  tel: '0571-8266001',
}
