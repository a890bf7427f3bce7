/** A slow line between browser and servers: one downlink for all, half a round trip each way, handshakes and slow start. */
import { connect, createServer, type AddressInfo, type Socket } from 'node:net'

/** In milliseconds. */
const ROUND_TRIP = 150
const BYTES_PER_SECOND = 1.6e6 / 8
const PACKET = 1460
const PACKET_HEAD = 40
const FIRST_WINDOW = 10 * PACKET
const LARGEST_WINDOW = 256 * 1024

export function slowLine() {
  const closers: (() => void)[] = []
  /** When the downlink has sent all that was given to it. */
  let freeAt = 0

  /** Resolves with the port under which a server is reached over this line. */
  async function to(port: number): Promise<number> {
    const sockets = new Set<Socket>()
    const server = createServer({ noDelay: true }, (client) => {
      const upstream = connect({ port, host: 'localhost', noDelay: true })
      for (const socket of [client, upstream]) sockets.add(socket)
      join(client, upstream)
    })
    await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
    closers.push(() => {
      server.close()
      for (const socket of sockets) socket.destroy()
    })
    return (server.address() as AddressInfo).port
  }

  function join(client: Socket, server: Socket) {
    const toServer = deliver(server)
    const toClient = deliver(client)
    const connectedAt = performance.now() + ROUND_TRIP
    client.on('data', (data) => toServer(data, Math.max(performance.now(), connectedAt) + ROUND_TRIP / 2))

    const waiting: Buffer[] = []
    let window = FIRST_WINDOW
    let underway = 0
    function send() {
      while (waiting.length && underway < window) {
        const data = waiting.shift()!
        const packet = data.subarray(0, PACKET)
        if (data.length > PACKET) waiting.unshift(data.subarray(PACKET))
        underway += packet.length
        freeAt = Math.max(performance.now(), freeAt) + ((packet.length + PACKET_HEAD) / BYTES_PER_SECOND) * 1000
        const arrivesAt = freeAt + ROUND_TRIP / 2
        toClient(packet, arrivesAt)
        at(arrivesAt + ROUND_TRIP / 2, () => {
          underway -= packet.length
          window = Math.min(window + packet.length, LARGEST_WINDOW)
          send()
        })
      }
    }
    server.on('data', (data) => {
      waiting.push(data)
      send()
    })

    for (const [one, other] of [
      [client, server],
      [server, client],
    ] as const) {
      one.on('error', () => {})
      // What is under way still arrives.
      one.on('close', () => setTimeout(() => other.destroy(), 2000))
    }
  }

  return { to, close: () => closers.forEach((close) => close()) }
}

/** Hands on data when its time has come. Timers may swap places, bytes may not. */
function deliver(socket: Socket) {
  const underway: Buffer[] = []
  return (data: Buffer, time: number) => {
    underway.push(data)
    at(time, () => {
      const next = underway.shift()!
      if (!socket.destroyed) socket.write(next)
    })
  }
}

const at = (time: number, run: () => void) => setTimeout(run, time - performance.now())
