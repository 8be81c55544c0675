import { tagged } from '#runtime/logging/logger.ts';
import { isTextField } from '#ui/design/element/is-text-field.ts';
import type { KeyboardPlatform, KeymapGroup } from './keymaps.ts';

export type KeyHandlers<Action extends string> = {
  readonly [Name in Action]?: ((event: KeyboardEvent) => void) | undefined;
};

const log = tagged('keyboard-shortcuts');

/**
 * Runs what is bound to the pressed keys. What nothing is bound to stays with the page.
 *
 * @param platform of the desktop application; undefined elsewhere, where only keys without modifiers
 *   count, by the names that browsers give them, and keep their own effect.
 */
export function dispatchKeyboardShortcut<Action extends string>(
  event: KeyboardEvent,
  keymap: KeymapGroup<Action>,
  handlers: KeyHandlers<NoInfer<Action>>,
  platform: KeyboardPlatform | undefined,
): void {
  // The keys belong to the text that is being composed.
  if (event.isComposing) return;
  const pressed = platform ? combinationOf(event, platform) : event.key;
  const action = actionsOf(keymap).findLast((name) => keymap[name].includes(pressed));
  const handler = action && handlers[action];
  if (!handler) return;
  if (!platform) {
    handler(event);
    return;
  }
  // In a text field the key is a character.
  if (action === 'focusOmnibox' && event.target && isTextField(event.target)) return;
  event.preventDefault();
  try {
    handler(event);
  } catch (error) {
    log.warnRemoteNoPii(`Missed handler for ${action}`, error);
  }
}

function actionsOf<Action extends string>(keymap: KeymapGroup<Action>): Action[] {
  return Object.keys(keymap) as Action[];
}

/** Such as "ctrl+shift+p", whichever was pressed first. Modifiers alone are none. */
function combinationOf(event: KeyboardEvent, platform: KeyboardPlatform): string {
  const { key, metaKey, ctrlKey, altKey, shiftKey } = event;
  if (modifierKeys.has(key)) return '';
  const names = modifierNames[platform];
  return [
    metaKey && names.meta,
    ctrlKey && names.control,
    altKey && 'alt',
    shiftKey && 'shift',
    key.toLowerCase(),
  ]
    .filter(Boolean)
    .join('+');
}

const modifierKeys: ReadonlySet<string> = new Set(['Shift', 'Control', 'Alt', 'Meta']);

const modifierNames: Record<KeyboardPlatform, { meta: string; control: string }> = {
  darwin: { meta: 'command', control: 'control' },
  win32: { meta: 'super', control: 'ctrl' },
};
