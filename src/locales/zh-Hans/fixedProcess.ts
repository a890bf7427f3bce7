/**
 * Gives the Chinese texts for binding a fixed process to staff or positions. {name} must keep its
 * name, or the language test finds a difference from the English text.
 */
export default {
  'fixedProcess.Fixed-employees/positions': '固定员工或岗位',
  'fixedProcess.operation': '操作',
  'fixedProcess.bind': '绑定',
  'fixedProcess.finish': '完成',

  'fixedProcess.position': '岗位',
  'fixedProcess.staff': '员工',
  'fixedProcess.pname': '输入姓名搜索',
  'fixedProcess.nobody-found': '没有找到“{name}”，下面是全部员工',
  'fixedProcess.Job-Title': '岗位名称',
  'fixedProcess.cancel': '取消',
  'fixedProcess.confirm': '确定',
} as const
