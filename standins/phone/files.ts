/** Files that go to the back end or come from there. */
import { download, upload } from './back-end'
import { ask } from './dialogs'
import { element } from './element'
import { samplePicture } from './sample-picture'
import { asText } from './show'

export function pickAndUpload({ accept = 'image', count = 1 }) {
  const picker = element('input', {
    type: 'file',
    ariaLabel: 'Files',
    accept: accept === 'image' ? 'image/*' : '',
    multiple: count > 1,
  })
  const send = async (files: File[]) => {
    // Throwing keeps the dialog open with this message, so that the person can still pick
    // something.
    if (!files.length) throw new Error('Pick a file first')
    // The picker can only tell one file from several, so the limit is kept here: with a `count` of
    // 3, five picked files send the first three. One failed upload fails them all, and the dialog
    // stays.
    return { code: 200, msg: '', data: await Promise.all(files.slice(0, count).map(upload)) }
  }
  return ask<object | undefined>(`Upload, ${count} at most`, [picker], {
    Upload: () => send([...picker.files!]),
    'Sample picture': async () => send([await samplePicture()]),
    Refuse: () => ({ code: 500, msg: 'The phone app may not read pictures' }),
    'No answer': () => undefined,
  })
}

export function save({ url, data }: { url: string; data: object }) {
  return ask('Download', [element('p', {}, url), asText(data)], {
    Download: async () => {
      const sheet = await download(url, data)
      const ending = sheet.type.includes('csv') ? 'csv' : 'xlsx'
      // A link that is never put into the page is enough to save the file. It is named after the
      // last part of the path: "/staff/export" gives "export.xlsx".
      element('a', { href: URL.createObjectURL(sheet), download: `${url.split('/').pop()}.${ending}` }).click()
      return { type: 0 }
    },
    Refuse: () => ({ type: 1 }),
    'No answer': () => undefined,
  })
}
