/*
 * Reads a multipart upload whole into memory: the request is piped through busboy, whose events
 * fill one `Form`, and the promise resolves with it when busboy closes. Without a file in the
 * upload, `file` stays undefined.
 */
import busboy from 'busboy'
import type { IncomingMessage } from 'node:http'

export interface SentFile {
  name: string
  type: string
  content: Buffer
}

export interface Form {
  fields: Record<string, string>
  file?: SentFile
  /** No field came after the file. */
  endsWithFile: boolean
}

export function isForm(request: IncomingMessage) {
  return !!request.headers['content-type']?.startsWith('multipart/form-data')
}

export function readForm(request: IncomingMessage): Promise<Form> {
  return new Promise((done, fail) => {
    const form: Form = { fields: {}, endsWithFile: false }
    const reader = busboy({ headers: request.headers, defParamCharset: 'utf8' })
    reader.on('field', (name, value) => {
      form.fields[name] = value
      // Takes back what an earlier file has set: a key and then a file end with true, a file and
      // then a key with false, which `store` answers with 403.
      form.endsWithFile = false
    })
    reader.on('file', (_name, stream, { filename = '', mimeType }) => {
      const chunks: Buffer[] = []
      form.endsWithFile = true
      stream.on('data', (chunk) => chunks.push(chunk))
      stream.on('end', () => (form.file = { name: filename, type: mimeType, content: Buffer.concat(chunks) }))
    })
    reader.on('close', () => done(form))
    reader.on('error', fail)
    request.pipe(reader)
  })
}
