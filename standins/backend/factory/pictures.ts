/** Flat drawings of garments and people, kept in the object storage. */
import { keep } from '../../storage/files'

/** Outline, parts that lie in its shade, and seams, on a square of 200. */
const GARMENTS = {
  tee: {
    outline: 'M72 42q28 20 56 0l42 20-14 36-20-8v72H64V90l-20 8-14-36z',
    shade: 'M72 42q28 20 56 0l4 2q-32 26-64 0z',
    seams: 'M64 90l4-26M136 90l-4-26M64 155h72',
  },
  polo: {
    outline: 'M74 42h52l44 20-14 36-20-8v72H64V90l-20 8-14-36z',
    shade: 'M74 42l26 12 26-12 4 14-20 10-10-10-10 10-20-10z',
    seams: 'M94 62v28h12V62M64 90l4-26M136 90l-4-26',
  },
  shirt: {
    outline: 'M76 36h48l26 14 20 96-20 4-14-58v72H64V92l-14 58-20-4 20-96z',
    shade: 'M76 36l24 12 24-12 4 14-18 12-10-12-10 12-18-12z',
    seams: 'M100 52v112M112 86h16v18h-16zM105 72h1M105 94h1M105 116h1M105 138h1',
  },
  hoodie: {
    outline: 'M72 48q28-34 56 0l24 10 20 90-20 4-14-54v64H62V98l-14 54-20-4 20-90z',
    shade: 'M76 50q24-26 48 0-8 20-24 20T76 50zM76 118h48l8 26H68z',
    seams: 'M92 70v22M108 70v22M62 154h76',
  },
  down: {
    outline: 'M76 34h48l28 16 20 98-22 4-12-54v68H62V98l-12 54-22-4 20-98z',
    shade: 'M76 34h48l2 18H74z',
    seams: 'M100 52v114M62 76h76M62 98h76M62 120h76M62 142h76M42 84l18 4M36 112l18 4M158 84l-18 4M164 112l-18 4',
  },
  jeans: {
    outline: 'M66 32h68l12 136h-34l-12-88-12 88H54z',
    shade: 'M66 32h68l1 12H65z',
    seams: 'M100 44v36M64 58q16 0 18-14M136 58q-16 0-18-14M56 156h32M112 156h32',
  },
  shorts: {
    outline: 'M62 50h76l18 92h-48l-8-38-8 38H44z',
    shade: 'M62 50h76l3 14H59z',
    seams: 'M100 64v40M46 130h46M108 130h46M94 64l-4 18M106 64l4 18',
  },
  skirt: {
    outline: 'M70 44h60l32 108q-62 18-124 0z',
    shade: 'M70 44h60l4 14H66z',
    seams: 'M84 58l-14 100M100 58v104M116 58l14 100',
  },
  dress: {
    outline: 'M78 30l8 0q14 22 28 0h8l6 34-10 26 34 74q-52 14-104 0l34-74-10-26z',
    shade: 'M80 88h40l3 10H77z',
    seams: 'M90 98l-12 68M110 98l12 68M100 98v72',
  },
}

export type Garment = keyof typeof GARMENTS

/**
 * `colour` is a hex value without its #, which is added here. Kind and colour settle the whole
 * drawing, so together they are enough for its name.
 */
export function garment(kind: Garment, colour: string) {
  const { outline, shade, seams } = GARMENTS[kind]
  // Later shapes are painted over earlier ones, so shade and seams have to follow the outline. The
  // shade names no fill and is therefore black; at .18 opacity it darkens whatever colour lies
  // below.
  return picture(
    `${kind}-${colour}`,
    'e9edf3',
    `<path fill="#${colour}" d="${outline}"/><path fill-opacity=".18" d="${shade}"/>` +
      `<path fill="none" stroke="#000" stroke-opacity=".22" stroke-width="2.5" stroke-linecap="round" d="${seams}"/>`,
  )
}

const SHIRTS = ['5b7fa6', '7d9b76', 'b98b73', '8a86a8', 'c2a15f']

/**
 * The same arguments give the same picture, and people whose numbers differ by five share a shirt:
 * 7 and 12 both take the third colour. `number` must be a whole number from 0 up, or no colour is
 * found.
 */
export function portrait(sex: number, number: number) {
  const colour = SHIRTS[number % SHIRTS.length]!
  // Anything but 1 gets the long hair, also the 0 of an applicant whose sex isn't known.
  const hair =
    sex === 1
      ? 'M66 84q-4-44 34-44t34 44q-10-22-34-22T66 84z'
      : 'M60 122q-8-84 40-84t40 84H126V80q-28 0-38-14-4 14-14 16v40z'
  // Shoulders, neck, face and hair are painted in this order, so that the face covers the top of
  // the neck and the hair lies over the forehead.
  return picture(
    `person-${sex}-${colour}`,
    'dfe6ee',
    `<path fill="#${colour}" d="M34 200q0-56 66-56t66 56z"/><path fill="#e8bd9c" d="M88 112h24v34q-12 12-24 0z"/>` +
      `<ellipse cx="100" cy="90" rx="30" ry="36" fill="#f3cdae"/><path fill="#3a3633" d="${hair}"/>`,
  )
}

/** A white drawing on a coloured ground. */
export function sign(name: string, colour: string, lines: string) {
  const drawing = `<path fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" stroke-linejoin="round" d="${lines}"/>`
  // The colour isn't part of this name, unlike that of a garment, so each name should stand for
  // one colour and one drawing.
  return picture(`sign-${name}`, colour, drawing)
}

/**
 * The view shows 18 to 182 of the 200 square, which trims the margin on each side and lets a
 * portrait's shoulders run off the lower edge. Arguments go into the markup unescaped, so they
 * must be plain hex colours and finished SVG elements.
 */
function picture(name: string, background: string, drawing: string) {
  const content =
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="18 18 164 164">` +
    `<path fill="#${background}" d="M0 0h200v200H0z"/>${drawing}</svg>`
  return keep(`pictures/${name}.svg`, { type: 'image/svg+xml', content })
}
