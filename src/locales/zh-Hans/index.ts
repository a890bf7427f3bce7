/*
 * Joins the Chinese modules into one flat object. The language test takes its list of keys from
 * this object and looks up each of them in both languages.
 */
import accountClosure from './account-closure'
import accounting from './accounting'
import addPart from './addPart'
import aichat from './aichat'
import announcement from './announcement'
import app from './app'
import attendance from './attendance'
import barTitle from './bar-title'
import changenum from './changenum'
import common from './common'
import custom from './custom'
import dashboard from './dashboard'
import date from './date'
import feedback from './feedback'
import finishnum from './finishnum'
import fixedProcess from './fixedProcess'
import login from './login'
import messageuser from './messageuser'
import model from './model'
import onboarding from './onboarding'
import operation from './operation'
import orderfood from './orderfood'
import outgoing from './outgoing'
import print from './print'
import prodetail from './prodetail'
import producemng from './producemng'
import quality from './quality'
import referral from './referral'
import salary from './salary'
import scan from './scan'
import schedule from './schedule'
import selectPrick from './selectPrick'
import share from './share'
import staff from './staff'
import steadywork from './steadywork'

/**
 * A module that is imported but not spread here would be missing from the object, and the language
 * test would pass over its texts without a word. The order matters only if two modules hold the
 * same key: the later one then wins. The prefix of each module prevents that, so that 'scan.color'
 * and 'selectPrick.color' can have texts of their own.
 */
export default {
  ...accountClosure,
  ...accounting,
  ...addPart,
  ...aichat,
  ...announcement,
  ...app,
  ...attendance,
  ...barTitle,
  ...changenum,
  ...common,
  ...custom,
  ...dashboard,
  ...date,
  ...feedback,
  ...finishnum,
  ...fixedProcess,
  ...login,
  ...messageuser,
  ...model,
  ...onboarding,
  ...operation,
  ...orderfood,
  ...outgoing,
  ...print,
  ...prodetail,
  ...producemng,
  ...quality,
  ...referral,
  ...salary,
  ...scan,
  ...schedule,
  ...selectPrick,
  ...share,
  ...staff,
  ...steadywork,
}
