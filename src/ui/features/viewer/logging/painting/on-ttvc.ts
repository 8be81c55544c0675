import { getNetworkIdleObservable } from './network-idle.ts';

export interface VisuallyComplete {
  /** Milliseconds from the begin of the measurement to the last change that could be seen. */
  duration: number;
  detail: {
    /** "script" when the page itself was there before. */
    navigationType: 'script' | 'navigate';
    /** Something was still being loaded when nobody waited for it any more. */
    didNetworkTimeOut: boolean;
  };
}

/** Milliseconds without a change after which nothing more is expected. */
const idleTimeout = 200;

/**
 * Measures from now on when what comes on screen is complete, and tells it once. Whoever does something
 * meanwhile changes the page himself: then there is nothing to tell.
 */
export function onTTVC(callback: (measurement: VisuallyComplete) => void): () => void {
  const network = getNetworkIdleObservable();
  network.resetDidNetworkTimeOut();
  const isInPage = document.readyState === 'complete';
  const start = isInPage ? performance.now() : 0;
  let lastChange = performance.now();
  let timer: ReturnType<typeof setTimeout> | undefined;

  const settle = () => {
    clearTimeout(timer);
    if (network.isIdle) timer = setTimeout(tell, idleTimeout);
  };
  const change = () => {
    lastChange = performance.now();
    settle();
  };
  const tell = () => {
    stop();
    const { didNetworkTimeOut } = network;
    const navigationType = isInPage ? 'script' : 'navigate';
    callback({ duration: lastChange - start, detail: { navigationType, didNetworkTimeOut } });
  };
  const observer = new MutationObserver((records) => {
    if (records.some(({ target }) => isOnScreen(target))) change();
  });
  const ends = new AbortController();
  const stop = () => {
    clearTimeout(timer);
    observer.disconnect();
    ends.abort();
    unsubscribe();
    unwatch();
  };
  const unwatch = network.watchPage();
  const unsubscribe = network.subscribe(settle);
  const { signal } = ends;
  observer.observe(document.body, {
    childList: true,
    subtree: true,
    characterData: true,
    attributes: true,
    attributeFilter: ['class', 'style', 'src', 'hidden'],
  });
  document.addEventListener('load', change, { capture: true, signal });
  for (const name of ['pointerdown', 'keydown', 'wheel', 'visibilitychange']) {
    document.addEventListener(name, stop, { capture: true, passive: true, signal });
  }
  settle();
  return stop;
}

function isOnScreen(node: Node): boolean {
  const element = node instanceof Element ? node : node.parentElement;
  if (!element) return false;
  const { top, bottom, left, right } = element.getBoundingClientRect();
  const { innerWidth, innerHeight } = window;
  return bottom > 0 && right > 0 && top < innerHeight && left < innerWidth && bottom > top;
}
