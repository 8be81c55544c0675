/*
 * Checks the order of tasks in the queue, that a failed one doesn't stop it, and when its length
 * is reported.
 */
import { expect, test } from 'vitest';
import { SerialQueue } from './serial-queue.ts';
import { captureCrashReports } from './testing/capture-crash-reports.ts';

test('tasks run one after the other, also after a failure', async () => {
  const queue = new SerialQueue();
  const steps: string[] = [];
  const slow = queue.add(async () => {
    steps.push('slow starts');
    await new Promise(setImmediate);
    steps.push('slow ends');
    throw new Error('slow');
  });
  // Gives the new length of the list: 3 only if both steps of the slow task came before.
  const quick = queue.add(() => steps.push('quick'));

  await expect(slow).rejects.toThrow('slow');
  expect(await quick).toBe(3);
  expect(steps).toEqual(['slow starts', 'slow ends', 'quick']);
});

test('a queue of a hundred waiting tasks is reported and goes on', async () => {
  const reports = captureCrashReports();
  const queue = new SerialQueue();
  const gate = Promise.withResolvers<void>();
  const tasks = [queue.add(() => gate.promise)];
  // The task at the gate runs, so it doesn't count as waiting. The last one added here still finds
  // 99 before it; the next finds 100 and is reported.
  for (let waiting = 0; waiting < 100; waiting++) tasks.push(queue.add(() => {}));
  expect(reports).toEqual([]);

  tasks.push(queue.add(() => {}));
  gate.resolve();

  await Promise.all(tasks);
  expect(reports).toEqual(['[storage/storage-pqueue] high queue length: 100']);
});
