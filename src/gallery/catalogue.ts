/** The tag under which templates find a component's file: that of its folder, joined to its own name where they differ. */
export function tagOf(file: string) {
  const [folder, name] = file.replace('.vue', '').split('/').slice(-2) as [string, string]
  return name.startsWith(folder) ? name : `${folder}-${name}`
}

/** What the comment at the beginning of a component says. */
export function purposeOf(source: string) {
  const [, comment = ''] = /<script setup.*>\s*\/\*\*([^]*?)\*\//.exec(source) ?? []
  return comment.replace(/\n \*/g, '').trim()
}
