import accounting from './accounting'
import aichat from './aichat'
import app from './app'
import barTitle from './bar-title'
import changenum from './changenum'
import common from './common'
import date from './date'
import finishnum from './finishnum'
import fixedProcess from './fixedProcess'
import prodetail from './prodetail'
import salary from './salary'
import schedule from './schedule'
import share from './share'
import staff from './staff'
import steadywork from './steadywork'

export default {
  ...accounting,
  ...aichat,
  ...app,
  ...barTitle,
  ...changenum,
  ...common,
  ...date,
  ...finishnum,
  ...fixedProcess,
  ...prodetail,
  ...salary,
  ...schedule,
  ...share,
  ...staff,
  ...steadywork,
}
