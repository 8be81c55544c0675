import type { BrowserOptions } from '@sentry/browser';

type CreateTransport = NonNullable<BrowserOptions['transport']>;

/**
 * Takes out of recordings, and of what goes with them, what addresses tell of the user: searches stand behind
 * the question mark of our own pages, titles in the links to others. The recorder hides texts, not addresses.
 */
export function privateTransport(createTransport: CreateTransport): CreateTransport {
  return (options) => {
    const transport = createTransport(options);
    return {
      ...transport,
      send([headers, items]) {
        const cleanItems = items.map(([itemHeaders, payload]) => [
          itemHeaders,
          withoutAddresses(itemHeaders.type, payload),
        ]);
        const envelope = [headers, cleanItems];
        // The types tie each kind of payload to its headers, which stay as they are.
        return transport.send(envelope as Parameters<typeof transport.send>[0]);
      },
    };
  };
}

function withoutAddresses(type: string, payload: unknown): unknown {
  if (type === 'replay_event') return clean(payload);
  if (type !== 'replay_recording') return payload;
  // A line of headers, then the events. What can't be read could hold anything.
  const [line, events] = typeof payload === 'string' ? payload.split('\n', 2) : [];
  return `${line ?? '{}'}\n${JSON.stringify(clean(JSON.parse(events ?? '[]')))}`;
}

function clean(value: unknown): unknown {
  if (typeof value === 'string') return cleanAddress(value);
  if (Array.isArray(value)) return value.map(clean);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, clean(part)]));
}

/** Paths of our own pages tell where the user is; of other addresses not even those may leave. */
export function cleanAddress(text: string): string {
  if (/^[/#?]\S*$/.test(text) || text.startsWith(`${location.origin}/`)) {
    return text.replace(/\?.*/s, '');
  }
  return /^[a-z][a-z\d+.-]*:\/\/\S/i.test(text) || text.startsWith('mailto:') ? '[address]' : text;
}
