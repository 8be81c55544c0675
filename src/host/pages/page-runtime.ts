import type { PageBridgeHost } from '../page-bridge.ts';
import type { HostMessage, PageKey, PageMessage } from './page-messages.ts';
import type { Encoded, StructuredCodec } from './structured-codec.ts';

export interface PageRuntimeOptions {
  windowId: number;
  /** Title for pages that have none. */
  title: string;
  arguments: readonly string[];
  environment: Readonly<Record<string, string>>;
  /** Origin of pages in our own windows. Elsewhere the user's own browser keeps its habits. */
  embeddedOrigin: string;
  /** Pixels for each unit of a page that isn't zoomed, in our own windows. */
  scaleFactor: number;
  replacedCode: number;
  restartCode: number;
  /** Path at which the next run proves that it is ours. */
  returnAddress: string;
}

/**
 * Connects a page with the host, and keeps the browser from doing in our windows what only browsers
 * do: leave the page, open tabs, answer keys that are ours.
 *
 * Only the text of this function gets to the page, so it can use nothing from outside itself but
 * types and what browsers have. It runs before the page's own scripts and returns what the bridge
 * script works with.
 */
export function runPageRuntime(
  codec: StructuredCodec,
  options: PageRuntimeOptions,
): PageBridgeHost {
  const isEmbedded = location.origin === options.embeddedOrigin;
  const channels = new Map<string, Set<(...values: unknown[]) => void>>();
  const waiting: Encoded[] = [];
  let port: ReturnType<typeof createPort> | undefined;

  const address = `${location.origin.replace(/^http/, 'ws')}/host/link?window=${options.windowId}`;
  const socket = new WebSocket(address);
  socket.binaryType = 'arraybuffer';
  socket.onopen = () => {
    for (const message of waiting.splice(0)) socket.send(message);
  };
  socket.onmessage = ({ data }) => {
    for (const message of codec.decodeAll(data)) receive(message as HostMessage);
  };
  socket.onclose = ({ code, reason }) => {
    port?.ended();
    if (!isEmbedded && code === options.replacedCode) {
      isLeaving = true;
      location.replace('/host/replaced');
    }
    // The application starts itself again.
    else if (!isEmbedded && code === options.restartCode) void waitForNextRun(reason);
    // Connects again, or shows that nobody is there any more.
    else if (!isEmbedded) location.reload();
    else if (code !== options.replacedCode) void returnToHost();
  };

  /**
   * The part of the browser that holds connections and sessions has ended, and comes back by itself.
   * The host lets us in again once we have asked in vain.
   */
  async function returnToHost() {
    const mayEnter = () =>
      fetch(location.href, { method: 'HEAD', cache: 'no-store' }).then(
        ({ ok }) => ok,
        () => false,
      );
    while (!(await mayEnter())) await new Promise((resolve) => setTimeout(resolve, 100));
    location.reload();
  }

  /** Whoever else answers at this address meanwhile learns nothing from us: no cookie, and no key. */
  async function waitForNextRun(reason: string) {
    const [proof, key] = reason.split(' ');
    // Nobody would get what is typed here.
    document.documentElement.inert = true;
    const limit = performance.now() + 60_000;
    const isBack = () =>
      fetch(options.returnAddress, { credentials: 'omit', cache: 'no-store' }).then(
        async (response) => (await response.text()) === proof,
        () => false,
      );
    while (!(await isBack())) {
      // It has another port now, and has told the address where it was started.
      if (performance.now() > limit) return location.reload();
      await new Promise((resolve) => setTimeout(resolve, 250));
    }
    isLeaving = true;
    location.replace(`/?key=${key}`);
  }

  const send: (message: PageMessage) => void = codec.createSender((encoded) => {
    if (socket.readyState === WebSocket.OPEN) socket.send(encoded);
    else if (socket.readyState === WebSocket.CONNECTING) waiting.push(encoded);
  });

  function receive(message: HostMessage) {
    switch (message.kind) {
      case 'channel':
        for (const listener of [...(channels.get(message.channel) ?? [])]) {
          listener(...message.values);
        }
        break;
      case 'port message':
        port?.received(message.message);
        break;
      case 'port closed':
        port?.ended();
        break;
      case 'open':
        openWindow(message.url, '_blank', 'noopener');
        break;
      default:
        message satisfies never;
    }
  }

  /**
   * A port of the browser that we speak for. Another one behind it would cost each call a quarter of
   * its time, and nobody would learn there of values that can't be sent.
   */
  function createPort() {
    const { port1 } = new MessageChannel();
    /** Present until somebody listens. */
    let arrived: Event[] | undefined = [];
    let isOpen = true;
    const deliver = (event: Event) => {
      if (arrived) arrived.push(event);
      else port1.dispatchEvent(event);
    };
    const end = () => {
      if (isOpen) deliver(new Event('close'));
      isOpen = false;
    };
    Object.assign(port1, {
      postMessage(message: unknown) {
        if (isOpen) send({ kind: 'port message', message });
      },
      start() {
        // Later, as with other ports: whoever starts one is still at work.
        queueMicrotask(() => {
          const events = arrived ?? [];
          arrived = undefined;
          for (const event of events) port1.dispatchEvent(event);
        });
      },
      close() {
        if (isOpen) send({ kind: 'port closed' });
        end();
      },
    });
    return {
      port: port1,
      received(data: unknown) {
        if (isOpen) deliver(new MessageEvent('message', { data }));
      },
      ended: end,
    };
  }

  addEventListener('load', () => {
    document.title ||= options.title;
    send({ kind: 'loaded' });
  });
  const paints = new PerformanceObserver((list) => {
    if (list.getEntriesByName('first-contentful-paint').length === 0) return;
    paints.disconnect();
    send({ kind: 'drawn' });
  });
  paints.observe({ type: 'paint', buffered: true });
  const sendFocus = () => send({ kind: 'focus', isFocused: document.hasFocus() });
  addEventListener('focus', sendFocus);
  addEventListener('blur', sendFocus);
  if (document.hasFocus()) sendFocus();

  /**
   * Calls back after all listeners of the page, if they left the event to the browser. The listener
   * is added while the event is on its way down, and so stands last when it comes up again.
   */
  function whenUnhandled<Type extends keyof WindowEventMap>(
    type: Type,
    listener: (event: WindowEventMap[Type]) => void,
  ) {
    const last = (event: WindowEventMap[Type]) => {
      if (!event.defaultPrevented) listener(event);
    };
    addEventListener(type, () => addEventListener(type, last, { once: true }), { capture: true });
  }

  // Links, windows and navigation: the host hears of them, and the page stays where it is.
  const openWindow = window.open.bind(window);
  window.open = (url) => {
    if (url) send({ kind: 'open', url: new URL(url, location.href).href, request: 'new window' });
    return null;
  };
  const followLink = (event: MouseEvent) => {
    const link = event.composedPath().find((element) => element instanceof HTMLAnchorElement);
    if (!link?.href || link.hasAttribute('download') || event.button === 2) return;
    const isElsewhere =
      (link.target !== '' && link.target !== '_self') ||
      event.button === 1 ||
      event.ctrlKey ||
      event.metaKey ||
      event.shiftKey;
    const isOnThisPage = link.href.split('#')[0] === location.href.split('#')[0];
    if (isOnThisPage && !isElsewhere) return;
    event.preventDefault();
    send({ kind: 'open', url: link.href, request: isElsewhere ? 'new window' : 'navigation' });
  };
  whenUnhandled('click', followLink);
  whenUnhandled('auxclick', followLink);
  let isReloading = false;
  /** Whether the page gives way to one of the host's own. */
  let isLeaving = false;
  window.navigation?.addEventListener('navigate', (event) => {
    const { destination, downloadRequest, navigationType } = event;
    if (destination.sameDocument || downloadRequest !== null) return;
    isReloading = /reload|traverse/.test(navigationType);
    if (isReloading || isLeaving || !event.cancelable) return;
    event.preventDefault();
    send({ kind: 'open', url: destination.url, request: 'navigation' });
  });

  const isEditable = (element: EventTarget | undefined) =>
    element instanceof HTMLElement &&
    (element.isContentEditable || element.matches('input, textarea')) &&
    !element.matches(':read-only:not([contenteditable])');

  if (isEmbedded) {
    // Closing the window asks us first, and we hide it instead. A page may load itself again.
    addEventListener('beforeunload', (event) => {
      if (!isReloading) event.preventDefault();
    });

    // A file or link that is dropped beside its aim would replace the page.
    for (const type of ['dragover', 'drop'] as const) {
      whenUnhandled(type, (event) => {
        const [element] = event.composedPath();
        if (isEditable(element)) return;
        event.preventDefault();
        if (event.dataTransfer) event.dataTransfer.dropEffect = 'none';
      });
    }

    whenUnhandled('contextmenu', (event) => {
      event.preventDefault();
      const path = event.composedPath();
      const [element] = path;
      const link = path.find((item) => item instanceof HTMLAnchorElement);
      const isField = element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;
      const selectionText =
        isField && element.type !== 'password'
          ? element.value.slice(element.selectionStart ?? 0, element.selectionEnd ?? 0)
          : String(getSelection() ?? '');
      send({
        kind: 'context menu',
        request: {
          x: event.clientX,
          y: event.clientY,
          isEditable: isEditable(element),
          selectionText,
          linkUrl: link?.href ?? '',
        },
      });
    });

    whenUnhandled('keydown', (event) => {
      const { key, code, ctrlKey, shiftKey, altKey, metaKey } = event;
      const isTyped = event.isComposing || event.getModifierState('AltGraph');
      // With these of the number pad the host itself makes the browser zoom.
      const isZoom = ctrlKey && /^Numpad(Add|Subtract)$/.test(code);
      // With Shift, Escape opens the browser's list of processes.
      const isCommand = ctrlKey || altKey || metaKey || /^F\d+$/.test(key);
      if (isTyped || isZoom || !(isCommand || (shiftKey && key === 'Escape'))) return;
      if (!isEditingKey(event)) event.preventDefault();
      // As the mouse's buttons for it do. The browser itself would pass over pages that nobody has touched.
      const step = { ArrowLeft: -1, ArrowRight: 1 }[key];
      if (step && altKey && !ctrlKey && !shiftKey && !metaKey) return history.go(step);
      const pressed: PageKey = { key, code, ctrlKey, shiftKey, altKey, metaKey };
      if (!['Control', 'Shift', 'Alt', 'Meta'].includes(key)) send({ kind: 'key', key: pressed });
    });

    let pixelRatio = options.scaleFactor;
    const sendZoom = () => {
      if (devicePixelRatio === pixelRatio) return;
      pixelRatio = devicePixelRatio;
      send({ kind: 'zoom', factor: pixelRatio / options.scaleFactor });
    };
    addEventListener('resize', sendZoom);
    sendZoom();

    // The browser zooms by Control and wheel. Listening for the wheel makes scrolling wait for the
    // page, so we do it only while the key is down.
    const preventZoom = (event: WheelEvent) => {
      if (event.ctrlKey) event.preventDefault();
    };
    addEventListener('keydown', ({ key }) => {
      if (key === 'Control') addEventListener('wheel', preventZoom, { passive: false });
    });
    addEventListener('keyup', ({ key }) => {
      if (key === 'Control') removeEventListener('wheel', preventZoom);
    });
    addEventListener('blur', () => removeEventListener('wheel', preventZoom));
  }

  /** Keys with which the browser edits text, as it should. */
  function isEditingKey({ key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent) {
    const editing =
      /^([acvxyz]|Arrow(Left|Right|Up|Down)|Home|End|Backspace|Delete|Insert|Enter)$/i;
    // With Shift some open its own windows. In one of them all that our pages keep could be deleted.
    const isForBrowser = shiftKey && /^([ac]|Delete)$/i.test(key);
    return (ctrlKey || metaKey) && !altKey && editing.test(key) && !isForBrowser;
  }

  return {
    arguments: options.arguments,
    environment: options.environment,
    send: (channel, ...values) => send({ kind: 'channel', channel, values }),
    receive(channel, listener) {
      const listeners = channels.get(channel) ?? new Set();
      channels.set(channel, listeners.add(listener));
      return () => listeners.delete(listener);
    },
    openPort() {
      port = createPort();
      send({ kind: 'port' });
      return port.port;
    },
  };
}
