import { useEffect } from 'react';
import { OmniboxDictation } from '#ui/features/dictation/entry.ts';
import { OmniboxHints } from '../footer/omnibox-hints.tsx';
import { NoResultsForQuery } from '../list/no-results.tsx';
import { OmniboxList } from '../list/omnibox-list.tsx';
import { SidePreview } from '../list/side-preview.tsx';
import { refreshMeetings } from '../search/calendar-events.ts';
import { useTypeahead } from '../search/use-typeahead.ts';
import { useResetTypeaheadParam } from '../search/use-url-requests.ts';
import { useOmniboxSurface } from '../surface.ts';
import { useOmnibox } from '../use-omnibox.ts';
import { LauncherBar } from './launcher-bar.tsx';
import * as styles from './launcher-page.css.ts';
import { useLauncherLife } from './use-launcher-life.ts';

/** The small window that the shortcut calls up: type, press Enter, and the right thing opens. */
export function LauncherPage() {
  const surface = useOmniboxSurface();
  const typeahead = useTypeahead({
    surface,
    featureLine: 'search',
    actionSurfaceComponent: 'omnibox',
    veskActionSurface: 'launcher',
    tashenActionSurface: 'launcher',
  });
  const omnibox = useOmnibox({ typeahead, surface });
  const { inputRef, results } = omnibox;
  useResetTypeaheadParam(typeahead.reset);
  useEffect(() => inputRef.current?.focus(), [inputRef]);
  useEffect(refreshMeetings, []);
  useLauncherLife({
    onShow() {
      typeahead.search.reload({ isNewVisit: true });
      refreshMeetings();
    },
    // Not when it comes up: by then the first letters of the next text may stand there.
    onLeave: omnibox.takeUp,
    onForget: typeahead.reset,
  });
  const isEmpty = results.length === 0 && typeahead.isAnswered && typeahead.text.trim() !== '';

  return (
    <div className={styles.launcher}>
      <LauncherBar omnibox={omnibox}>
        <OmniboxDictation isCompact omnibox={omnibox} />
      </LauncherBar>
      <div className={styles.body}>
        {isEmpty ? (
          <NoResultsForQuery query={typeahead.text} />
        ) : (
          <>
            <OmniboxList omnibox={omnibox} />
            <SidePreview omnibox={omnibox} />
          </>
        )}
      </div>
      <OmniboxHints omnibox={omnibox} />
    </div>
  );
}
