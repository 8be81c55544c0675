/*
 * Shows the search dialog and listens for the keys that open it. Whether it is open lives in a
 * shared atom, which the keys set and which closing or moving to another page clears. The content
 * runs in an omnibox scope of its own, with an error boundary around it. On pages that have an
 * omnibox, one of the shortcuts asks for focus there instead of opening the dialog.
 */
import { useAtom, useAtomValue, useSetAtom } from 'jotai';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useLocation } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getNearestPlatform } from '#runtime/environment.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import { buildKeymaps, dispatchKeyboardShortcut } from '#ui/features/results/entry.ts';
import { searchBarOpenEvent } from '../analytics/omnibox-events.ts';
import { OmniboxErrorBoundary } from '../errors/omnibox-error-boundary.tsx';
import {
  createOmniboxScope,
  focusRequestedAtom,
  hasPageOmniboxAtom,
  OmniboxScopeContext,
  searchModalOpenAtom,
} from '../state/omnibox-state.ts';
import * as styles from './search-modal.css.ts';
import { SearchModalContent } from './search-modal-content.tsx';

/** Finds anything from every page of the main window, in a dialog above it. */
export function SearchModal() {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useAtom(searchModalOpenAtom);
  useSearchKeys();
  const { pathname, search } = useLocation();
  const place = pathname + search;
  const lastPlace = useRef(place);
  // Closes on a change of path or query string, before the new page is painted. The ref starts at
  // the current place, so mounting doesn't count as a change; a new hash alone doesn't either.
  useLayoutEffect(() => {
    if (lastPlace.current !== place) setIsOpen(false);
    lastPlace.current = place;
  }, [place, setIsOpen]);
  const close = () => setIsOpen(false);
  return (
    <Modal
      open={isOpen}
      width={680}
      aria-label={t('search')}
      className={styles.dialog}
      overlayClassName={styles.overlay}
      shouldFocusAfterRender={false}
      onRequestClose={close}
    >
      <OwnScope>
        <OmniboxErrorBoundary>
          <SearchModalContent onRequestClose={close} />
        </OmniboxErrorBoundary>
      </OwnScope>
    </Modal>
  );
}

/** What is done in the dialog changes nothing on the page. */
function OwnScope({ children }: { children: React.ReactNode }) {
  // The initializer runs once per mount, so renders keep the same scope and a new mount begins
  // with a fresh one.
  const [scope] = useState(() => createOmniboxScope('find'));
  return <OmniboxScopeContext value={scope}>{children}</OmniboxScopeContext>;
}

/** The keys that lead to the search from anywhere. */
function useSearchKeys(): void {
  const setIsOpen = useSetAtom(searchModalOpenAtom);
  const requestFocus = useSetAtom(focusRequestedAtom);
  const hasPageOmnibox = useAtomValue(hasPageOmniboxAtom);
  const { reportSessionAwareQepEvent } = useAnalytics();
  useEffect(() => {
    // Only openings by key pass through here, hence the fixed launch method in the event.
    const openModal = () => {
      setIsOpen(true);
      reportSessionAwareQepEvent(['search-session'], (ids) =>
        searchBarOpenEvent({
          actionSurfaceComponent: 'sidebar',
          featureLine: 'search',
          launchMethod: 'keyboard_shortcut',
          ...ids,
        }),
      );
    };
    const handleKeys = (event: KeyboardEvent) => {
      // A press that another handler has used, or that comes while a dialog is open, is left
      // alone. This also keeps the shortcut from opening the search, and reporting it, a second
      // time over itself.
      const isBehindDialog = document.body.classList.contains(openBodyClass);
      if (event.defaultPrevented || isBehindDialog) return;
      const platform = getNearestPlatform();
      const handlers = {
        focusSearch: openModal,
        // Without an omnibox on the page the focus request would have no field to go to, so the
        // dialog opens.
        focusOmnibox: () => (hasPageOmnibox ? requestFocus(true) : openModal()),
      };
      dispatchKeyboardShortcut(event, buildKeymaps(platform, true).common, handlers, platform);
    };
    // Subscribed anew when `hasPageOmnibox` changes; otherwise the handler would go on using the
    // old value.
    document.addEventListener('keydown', handleKeys);
    return () => document.removeEventListener('keydown', handleKeys);
  }, [setIsOpen, requestFocus, hasPageOmnibox, reportSessionAwareQepEvent]);
}
