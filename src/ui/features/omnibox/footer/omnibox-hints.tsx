/*
 * Gathers what is known of the chosen row, the surface, the settings and the window, lets
 * chooseHints pick the hints and has them drawn. A press on one becomes a keydown event on the
 * input, so it takes the same path as the real key.
 */
import { useAtomValue } from 'jotai';
import { getNearestPlatform, isWithoutDisplay } from '#runtime/environment.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { useWindowWidth } from '#ui/design/breakpoints/window-size.ts';
import { anchorElement } from '#ui/design/overlay/anchor.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { addLinkToStackAtom } from '../launch/add-link-to-stack.ts';
import { linkOf } from '../launch/chat-sources.ts';
import type { OmniboxSurface } from '../surface.ts';
import type { Omnibox } from '../use-omnibox.ts';
import { chooseHints } from './choose-hints.ts';
import { TypeaheadShortcutHints } from './typeahead-shortcut-hints.tsx';

/** The keys that do something with the chosen row, or lead on from here. */
export function OmniboxHints({ omnibox }: { omnibox: Omnibox }) {
  const { selected, surface, typeahead } = omnibox;
  const { isDesktop } = useEnvironmentContext();
  const { settings } = useSettings('appShortcut', 'persistentAppShortcut');
  const hasStacks = useAtomValue(addLinkToStackAtom) !== undefined;
  const row = selected?.scoredResult;
  // Missing settings count as empty shortcuts, for which chooseHints has no hint. A stack needs
  // both somebody to ask and a row with a link. A calculation is left out of copying, since that
  // hint speaks of a link.
  const hints = chooseHints({
    isLauncher: surface.isLauncher,
    isDesktop: isDesktop && !isWithoutDisplay(),
    appShortcut: settings?.appShortcut ?? '',
    persistentAppShortcut: settings?.persistentAppShortcut ?? '',
    enterActionKey: row && enterActionLabel(row, surface),
    canSummarize: selected?.summarizable === 'yes_summarizable',
    canAddToStack: hasStacks && row !== undefined && linkOf(row) !== undefined,
    canCopy: selected?.copyResult !== undefined && row?.type !== 'math-calculation',
    isAtRest: typeahead.text === '',
    width: useWindowWidth(),
  });
  return (
    <TypeaheadShortcutHints
      hints={hints}
      onPress={({ keys }) => pressKeys(anchorElement(omnibox.inputRef), keys)}
    />
  );
}

/** The field has the keys: what they do there stays in one place. */
function pressKeys(field: Element | null, keys: string): void {
  const isMac = getNearestPlatform() === 'darwin';
  const hasModifier = keys.startsWith('CommandOrControl+');
  // 'CommandOrControl+G' becomes the key 'G' with metaKey on darwin and ctrlKey elsewhere, so the
  // handler gets a capital without shiftKey. The event has to bubble, because React listens at the
  // root and not on the input.
  const event = new KeyboardEvent('keydown', {
    key: keys.split('+').at(-1) ?? '',
    bubbles: true,
    cancelable: true,
    metaKey: hasModifier && isMac,
    ctrlKey: hasModifier && !isMac,
  });
  // Handlers run before this returns. Without a field the press does nothing.
  field?.dispatchEvent(event);
}

/** What Enter does, where neither the row nor its other keys say so. */
function enterActionLabel(row: TypeaheadResult, { isLauncher, isModal }: OmniboxSurface) {
  // In the launcher an event with a meetingUrl is joined, and one without is opened.
  if (isLauncher && row.type === 'calendar-event') {
    return row.result.meetingUrl ? 'join_meeting_short' : 'result_open_button_text';
  }
  if (isModal && row.type === 'suggested-query') return 'omnibox_submit_search';
  if (isModal && row.type === 'ask-user-query') return 'omnibox_mode_ask';
  // Without a label chooseHints leaves out the hint for Enter, which keeps its room for the
  // others.
  return undefined;
}
