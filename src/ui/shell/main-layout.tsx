import { useEffect, useRef } from 'react';
import { Outlet, useLocation, useNavigate } from 'react-router';
import * as styles from './main-layout.css.ts';
import { GlobalNavigation } from './navigation/global-navigation.tsx';

/** The main window: the navigation at the left, the page beside it. */
export function MainLayout() {
  useHomeOnEscape();
  const { pathname } = useLocation();
  const pageRef = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page begins at its top.
  useEffect(() => {
    // Browsers have begun to return a promise here, which no effect may pass on.
    void pageRef.current?.scrollTo(0, 0);
  }, [pathname]);
  return (
    <div className={styles.layout}>
      <GlobalNavigation />
      <main ref={pageRef} className={styles.page}>
        <Outlet />
      </main>
    </div>
  );
}

/** Escape leads back to the start page, unless a field or a layer above the page has use for it. */
function useHomeOnEscape(): void {
  const navigate = useNavigate();
  const { pathname } = useLocation();
  useEffect(() => {
    if (pathname === '/') return;
    const goHome = (event: KeyboardEvent) => {
      const target = event.target instanceof Element ? event.target : undefined;
      const isInUse = target?.closest(
        'input, textarea, [contenteditable], [role="dialog"], [role="menu"]',
      );
      if (event.key === 'Escape' && !event.defaultPrevented && !isInUse) navigate('/');
    };
    document.addEventListener('keydown', goHome);
    return () => document.removeEventListener('keydown', goHome);
  }, [navigate, pathname]);
}
