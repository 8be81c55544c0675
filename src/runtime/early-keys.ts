const requestName = 'vesk-early-keys';

/** Keeps the keys that are pressed while the page's own code still loads. For a script that runs before it. */
export function keepEarlyKeys(): void {
  const keys: KeyboardEvent[] = [];
  const keep = (event: KeyboardEvent) => keys.push(event);
  const handOver = (request: Event) => {
    removeEventListener('keydown', keep);
    if (request instanceof CustomEvent) request.detail.push(...keys);
  };
  addEventListener('keydown', keep);
  addEventListener(requestName, handOver, { once: true });
}

/** Gives those keys to the page, once. From then on it has to listen itself. */
export function takeEarlyKeys(): readonly KeyboardEvent[] {
  const keys: KeyboardEvent[] = [];
  dispatchEvent(new CustomEvent(requestName, { detail: keys }));
  return keys;
}
