import { collection, readOnly } from '../collection'
import { categories, showStyle, styles as table } from '../factory/styles'

export const styles = {
  ...readOnly('/garment/style/info', table, {
    row: showStyle,
    search: ['name', 'style_no'],
    only: ({ recycle_bin }, { filter }) => filter?.recycle_bin !== undefined || !recycle_bin,
    newestFirst: true,
  }),
  ...collection('/garment/style/category', categories, { search: ['name'] }),
}
