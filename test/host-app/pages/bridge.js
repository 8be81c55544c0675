// @ts-nocheck A plain script, as the browser gets it.
const host = globalThis.vesk_host;
host.receive('greeting', (...values) => host.send('greeting', 'page', ...values));
globalThis.bridge = {
  port: host.openPort(),
  arguments: host.arguments,
  environment: host.environment,
  scriptsBefore: document.scripts.length,
};
