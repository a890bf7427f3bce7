/** Both ways in one file: whoever needs one needs the other, and the start-up script asks for it by its name. */
export { decode } from './decode'
export { encode } from './encode'
