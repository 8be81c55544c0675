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

/** Whether contents arrive to their end, and not only begin to. It reads all of them. */
export async function comesWhole(address: string): Promise<boolean> {
  try {
    const { body } = await fetch(address, { credentials: 'include' });
    const reader = body?.getReader();
    while (reader && !(await reader.read()).done);
    return true;
  } catch {
    return false;
  }
}
