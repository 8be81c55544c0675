/*
 * Times calls to a service in one worker beside bare messages to another, both started from this
 * same module, where workerData picks the part. Each answer is awaited before the next call, so
 * the figures are single round trips and say nothing about calls in parallel.
 */
import { parentPort, Worker, workerData } from 'node:worker_threads';
import { createServices } from '#mesh/services.ts';
import type { Measurement } from './figure.ts';

interface BenchServices {
  counter: { next(value: number): number };
}

/** A small call to a service in another thread, beside a bare message that comes back. */
const measureServiceCall: Measurement = async () => {
  const serviceWorker = new Worker(new URL(import.meta.url), { workerData: 'service' });
  const echoWorker = new Worker(new URL(import.meta.url), { workerData: 'echo' });
  const services = createServices<BenchServices>();
  services.attachPort(serviceWorker);
  const counter = services.getp('counter');
  const call = (value: number) => counter.next(value);
  const echo = (value: number) =>
    new Promise((resolve) => {
      // Takes whatever message comes next as the answer, which holds only while one echo is under
      // way at a time.
      echoWorker.once('message', resolve);
      echoWorker.postMessage(value);
    });

  // These times are thrown away, as the first of them include the start of the threads.
  await timesOf(call);
  await timesOf(echo);
  const samples: number[] = [];
  const reference: number[] = [];
  // In turns, so that whatever else the machine does disturbs both alike.
  for (let round = 0; round < 20; round++) {
    samples.push(...(await timesOf(call)));
    reference.push(...(await timesOf(echo)));
  }
  // A running worker would keep the process alive.
  await Promise.all([serviceWorker.terminate(), echoWorker.terminate()]);
  return [
    {
      name: 'Service call between two threads and back',
      unit: 'µs',
      samples,
      reference: { name: 'Bare message', samples: reference },
      aim: 80,
    },
  ];
};
export default measureServiceCall;

async function timesOf(run: (value: number) => Promise<unknown>): Promise<number[]> {
  const times: number[] = [];
  for (let value = 0; value < 1000; value++) {
    const start = performance.now();
    await run(value);
    // From milliseconds to microseconds: 0.045 becomes 45.
    times.push((performance.now() - start) * 1000);
  }
  return times;
}

// On the main thread parentPort is null, so neither branch runs there and the module only exports
// its measurement.
if (parentPort && workerData === 'service') {
  const services = createServices<BenchServices>();
  services.provide('counter', { next: (value) => value + 1 }, { dependencies: [] });
  services.attachPort(parentPort);
} else if (parentPort && workerData === 'echo') {
  parentPort.on('message', (value) => parentPort?.postMessage(value));
}
