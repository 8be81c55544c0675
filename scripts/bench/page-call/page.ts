/*
 * Measures, inside the page, calls to the counter of the main process and bare echoes, and reports
 * both lists together at the end. It starts by itself when the script is loaded.
 */
import { createServices } from '#mesh/services.ts';
import type { PageCallServices } from './contract.ts';

/** A page's clock is too coarse for a single call. */
const callsPerSample = 10;
const samplesPerTurn = 10;

const host = globalThis.vesk_host;
if (!host) throw new Error('This runs only in a window of the host');

const services = createServices<PageCallServices>();
services.attachPort(host.openPort());
const counter = services.getp('counter');
const call = (value: number) => counter.next(value);
/**
 * Holds one waiting echo only, so the next may be sent only after the last has come back; timesOf
 * sees to that.
 */
let echoed: (value: unknown) => void = () => {};
host.receive('echo', (value) => echoed(value));
const echo = (value: number) =>
  new Promise((resolve) => {
    echoed = resolve;
    host.send('echo', value);
  });

async function measure() {
  // The first times of both are thrown away, so that starting up doesn't count.
  await timesOf(call);
  await timesOf(echo);
  const calls: number[] = [];
  const echoes: number[] = [];
  // In turns, so that whatever else the machine does disturbs both alike.
  for (let turn = 0; turn < 10; turn += 1) {
    calls.push(...(await timesOf(call)));
    echoes.push(...(await timesOf(echo)));
  }
  await services.getp('results').report({ calls, echoes });
}

async function timesOf(run: (value: number) => Promise<unknown>): Promise<number[]> {
  const times: number[] = [];
  for (let sample = 0; sample < samplesPerTurn; sample += 1) {
    const start = performance.now();
    for (let value = 0; value < callsPerSample; value += 1) await run(value);
    // Milliseconds for ten calls become microseconds for one: 3.2 ms gives 320.
    times.push(((performance.now() - start) * 1000) / callsPerSample);
  }
  return times;
}

void measure();
