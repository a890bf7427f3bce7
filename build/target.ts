/** The web views of the factories' phones. */
export const TARGET = ['chrome80', 'safari13']
