/*
 * Renders a navigation link that opens the search dialog instead of following its address, and
 * reports this as a click in the sidebar.
 */
import { useSetAtom } from 'jotai';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { chatForwardTooltips } from '#ui/features/chips/entry.ts';
import { GlobalNavLink, type GlobalNavLinkProps } from '#ui/shell/navigation/global-nav-link.tsx';
import { searchBarOpenEvent } from '../analytics/omnibox-events.ts';
import { searchModalOpenAtom } from '../state/omnibox-state.ts';

/** In the navigation: the same as the keys that it names. */
export function SearchRow(props: GlobalNavLinkProps) {
  const open = useSetAtom(searchModalOpenAtom);
  const { reportSessionAwareQepEvent } = useAnalytics();
  return (
    <GlobalNavLink
      {...props}
      ref={useSetAtom(chatForwardTooltips.anchorAtoms[1])}
      onClick={(event) => {
        // This handler replaces the one in the spread props, so the caller's has to be called by
        // hand.
        props.onClick?.(event);
        // Otherwise the link would also navigate, behind the dialog.
        event.preventDefault();
        open(true);
        reportSessionAwareQepEvent(['search-session'], (ids) =>
          searchBarOpenEvent({
            actionSurfaceComponent: 'sidebar',
            featureLine: 'search',
            launchMethod: 'click',
            ...ids,
          }),
        );
      }}
    />
  );
}
