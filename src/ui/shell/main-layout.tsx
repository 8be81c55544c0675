import { useAtomValue } from 'jotai';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { Outlet, useLocation, useNavigate } from 'react-router';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import { useNoticesOver } from '#ui/design/snackbar/use-notices-over.ts';
import { GlobalBanners } from './banners/global-banners.tsx';
import { DesktopDragBar } from './drag-bar.tsx';
import { resetFeedbackParams } from './feedback/feedback-parameters.ts';
import { HostedWindowNote } from './hosted-window-note.tsx';
import * as styles from './main-layout.css.ts';
import { CorvaneSidePanel } from './navigation/corvane-side-panel.tsx';
import { GlobalNavigation } from './navigation/global-navigation.tsx';
import { navigationFormAtom } from './navigation/navigation-state.ts';
import { usePageScrolled } from './state/page-scroll.ts';
import { usePageAnnounced } from './state/use-page-announced.ts';

/** The main window: the navigation, the page, and at the right what the page shows beside itself. */
export function MainLayout() {
  useHomeOnEscape();
  const location = useLocation();
  const pageRef = useRef<HTMLElement>(null);
  usePageScrolled(pageRef);
  usePageAnnounced(pageRef);
  useNoticesOver(pageRef);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever goes somewhere begins at its top.
  useEffect(() => {
    // Browsers have begun to return a promise here, which no effect may pass on.
    void pageRef.current?.scrollTo(0, 0);
  }, [location]);
  // Before the new page adds its own.
  useLayoutEffect(() => resetFeedbackParams({ path: location.pathname }), [location.pathname]);
  // The contents of these pages change in height while they are used.
  const hasStableGutter = /^\/(settings|agents|search_results)/.test(location.pathname);
  return (
    <div className={styles.layout} data-navigation={useAtomValue(navigationFormAtom)}>
      <GlobalNavigation />
      <div className={styles.content}>
        {isEmbeddedDesktopExperience() && <DesktopDragBar height={30} />}
        <GlobalBanners />
        <main ref={pageRef} className={styles.page} data-has-stable-gutter={hasStableGutter}>
          <Outlet />
        </main>
        {isEmbeddedDesktopExperience() && <HostedWindowNote />}
      </div>
      <CorvaneSidePanel />
    </div>
  );
}

/** Escape leads back to the start page, unless a text or a layer above the page has use for it. */
function useHomeOnEscape(): void {
  const navigate = useNavigate();
  const { pathname } = useLocation();
  useEffect(() => {
    if (pathname === '/') return;
    const goHome = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
      // Dialogs listen on the document too, and later than this.
      if (document.body.classList.contains(openBodyClass)) return;
      const target = event.target instanceof Element ? event.target : undefined;
      if (!target?.closest(usersOfEscape)) navigate('/');
    };
    document.addEventListener('keydown', goHome);
    return () => document.removeEventListener('keydown', goHome);
  }, [navigate, pathname]);
}

const usersOfEscape =
  'input:not([type="radio"], [type="checkbox"]), textarea, select, [contenteditable], [role="dialog"], [role="menu"]';
