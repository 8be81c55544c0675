/**
 * The thread that holds the shortcuts' keys, on a connection to the display of its own. It loads as little as
 * it can, for it is there all the time. The display's name is its `workerData`.
 */
import { parentPort, workerData } from 'node:worker_threads';
import type { ShortcutResult } from '../../../host.ts';
import { openX11Connection } from '../../x11/connection.ts';
import type { Accelerator } from '../keyboard/accelerator.ts';
import { createKeyGrabs } from './key-grabs.ts';

export type ShortcutOrder =
  | { type: 'take'; id: number; accelerator: Accelerator }
  | { type: 'give back'; labels: readonly string[] }
  /** What the keys with that number have to do is still being done. */
  | { type: 'working'; id: number }
  /** What the keys with that number had to do is done. */
  | { type: 'answered'; id: number };

export type ShortcutNews =
  | { type: 'taken'; id: number; result: ShortcutResult }
  | { type: 'pressed'; id: number; label: string };

const port = parentPort;
if (!port) throw new Error('This runs only as a thread');
const tell = (news: ShortcutNews) => port.postMessage(news);

const presses = new Map<number, { finish: () => void; isWorking: () => void }>();
let lastPress = 0;
const connection = await openX11Connection(String(workerData));
const grabs = createKeyGrabs(connection, (label, isWorking) => {
  const { promise, resolve: finish } = Promise.withResolvers<void>();
  lastPress += 1;
  presses.set(lastPress, { finish, isWorking });
  tell({ type: 'pressed', id: lastPress, label });
  return promise;
});
// Who started us may start another one.
void connection.closed.then(() => process.exit());

port.on('message', (order: ShortcutOrder) => {
  if (order.type === 'take') {
    const { id, accelerator } = order;
    grabs.take(accelerator).then(
      (result) => tell({ type: 'taken', id, result }),
      () => tell({ type: 'taken', id, result: 'not available' }),
    );
  } else if (order.type === 'give back') grabs.giveBack(order.labels);
  else if (order.type === 'working') presses.get(order.id)?.isWorking();
  else {
    presses.get(order.id)?.finish();
    presses.delete(order.id);
  }
});
