/** Every area of the back end. A new file of endpoints is named here, and nowhere else. */
import type { Endpoints } from '../answers'
import { cutting } from './cutting'
import { dictionaries } from './dictionaries'
import { fixedProcesses } from './fixed-processes'
import { general } from './general'
import { labelTemplates } from './label-templates'
import { orders } from './orders'
import { people } from './people'
import { processes } from './processes'
import { samples } from './samples'
import { shareLinks } from './share-links'
import { signIn } from './sign-in'
import { stock } from './stock'
import { styles } from './styles'
import { tickets } from './tickets'

export const endpoints: Endpoints = {
  ...signIn,
  ...general,
  ...dictionaries,
  ...people,
  ...styles,
  ...processes,
  ...orders,
  ...tickets,
  ...cutting,
  ...samples,
  ...fixedProcesses,
  ...stock,
  ...shareLinks,
  ...labelTemplates,
}
