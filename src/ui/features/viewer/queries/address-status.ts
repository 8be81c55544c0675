import { timedFetch } from '#api/timed-fetch.ts';

/** Milliseconds until an answer has to begin. */
const patience = 5000;

/** With which status contents are answered, of which only the first byte is asked for. Undefined without an answer. */
export async function findStatus(address: string): Promise<number | undefined> {
  const init: RequestInit = { credentials: 'include', headers: { range: 'bytes=0-0' } };
  const response = await timedFetch(patience)(address, init).catch(() => undefined);
  await response?.body?.cancel();
  return response?.status;
}

/** Whether contents have come with that status. There is no first byte in an empty file. */
export function isThere(status: number): boolean {
  return status < 300 || status === 416;
}
