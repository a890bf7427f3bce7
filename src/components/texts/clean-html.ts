/** Formatted text from outside stands beside the stored login: only what can be read is left of it. */
import DOMPurify from 'dompurify'

/** Enough to format a text, and nothing that lifts it out of its place. */
const STYLES =
  /^(color|background-color|font-(size|weight|style|family)|line-height|text-(align|decoration|indent)|(max-)?width|height|border(-\w+)*|padding(-\w+)*|margin(-(top|bottom))?|vertical-align|list-style(-type)?)$/

const FORMS = ['form', 'input', 'textarea', 'select', 'button', 'label', 'fieldset', 'dialog', 'style']

const purifier = DOMPurify()
purifier.addHook('afterSanitizeAttributes', (element) => {
  if (element instanceof HTMLElement) {
    for (const name of [...element.style]) if (!STYLES.test(name)) element.style.removeProperty(name)
    // What could be shifted over something else.
    for (const name of [...element.style]) {
      if (/url\(|-\d/.test(element.style.getPropertyValue(name))) element.style.removeProperty(name)
    }
  }
  if (element.tagName === 'A') {
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener noreferrer')
  }
})

export function cleanHtml(html: string): string {
  return purifier.sanitize(html, {
    USE_PROFILES: { html: true },
    FORBID_TAGS: FORMS,
    FORBID_ATTR: ['id', 'class', 'name', 'contenteditable', 'tabindex', 'autofocus', 'popover', 'autoplay'],
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    ALLOWED_URI_REGEXP: /^(https?:|mailto:|tel:|\/(?!\/))/i,
  })
}
