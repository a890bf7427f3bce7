type Tags = HTMLElementTagNameMap

/** Makes an element with its properties and its content. */
export function element<Tag extends keyof Tags>(
  tag: Tag,
  { testId, ...properties }: Partial<Tags[Tag]> & { testId?: string } = {},
  ...content: (Node | string)[]
): Tags[Tag] {
  const made = Object.assign(document.createElement(tag), properties)
  if (testId) made.dataset.testid = testId
  made.append(...content)
  return made
}

/** An element that stands in the page from the start. */
export function find<Found extends HTMLElement>(selector: string): Found {
  return document.querySelector<Found>(selector)!
}
