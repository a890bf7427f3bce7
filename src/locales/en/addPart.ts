/*
 * Gives the English texts for finding a part and adding a new one; 'addPart.create' ends in a
 * space so that a word can follow.
 */
import type zh from '../zh-Hans/addPart'

export default {
  'addPart.create': 'New ',
  'addPart.search-txt': 'Full part name',
  'addPart.search-empty': 'No part with this name',
  'addPart.placeholder-inp': 'Part name',
  'addPart.submit': 'Add',
  'addPart.esc': 'Cancel',
  'addPart.create-warn': 'Enter a part name',
} satisfies Record<keyof typeof zh, string>
