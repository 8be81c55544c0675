import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { WebSocket } from 'ws';

/**
 * Looks into the pages of a running application, and does nothing else. Usual test drivers answer the
 * question whether a page may close, and make each page believe that it has the focus: the very things
 * that are watched here.
 */
export interface PageEyes {
  main: Page;
  launcher: Page;
  close(): void;
}

export interface Page {
  /** Undefined when the page is gone. */
  evaluate(expression: string): Promise<unknown>;
}

/** Waits until both pages are there and connected. */
export async function openPageEyes(userDataPath: string, deadline: number): Promise<PageEyes> {
  for (;;) {
    const eyes = await connect(userDataPath).catch(() => undefined);
    if (eyes) return eyes;
    if (performance.now() > deadline) throw new Error('The pages did not appear');
    await wait(100);
  }
}

async function connect(userDataPath: string): Promise<PageEyes | undefined> {
  const text = await readFile(join(userDataPath, 'browser/DevToolsActivePort'), 'utf8');
  const [port, path] = text.split('\n');
  const socket = new WebSocket(`ws://127.0.0.1:${port}${path}`);
  const waiting = new Map<number, (result: Result) => void>();
  await new Promise((resolve, reject) => socket.once('open', resolve).once('error', reject));
  socket.on('message', (data) => {
    const { id, result = {} } = JSON.parse(String(data));
    waiting.get(id)?.(result);
    waiting.delete(id);
  });
  socket.once('close', () => {
    for (const answer of waiting.values()) answer({});
  });

  let lastId = 0;
  const send = (method: string, params: object, sessionId?: string) =>
    new Promise<Result>((resolve) => {
      lastId += 1;
      waiting.set(lastId, resolve);
      socket.send(JSON.stringify({ id: lastId, method, params, sessionId }));
    });
  const { targetInfos = [] } = await send('Target.getTargets', {});
  const pages = new Map<boolean, Page>();
  for (const { targetId, url } of targetInfos.filter(({ url }) => url.includes('index.html'))) {
    const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true });
    const evaluate = async (expression: string) => {
      const params = { expression, returnByValue: true };
      return (await send('Runtime.evaluate', params, sessionId)).result?.value;
    };
    const isLoaded = await evaluate("document.querySelector('#root > *') !== null");
    if (isLoaded && url) pages.set((await evaluate('IS_LAUNCHER')) === true, { evaluate });
  }
  const [main, launcher] = [pages.get(false), pages.get(true)];
  if (main && launcher) return { main, launcher, close: () => socket.close() };
  socket.close();
  return undefined;
}

interface Result {
  targetInfos?: { targetId: string; url: string }[];
  sessionId?: string;
  result?: { value?: unknown };
}
