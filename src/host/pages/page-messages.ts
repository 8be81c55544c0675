import type { ContextMenuRequest } from '../host.ts';

/** What a page and the host say to each other over their WebSocket. */
export type PageMessage =
  | { kind: 'channel'; channel: string; values: readonly unknown[] }
  /** The bridge script gave its port away. Then what comes out of it, then perhaps its end. */
  | { kind: 'port' }
  | { kind: 'port message'; message: unknown }
  | { kind: 'port closed' }
  | { kind: 'loaded' }
  /** The first text or image is on the screen. */
  | { kind: 'drawn' }
  | { kind: 'focus'; isFocused: boolean }
  | { kind: 'zoom'; factor: number }
  | { kind: 'open'; url: string; request: 'new window' | 'navigation' }
  | { kind: 'context menu'; request: ContextMenuRequest }
  | { kind: 'key'; key: PageKey };

export type HostMessage =
  | { kind: 'channel'; channel: string; values: readonly unknown[] }
  | { kind: 'port message'; message: unknown }
  | { kind: 'port closed' }
  /** For pages in the user's own browser: it alone can open something there. */
  | { kind: 'open'; url: string };

/** The fields of the page's keyboard event. */
export interface PageKey {
  key: string;
  code: string;
  ctrlKey: boolean;
  shiftKey: boolean;
  altKey: boolean;
  metaKey: boolean;
}

/** Close code of a page whose place another one has taken. */
export const replacedCode = 4001;

/** Close code of a page that is to wait for the next run. The reason tells how to know it, and the key. */
export const restartCode = 4002;

/** Where such a page looks whether the next run is there. */
export const returnAddress = '/host/returned';
