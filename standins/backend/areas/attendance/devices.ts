/** The face machines, and the pictures by which they know people. */
import { Power } from '../../../../src/store/permissions'
import { Answer, done, insist, Refusal, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { devices, facesOf } from '../../factory/attendance/devices'
import { isOf, mayDo, staff } from '../../factory/people/people'
import { idsOf } from '../../table'
import { asAttendanceManager } from './shifts'

const PATH = '/garment/checking/equ'

const create: Endpoint = ({ body: { name, sn }, user: { company_id }, translate }) => {
  insist(name && sn, ['请填写完整', 'Fill in everything'])
  // A serial number may occur once among all companies. This is thrown, not insisted on, so it
  // holds even while everything is taken.
  if (devices.rows.some((device) => device.sn === sn)) throw new Refusal(['设备已存在', 'This device is there already'])
  // A new machine starts offline and with no faces; the number changes with the next
  // synchronisation.
  devices.add({ name, sn, mac: '', online_status: '离线', sync_num: 0, company_id })
  return translate(['设备已添加', 'Device added'])
}

/** Without a name nothing changes. */
const rename: Endpoint = ({ body: { id, name }, translate }) => {
  const device = found(devices, id)
  if (name) device.name = name
  return translate(['设备已保存', 'Device saved'])
}

const synchronise: Endpoint = ({ user: { company_id }, translate }) => {
  const faces = facesOf(company_id).length
  // The number is set, not added to, so synchronising twice gives the same result. Each machine of
  // the company gets the same count.
  for (const device of devices.rows.filter((device) => isOf(device, company_id))) device.sync_num = faces
  return translate([`已同步 ${faces} 张人脸`, `Faces sent: ${faces}`])
}

/** Everybody sets the own face, and whoever manages attendance those of others. */
const setFace: Endpoint = ({ body: { id, pic }, user }) => {
  const person = found(staff, id)
  // The right to manage attendance reaches only people of the manager's own company; the own face
  // needs no right.
  const isAllowed = person.id === user.id || (mayDo(user, Power.ManageAttendance) && isOf(person, user.company_id))
  if (!isAllowed) throw new Refusal(['只能设置自己的人脸', 'You may only set your own face'])
  insist(pic?.length, ['请上传照片', 'Add a photo'])
  person.pic = pic
  return done(['人脸已保存', 'Face photo saved'])
}

/**
 * Changes to the machines are wrapped in the manager's check. `setFace` isn't, because it decides
 * for itself who may do what.
 */
export const attendanceDevices: Endpoints = {
  // All machines of the company come at once, so the total is simply their number.
  [`POST ${PATH}/page`]: ({ user: { company_id } }) => {
    const rows = devices.rows.filter((device) => isOf(device, company_id))
    return new Answer({ data: rows, totalCount: rows.length })
  },
  [`POST ${PATH}/create`]: asAttendanceManager(create),
  [`POST ${PATH}/edit`]: asAttendanceManager(rename),
  [`POST ${PATH}/del`]: asAttendanceManager(({ body, translate }) => {
    // Each id is looked up before anything is removed, so if one look-up throws, all machines
    // stay.
    devices.remove(idsOf(body.ids).map((id) => found(devices, id).id))
    return translate(['设备已删除', 'Device deleted'])
  }),
  [`POST ${PATH}/syc`]: asAttendanceManager(synchronise),
  [`POST ${PATH}/setPic`]: setFace,
}
