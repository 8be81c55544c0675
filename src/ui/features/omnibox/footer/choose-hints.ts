import type { PlainMessageKey } from '#i18n/i18n.ts';

/** A key and what it does at the moment. */
export interface Hint {
  id: string;
  /** In the names of `CommandOrControl+Alt+V`, or something to type. */
  keys: string;
  labelKey: PlainMessageKey;
  /** The hint is about the chosen row: a press on the hint does the same. */
  isForRow?: true;
}

export interface HintOptions {
  isLauncher: boolean;
  isDesktop: boolean;
  /** Shortcuts as the user has set them; empty for none. */
  appShortcut: string;
  persistentAppShortcut: string;
  /** What Enter does with the chosen row, where that needs a word. */
  enterActionKey: PlainMessageKey | undefined;
  canSummarize: boolean;
  canAddToStack: boolean;
  canCopy: boolean;
  /** Nothing is typed yet. */
  isAtRest: boolean;
  /** Pixels. */
  width: number;
}

/** Pixels that a hint needs. */
const hintWidth = 200;

/** What the footer tells. Where there is no room for all, the last ones say more. */
export function chooseHints(options: HintOptions): Hint[] {
  const { isLauncher, isDesktop, appShortcut, persistentAppShortcut, enterActionKey } = options;
  const { canSummarize, canAddToStack, canCopy, isAtRest, width } = options;
  const hasOwnActions = canSummarize || canAddToStack || canCopy;
  const hints: (Hint | false | undefined)[] = [
    enterActionKey && {
      id: 'enterAction',
      keys: 'enter',
      isForRow: true,
      labelKey: enterActionKey,
    },
    isLauncher &&
      !hasOwnActions &&
      persistentAppShortcut !== '' && {
        id: 'dualModePersistent',
        keys: persistentAppShortcut,
        labelKey: 'open_persistent_app',
      },
    isDesktop &&
      !isLauncher &&
      !hasOwnActions &&
      appShortcut !== '' && {
        id: 'dualModeLauncher',
        keys: appShortcut,
        labelKey: 'app_shortcut_launcher',
      },
    canSummarize && {
      id: 'summarize',
      keys: 'CommandOrControl+S',
      isForRow: true,
      labelKey: 'summarizable_reason_yes_summarizable',
    },
    canAddToStack && {
      id: 'addToStack',
      keys: 'CommandOrControl+G',
      isForRow: true,
      labelKey: 'add_to_stack',
    },
    canCopy && {
      id: 'copyLink',
      keys: 'CommandOrControl+C',
      isForRow: true,
      labelKey: 'copy_link',
    },
    isAtRest && { id: 'typeaheadCreate', keys: '/new', labelKey: 'typeahead_shortcut_create' },
  ];
  const shown = hints.filter((hint): hint is Hint => Boolean(hint));
  const room = Math.floor(width / hintWidth);
  return room > 0 ? shown.slice(-room) : [];
}
