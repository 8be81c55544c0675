import type { PageHandler } from '../cloud-part.ts';
import type { Flags } from './flags.ts';

/** The addresses that the experiment kit asks. Each ends with the key of an application. */
export function flagPages(flags: Flags): Record<string, PageHandler> {
  return {
    '/api/features/': () =>
      Response.json(flags.payload, {
        headers: { 'x-sse-support': 'enabled', 'cache-control': 'no-store' },
      }),
    /** Stays open, and sends all definitions after every change. */
    '/sub/': () =>
      new Response(changes(flags), { headers: { 'content-type': 'text/event-stream' } }),
  };
}

function changes(flags: Flags): ReadableStream<Uint8Array> {
  const encoder = new TextEncoder();
  let unfollow = () => {};
  return new ReadableStream({
    start(controller) {
      const send = (text: string) => controller.enqueue(encoder.encode(text));
      unfollow = flags.follow(() => {
        send(`event: features\ndata: ${JSON.stringify(flags.payload)}\n\n`);
      });
      // A comment: only with the first bytes does the client know that it is connected.
      send(': connected\n\n');
    },
    cancel: () => unfollow(),
  });
}
