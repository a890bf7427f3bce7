/** The web views of the factories' phones. */
export const TARGET = ['chrome80', 'safari13']

/** Works there but for a rare case that we don't have; the translator gives up on it otherwise. */
export const SUPPORTED = { destructuring: true }
