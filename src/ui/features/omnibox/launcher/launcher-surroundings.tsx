import { useCallback, useEffect, useLayoutEffect } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import { useResultFocusNavigation } from '../keyboard/use-result-focus-navigation.ts';
import { useTypeahead } from '../search/use-typeahead.ts';
import { useOmniboxSurface } from '../surface.ts';
import { useOmnibox } from '../use-omnibox.ts';
import * as styles from './launcher-bar.css.ts';
import { LauncherBar } from './launcher-bar.tsx';
import { useLauncherLife } from './use-launcher-life.ts';

/** Around the other pages of the launcher, such as that of all results. */
export function LauncherSurroundings() {
  const { pathname } = useLocation();
  if (pathname === '/') return null;
  return (
    <>
      {pathname === '/search_results' && <ResultsBar />}
      <WayBack />
    </>
  );
}

/** Above the results: the query, which can be changed. */
function ResultsBar() {
  const surface = useOmniboxSurface();
  const typeahead = useTypeahead({
    surface,
    featureLine: 'search',
    actionSurfaceComponent: 'omnibox',
    veskActionSurface: 'launcher_serp',
    tashenActionSurface: 'launcher',
  });
  const omnibox = useOmnibox({ typeahead, surface });
  const { inputRef } = omnibox;
  useEffect(() => inputRef.current?.focus(), [inputRef]);
  // Or the keyboard would still be on the result that was opened last, and whoever comes back types.
  useLauncherLife({ onLeave: omnibox.takeUp });
  useResultFocusNavigation(inputRef);
  return (
    <header className={styles.abovePage}>
      <LauncherBar omnibox={omnibox} maintainUrl />
    </header>
  );
}

/** Escape and a long absence lead to where the launcher begins. */
function WayBack() {
  const navigate = useNavigate();
  const goBack = useCallback(
    () =>
      void navigate('/?resetTypeahead=true', {
        state: { doNotIntercept: true },
        // What is typed next is for the list there.
        flushSync: true,
      }),
    [navigate],
  );
  useLauncherLife({ onForget: goBack });
  // With the page itself: a key that came between the two would put the window away.
  useLayoutEffect(() => {
    // Before the window takes the key and goes away.
    const handleEscape = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
      // Escape closes the dialog above the page.
      if (document.body.classList.contains(openBodyClass)) return;
      event.preventDefault();
      goBack();
    };
    document.body.addEventListener('keydown', handleEscape);
    return () => document.body.removeEventListener('keydown', handleEscape);
  }, [goBack]);
  return null;
}
