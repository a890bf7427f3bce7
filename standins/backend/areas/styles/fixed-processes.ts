/*
 * Keeps who regularly does which process of a style. Each row ties one style and step to either a
 * person or a position, so a process with several people has several rows. Binding replaces all
 * rows of a step, listing by style gathers them again into one entry per step, and editing moves a
 * single row to another step.
 */
import type { FixedProcessBinding, FixedProcessRecord } from '../../../../src/services/styles/fixed-processes'
import { done, type Endpoint, type Endpoints } from '../../answers'
import { found, readOnly } from '../../collection'
import { fixedWork, type FixedWork } from '../../factory/styles/fixed-processes'
import { positions, staff } from '../../factory/people/people'
import { styles } from '../../factory/styles/styles'
import { idsOf } from '../../table'

const PATH = '/garment/fixed/info'

/**
 * The staff_id can be asserted because the list below filters out rows for positions before they
 * get here.
 */
function showRecord({ id, staff_id, style_id, current_step }: FixedWork): FixedProcessRecord {
  const style = styles.find(style_id)
  return {
    id,
    staff_id: staff_id!,
    staff: staff.find(staff_id),
    style: style && { id: style.id, name: style.name },
    current_step,
  }
}

/**
 * Style and step come from requests as well as from records, so both are made numbers before the
 * strict comparison.
 */
function workOn(style: unknown, step: unknown) {
  return fixedWork.rows.filter(({ style_id, step_no }) => style_id === Number(style) && step_no === Number(step))
}

const listByStyle: Endpoint = ({ body: { style_id } }) => {
  const { processs } = found(styles, style_id)
  // A style without a process table gives undefined rather than an empty list.
  return processs?.process.flatMap(({ no }): FixedProcessBinding[] => {
    const work = workOn(style_id, no)
    // An empty array makes flatMap drop the step, so processes that nobody is assigned to are
    // missing from the answer.
    if (!work[0]) return []
    // The same trick skips rows that hold a position instead of a person, and people who can't be
    // found.
    const people = work.flatMap(({ staff_id }) => staff.find(staff_id) ?? [])
    const groups = work.flatMap(({ position_id }) => positions.find(position_id) ?? [])
    return [
      {
        step_no: no,
        current_step: work[0].current_step,
        staff_label: people.map(({ realname }) => realname).join('、'),
        position_label: groups.map(({ name }) => `（${name}）`).join(''),
        staff_id_list: people.map(({ id }) => id),
        position_id_list: groups.map(({ id }) => id),
      },
    ]
  })
}

/** Puts exactly those who are named on each process. */
const bind: Endpoint = ({ body: { style_id, process } }) => {
  const style = found(styles, style_id)
  for (const { step_no, current_step, staff_id_list, position_id_list } of process) {
    // The old rows go first, so the lists sent are the complete new state: two empty lists clear a
    // step. Steps that the request doesn't mention keep their people.
    fixedWork.remove(workOn(style_id, step_no).map(({ id }) => id))
    const step = { style_id: style.id, step_no: Number(step_no), current_step }
    for (const id of staff_id_list) fixedWork.add({ ...step, staff_id: found(staff, id).id })
    for (const id of position_id_list) fixedWork.add({ ...step, position_id: found(positions, id).id })
  }
  return done(['绑定成功', 'Assigned'])
}

const edit: Endpoint = ({ body: { id, step_no, current_step } }) => {
  const record = found(fixedWork, id)
  // Whoever is on the other process already is there only once.
  const same = workOn(record.style_id, step_no).filter(
    (other) => other !== record && other.staff_id === record.staff_id,
  )
  fixedWork.remove(same.map(({ id }) => id))
  Object.assign(record, { step_no: Number(step_no), current_step })
  return done(['修改成功', 'Saved'])
}

export const fixedProcesses: Endpoints = {
  ...readOnly(PATH, fixedWork, {
    row: showRecord,
    search: ['staff__realname', 'style__name', 'current_step'],
    // Positions are bound too, but this list is about people.
    only: ({ staff_id }) => !!staff_id,
    newestFirst: true,
  }),
  [`GET ${PATH}/list-by-style`]: listByStyle,
  [`POST ${PATH}/new`]: bind,
  [`POST ${PATH}/edit`]: edit,
  [`DELETE ${PATH}/del`]: ({ body }) => {
    // Every id is looked up before remove runs, so an unknown one stops the request with nothing
    // deleted.
    fixedWork.remove(idsOf(body.ids).map((id) => found(fixedWork, id).id))
    return done(['删除成功', 'Deleted'])
  },
}
