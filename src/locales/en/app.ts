/*
 * Gives the English texts for what can happen on many a page: loading, failures, requests without
 * an answer, and trouble with labels. The start-up code shows 'app.request-failed' when a request
 * fails without a code, and also when a piece of the program can't be fetched.
 */
import type zh from '../zh-Hans/app'

/**
 * Keep the outcomes apart: 'app.not-sent' says that nothing went out, while 'app.no-answer' and
 * 'app.may-have-arrived' leave open whether the server has done its work. Worded as plain
 * failures, those two would lead people to do the same thing twice.
 */
export default {
  'app.back': 'Back',
  'app.try-again': 'Try again',
  'app.load-failed': 'Loading failed. Tap to try again',
  'app.nothing-found': 'Nothing matches. Try another search or filter',
  'app.page-failed': "The page didn't load. Check your connection",
  'app.request-failed': "That didn't work. Check the network and try again",
  'app.unknown-page': "This page isn't available yet",
  'app.page-broken': "This page can't be shown right now",
  'app.foreign-server': 'You are signing in to {server}. Make sure that this is your factory’s server',
  'app.identity-check': 'To protect your account, verify your identity in the phone app first',
  'app.labels-failed': "The labels couldn't be made",
  'app.printer-unfit': "This printer can't print sample labels yet",
  'app.too-many-bundles': 'Too many bundles to number them by hand',
  'app.no-answer': "No answer yet. When you're online, tap again: we look first whether it worked",
  'app.may-have-arrived': 'No answer came. It may be saved, so look first',
  'app.has-arrived': 'Done',
  'app.not-sent': 'Not sent. Try again',
  'app.send-again': 'The last attempt may have been saved. Send it again?',
  'app.already-deleted': 'Already deleted',
  'app.close': 'Close',
} satisfies Record<keyof typeof zh, string>
