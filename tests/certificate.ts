/** A certificate that nobody else knows, made anew at every call. Browsers must be told to accept it. */
import { createPrivateKey, createPublicKey, generateKeyPairSync, sign } from 'node:crypto'

const SEQUENCE = 0x30
const ECDSA_WITH_SHA256 = der(SEQUENCE, Buffer.from('06082a8648ce3d040302', 'hex'))
const COMMON_NAME = Buffer.from('0603550403', 'hex')

export function selfSigned(host = 'localhost') {
  const { privateKey } = generateKeyPairSync('ec', {
    namedCurve: 'P-256',
    privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
    publicKeyEncoding: { type: 'spki', format: 'der' },
  })
  const key = createPrivateKey(privateKey)
  const name = der(SEQUENCE, der(0x31, der(SEQUENCE, COMMON_NAME, der(0x0c, Buffer.from(host)))))
  const now = Date.now()
  // The part that gets signed; its order is fixed by the standard. `name` stands in it twice, as
  // issuer and as subject, and the validity runs from a day ago to a day ahead.
  const content = der(
    SEQUENCE,
    der(0x02, Buffer.from([1])),
    ECDSA_WITH_SHA256,
    name,
    der(SEQUENCE, time(now - 864e5), time(now + 864e5)),
    name,
    createPublicKey(key).export({ type: 'spki', format: 'der' }),
  )
  // The leading zero says that no bits of the last byte are unused.
  const signature = der(0x03, Buffer.from([0]), sign('sha256', content, key))
  const certificate = der(SEQUENCE, content, ECDSA_WITH_SHA256, signature).toString('base64')
  return { key: privateKey, cert: `-----BEGIN CERTIFICATE-----\n${certificate}\n-----END CERTIFICATE-----\n` }
}

/** One value in the binary form of certificates: its kind, its length, its content. */
function der(kind: number, ...parts: Buffer[]): Buffer {
  const content = Buffer.concat(parts)
  const size = content.length
  // Sizes under 128 take one byte, others a marker and one or two bytes: 300 becomes 0x82, 1, 44.
  // Two bytes reach to 65535.
  const length = size < 128 ? [size] : size < 256 ? [0x81, size] : [0x82, size >> 8, size & 255]
  return Buffer.concat([Buffer.from([kind, ...length]), content])
}

function time(at: number) {
  // Keeps two digits of the year and drops the milliseconds: 2026-03-04T05:06:07.890Z becomes
  // 260304050607Z.
  return der(0x17, Buffer.from(`${new Date(at).toISOString().replace(/\D/g, '').slice(2, 14)}Z`))
}
