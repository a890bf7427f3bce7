/** Lengths for inline styles. 750rpx span the window, as in the style sheets. */
export function length(value: number | string): string {
  // A bare number counts in rpx.
  return inRem(typeof value === 'number' || /^[\d.]+$/.test(value) ? `${value}rpx` : value)
}

/** A style record whose lengths may be given in rpx. */
export function lengths(style: Record<string, string | number> = {}) {
  return Object.fromEntries(
    Object.entries(style).map(([name, value]) => [name, typeof value === 'string' ? inRem(value) : value]),
  )
}

export function rpxToPx(rpx: number) {
  return (rpx * window.innerWidth) / 750
}

function inRem(text: string) {
  return text.replace(/(-?[\d.]+)rpx/g, (_, rpx) => `${rpx / 37.5}rem`)
}
