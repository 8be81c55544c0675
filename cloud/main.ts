/**
 * A cloud in a process of its own:
 *
 *     node cloud/main.ts --port=4000 --file=cloud.sqlite --items=20000
 *
 * Without a file, it forgets everything when it ends.
 */
import { parseArgs } from 'node:util';
import type { StartedCloud } from './start-cloud.ts';

const { values } = parseArgs({
  options: {
    port: { type: 'string' },
    file: { type: 'string' },
    items: { type: 'string' },
  },
});
const { runCloud } = await import('./run-cloud.ts');
const cloud = await runCloud({
  port: values.port === undefined ? undefined : Number(values.port),
  file: values.file,
  workspaceItems: values.items === undefined ? undefined : Number(values.items),
  controlSecret: process.env.VESK_CLOUD_CONTROL_SECRET,
});

const end = async () => {
  await cloud.close();
  process.exit();
};
process.once('SIGINT', end);
process.once('SIGTERM', end);
if (process.send) {
  // Whoever started this is gone, or wants it to end.
  process.once('disconnect', end);
  const { origin, wasDamaged } = cloud;
  const started: StartedCloud = { origin, wasDamaged };
  process.send(started);
} else {
  console.log(`The cloud is at ${cloud.origin}`);
}
