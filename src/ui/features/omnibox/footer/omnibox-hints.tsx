import { useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { addLinkToStackAtom } from '../launch/add-link-to-stack.ts';
import { linkOf } from '../launch/chat-sources.ts';
import type { Omnibox } from '../use-omnibox.ts';
import { chooseHints } from './choose-hints.ts';
import { ShortcutHints } from './shortcut-hints.tsx';

/** The keys that do something with the chosen row, or lead on from here. */
export function OmniboxHints({ omnibox }: { omnibox: Omnibox }) {
  const { selected, surface, typeahead } = omnibox;
  const { isDesktop } = useEnvironmentContext();
  const { settings } = useSettings('appShortcut', 'persistentAppShortcut');
  const hasStacks = useAtomValue(addLinkToStackAtom) !== undefined;
  const row = selected?.scoredResult;
  const hints = chooseHints({
    isLauncher: surface.isLauncher,
    isDesktop,
    appShortcut: settings?.appShortcut ?? '',
    persistentAppShortcut: settings?.persistentAppShortcut ?? '',
    enterActionKey: row && enterActionOf(row),
    canSummarize: selected?.summarizable === 'yes_summarizable',
    canAddToStack: hasStacks && row !== undefined && linkOf(row) !== undefined,
    canCopy: selected?.copyResult !== undefined && row?.type !== 'math-calculation',
    isAtRest: typeahead.text === '',
    width: useWindowWidth(),
  });
  return <ShortcutHints hints={hints} />;
}

/** What Enter does with a meeting; other rows say so themselves. */
export function enterActionOf(row: TypeaheadResult) {
  if (row.type !== 'calendar-event') return undefined;
  return row.result.meetingUrl ? 'join_meeting_short' : 'result_open_button_text';
}

function useWindowWidth(): number {
  const [width, setWidth] = useState(innerWidth);
  useEffect(() => {
    const follow = () => setWidth(innerWidth);
    addEventListener('resize', follow);
    return () => removeEventListener('resize', follow);
  }, []);
  return width;
}
