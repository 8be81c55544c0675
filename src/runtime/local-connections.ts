import { readFile } from 'node:fs/promises';
import type { Socket } from 'node:net';
import { coalesceRuns } from './coalesce-runs.ts';

/**
 * Whose program is at the other end of a connection within this machine. Every user of it can reach a
 * local port and take one that is free. Only Linux tells; elsewhere everybody passes, and what both
 * sides know of each other has to do.
 */
export async function isOwnPeer(socket: Socket): Promise<boolean> {
  const connections = await readConnections();
  if (!connections) return true;
  const near = addressOf(socket.localAddress, socket.localPort);
  const far = addressOf(socket.remoteAddress, socket.remotePort);
  const isOpen = ({ inode }: Connection) => inode !== '0';
  const peer = connections.find((one) => one.near === far && one.far === near && isOpen(one));
  return isOwn(peer);
}

/** Whether a program of this user listens at the port of the loopback address. */
export async function isOwnListener(port: number): Promise<boolean> {
  const connections = await readConnections();
  if (!connections) return true;
  const listeners = connections.filter(({ isListening }) => isListening);
  const at = (address: string) => listeners.find(({ near }) => near === addressOf(address, port));
  // Who listens at the address itself comes before who listens at all of them.
  return isOwn(at('127.0.0.1') ?? at('0.0.0.0'));
}

interface Connection {
  /** As `addressOf` writes them. */
  near: string;
  far: string;
  isListening: boolean;
  userId: number;
  /** "0" once the program has closed it: then the system no longer says whose it was. */
  inode: string;
}

function isOwn(connection: Connection | undefined): boolean {
  return connection !== undefined && connection.userId === process.getuid?.();
}

/** Undefined where the system has no such list or doesn't show it. */
const readConnections = coalesceRuns(async (): Promise<Connection[] | undefined> => {
  if (process.platform !== 'linux') return undefined;
  const tables = ['/proc/net/tcp', '/proc/net/tcp6'].map((path) => readFile(path, 'latin1'));
  const [table, nextTable] = await Promise.allSettled(tables);
  if (table?.status !== 'fulfilled') return undefined;
  const rows = table.value.split('\n').slice(1);
  if (nextTable?.status === 'fulfilled') rows.push(...nextTable.value.split('\n').slice(1));
  return rows.filter(Boolean).map((row) => {
    const [, near = '', far = '', state, , , , userId, , inode = '0'] = row.trim().split(/\s+/);
    return {
      near: withoutMapping(near),
      far: withoutMapping(far),
      isListening: state === '0A',
      userId: Number(userId),
      inode,
    };
  });
});

/** The system's way to write it: "0100007F:1F90". */
function addressOf(address = '', port = 0): string {
  const bytes = address.replace('::ffff:', '').split('.').map(Number).reverse();
  const digits = bytes.map((byte) => toHex(byte, 2)).join('');
  return `${digits}:${toHex(port, 4)}`;
}

/** Programs may reach an address of the old protocol through the new one. */
function withoutMapping(address: string): string {
  return address.replace(/^0{16}(?:FFFF0000|0{8})(?=.{8}:)/, '');
}

function toHex(number: number, length: number): string {
  return number.toString(16).toUpperCase().padStart(length, '0');
}
