/** What the pages of this folder show: they are drafts, with the same sample on each. */
export const ORDERED = 180

export const COLORS = [
  { color: '白色', Lnum: 40, Mnum: 50, XLnum: 90 },
  { color: '藏青', Lnum: 45, Mnum: 45, XLnum: 90 },
]
