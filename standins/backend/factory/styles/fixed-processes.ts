/** Who always works on which process. */
import { Table } from '../../table'
import { positions, staff } from '../people/people'
import { styles } from './styles'

/** One member of staff, or one position, on one process of a style. */
export interface FixedWork {
  id: number
  style_id: number
  step_no: number
  current_step: string
  staff_id?: number
  position_id?: number
}

/** Style number, process, people and positions. */
const BOUND = `
  GZ2401   锁眼 锁钉工
  GZ2401   做领 李桂兰 杨翠萍
  TZ2402   上领 张春梅
  YR2315-A 充绒 高艳红 郭秋菊 梁彩云 宋雪梅 韩冬梅 曹文娟
  YR2315-A 整烫 大烫工
  TX2401   上领 刘小芳 周丽娟`
  .trim()
  .split('\n')
  .map((line) => line.trim().split(/\s+/))

export const fixedWork = new Table<FixedWork>(() =>
  BOUND.flatMap(([number, current_step, ...names]) => {
    const style = styles.rows.find(({ style_no }) => style_no === number)!
    const step_no = style.processs!.process.findIndex(({ name }) => name === current_step) + 1
    return names.map((name) => ({
      style_id: style.id,
      step_no,
      current_step: current_step!,
      staff_id: staff.rows.find(({ realname }) => realname === name)?.id,
      position_id: positions.rows.find((position) => position.name === name)?.id,
    }))
  }),
)
