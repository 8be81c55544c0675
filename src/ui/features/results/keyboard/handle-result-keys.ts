import type { KeyboardEvent } from 'react';
import { getNearestPlatform } from '#runtime/environment.ts';
import { moveBetweenResults } from '../row/result-focus.ts';
import { dispatchKeyboardShortcut, type KeyHandlers } from './dispatch-keyboard-shortcut.ts';
import { buildKeymaps, type Keymaps } from './keymaps.ts';

/** What the keys do on a result, however it is drawn. The arrows lead to the others. */
export function handleResultKeys(
  event: KeyboardEvent,
  handlers: KeyHandlers<keyof Keymaps['resultItem']>,
): void {
  const platform = getNearestPlatform();
  const { resultItem } = buildKeymaps(platform, true);
  const moves = {
    moveUp: () => void moveBetweenResults(-1),
    moveDown: () => void moveBetweenResults(1),
  };
  dispatchKeyboardShortcut(event.nativeEvent, resultItem, { ...moves, ...handlers }, platform);
}
