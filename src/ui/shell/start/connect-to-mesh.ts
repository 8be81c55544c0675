import { attachPort } from '#mesh/services.ts';
import { portRequestSource } from '#runtime/agreed-names.ts';

/**
 * Asks the bridge for the page's port to the main process. Only the first answer from this very page
 * counts: whoever has the port can call every service.
 */
export function connectToMesh(): void {
  const attach = ({ data, origin, ports, source }: MessageEvent) => {
    const isOwn = source === window && origin === location.origin;
    if (!isOwn || data?.source !== 'tessel-preload') return;
    const [port] = ports;
    if (!port) return;
    removeEventListener('message', attach);
    attachPort(port);
  };
  addEventListener('message', attach);
  postMessage({ source: portRequestSource }, location.origin);
}
