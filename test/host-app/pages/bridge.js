// @ts-nocheck A plain script, as the browser gets it.
const host = globalThis.vesk_host;
const channel = new MessageChannel();
host.transferPort(channel.port2);
host.receive('greeting', (...values) => host.send('greeting', 'page', ...values));
globalThis.bridge = {
  port: channel.port1,
  arguments: host.arguments,
  environment: host.environment,
  scriptsBefore: document.scripts.length,
};
