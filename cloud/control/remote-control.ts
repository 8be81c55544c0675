/*
 * Carries control calls between processes as POST requests, with the method's name in the path and
 * its arguments as a JSON array. `connectControl` turns any method name into such a request, and
 * `controlPages` finds the method and wraps what it returns in `result`. Both ends share the
 * address and the header's name, and arguments and results must survive JSON.
 */
import { CloudError } from '../cloud-error.ts';
import type { PageHandler } from '../cloud-part.ts';
import type { CloudControl } from './cloud-control.ts';

const address = '/control/';
const secretHeader = 'x-control-secret';

/** The control of a cloud in another process. */
export function connectControl(origin: string, secret: string): CloudControl {
  // The methods exist only as names, so a new one in `CloudControl` needs no change here. With a
  // function as `then`, `await` would take the control for a promise and call it.
  return new Proxy({} as CloudControl, {
    // Not a promise, whoever asks.
    get: (_, method) =>
      method === 'then' ? undefined : (...args: unknown[]) => call(method, args),
  });

  async function call(method: string | symbol, args: unknown[]): Promise<unknown> {
    const response = await fetch(`${origin}${address}${String(method)}`, {
      method: 'POST',
      headers: { [secretHeader]: secret },
      body: JSON.stringify(args),
    });
    if (!response.ok) throw new Error(`${String(method)}: ${await response.text()}`);
    // A method that returns nothing arrives as `{}`, because JSON drops undefined.
    const { result }: { result?: unknown } = await response.json();
    return result;
  }
}

/** The other end of `connectControl`. Who knows the secret may do everything. */
export function controlPages(control: CloudControl, secret: string): Record<string, PageHandler> {
  const methods = new Map<string, (...args: never[]) => Promise<unknown>>(Object.entries(control));
  return {
    [address]: async (request, { headers }) => {
      if (headers.get(secretHeader) !== secret) {
        throw new CloudError('wrong_control_secret', 403);
      }
      // "/control/clearFaults" leaves "clearFaults".
      const method = methods.get(new URL(request.url).pathname.slice(address.length));
      if (!method) throw new CloudError('unknown_control_method', 404);
      const args: unknown = await request.json();
      const result = await method(...(args as never[]));
      return Response.json({ result });
    },
  };
}
