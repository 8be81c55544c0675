import { type PageRuntimeOptions, runPageRuntime } from './page-runtime.ts';
import { createStructuredCodec } from './structured-codec.ts';

/**
 * The script that a page runs before its own: the connection with the host, then the window's
 * bridge script, which alone gets to use it.
 *
 * The functions are sent as texts. So they are checked and tested like everything else here and need
 * no build of their own.
 */
export function pageScript(options: PageRuntimeOptions, bridgeScript: string): string {
  return `{
globalThis.vesk_host = (${runPageRuntime})((${createStructuredCodec})(), ${JSON.stringify(options)});
try {
${bridgeScript}
} finally {
  delete globalThis.vesk_host;
}
}`;
}
