/** Puts a text on the clipboard, also in pages that weren't loaded over HTTPS. */
export async function copyText(text: string): Promise<boolean> {
  // Older web views and insecure pages have no clipboard, others may refuse theirs.
  const isCopied = await navigator.clipboard?.writeText(text).then(
    () => true,
    () => false,
  )
  return isCopied || copySelected(text)
}

function copySelected(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.position = 'fixed'
  field.style.opacity = '0'
  document.body.append(field)
  field.select()
  field.setSelectionRange(0, text.length)
  const isCopied = document.execCommand('copy')
  field.remove()
  return isCopied
}
