import { portRequestSource } from '#runtime/agreed-names.ts';

/**
 * The page's only door to the main process: it hands the page one end of a channel whose other end
 * goes to the main process. The page asks for its end once it listens.
 */
const host = globalThis.vesk_host;
if (!host) throw new Error('The bridge script runs only in windows of the application');

const channel = new MessageChannel();
host.transferPort(channel.port2);

addEventListener('message', ({ data, source }) => {
  if (source !== window || data?.source !== portRequestSource) return;
  postMessage({ source: 'tessel-preload' }, '*', [channel.port1]);
});
