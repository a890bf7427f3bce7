/*
 * Joins the English modules imported here into one flat object, in which a text is found by its
 * full key.
 */
import accounting from './accounting'
import addPart from './addPart'
import aichat from './aichat'
import app from './app'
import barTitle from './bar-title'
import changenum from './changenum'
import common from './common'
import date from './date'
import finishnum from './finishnum'
import fixedProcess from './fixedProcess'
import model from './model'
import orderfood from './orderfood'
import print from './print'
import prodetail from './prodetail'
import producemng from './producemng'
import quality from './quality'
import salary from './salary'
import scan from './scan'
import schedule from './schedule'
import selectPrick from './selectPrick'
import share from './share'
import staff from './staff'
import steadywork from './steadywork'

/**
 * The prefixes keep the modules apart: 'common.cancel' and 'fixedProcess.cancel' can both stay.
 * Should two modules hold the same key, the one spread later wins without an error. A new module
 * needs an import and a line here.
 */
export default {
  ...accounting,
  ...addPart,
  ...aichat,
  ...app,
  ...barTitle,
  ...changenum,
  ...common,
  ...date,
  ...finishnum,
  ...fixedProcess,
  ...model,
  ...orderfood,
  ...print,
  ...prodetail,
  ...producemng,
  ...quality,
  ...salary,
  ...scan,
  ...schedule,
  ...selectPrick,
  ...share,
  ...staff,
  ...steadywork,
}
