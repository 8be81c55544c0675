/*
 * Chooses what to say when a search has found nothing. Active filters come first, with a button to
 * clear them; without filters, a user who has no connected app is offered groups of apps to
 * connect, and everyone else gets the plain message. Both variants are drawn by the same message
 * panel.
 */
import { useAtomValue } from 'jotai';
import { SearchX } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import {
  type ConnectorGroup,
  connectedConnectorGroupsAtom,
  connectorGroupsAtom,
  useConnectors,
  useGroupConnection,
} from '#ui/features/connectors/entry.ts';
import { SearchMessagePanel } from './message-panel.tsx';
import * as styles from './messages.css.ts';

const Nothing = createGlyph(SearchX);

export interface NoSearchResultsProps {
  isFiltered: boolean;
  resetAllFilters: () => void;
}

/** Filters are the likeliest reason, so they can be cleared at once. */
export function NoSearchResults({ isFiltered, resetAllFilters }: NoSearchResultsProps) {
  const { t } = useTranslation();
  // An empty list proves nothing until the first fetch has finished. Until then the plain message
  // is shown, so that users with apps aren't briefly told to add some.
  const { connections, hasFinishedInitialFetch } = useConnectors();
  // Without any app there is hardly anything to be found.
  if (!isFiltered && hasFinishedInitialFetch && connections.length === 0) {
    return <NoResultsAddApps />;
  }
  // The handler is passed in either case, but the panel draws its button only if there is a text
  // too, so without filters none appears.
  return (
    <SearchMessagePanel
      icon={Nothing}
      title={t('no_search_results_title')}
      subtitle={t(
        isFiltered ? 'no_search_results_with_filters_subtitle' : 'no_search_results_subtitle',
      )}
      actionText={isFiltered ? t('clear_all_filters') : undefined}
      onActionClick={resetAllFilters}
    />
  );
}

/** The suites whose apps most people use, to be connected in one go. */
function NoResultsAddApps() {
  const { t } = useTranslation();
  const connected = useAtomValue(connectedConnectorGroupsAtom);
  // Once all groups are connected the list is empty, and the panel is left with its title alone.
  const groups = useAtomValue(connectorGroupsAtom).filter(({ groupId }) => !connected[groupId]);
  return (
    <SearchMessagePanel
      icon={Nothing}
      title={t('no_results_add_apps_group_connectors_title')}
      subtitle={
        groups.length > 0 && (
          <>
            {t('no_results_add_apps_group_connectors_subtitle')}
            <span className={styles.groups}>
              {groups.map((group) => (
                <GroupButton key={group.groupId} group={group} />
              ))}
            </span>
          </>
        )
      }
    />
  );
}

function GroupButton({ group }: { group: ConnectorGroup }) {
  // A component for each group gives each its own hook call, so one that is connecting disables
  // its own button and not the others.
  const { isLoading, handleModalConnect } = useGroupConnection(group, {
    eventProps: { featureLine: 'search' },
  });
  const { logo: Logo, title } = group;
  return (
    <Button variant="opacity" disabled={isLoading} onClick={() => void handleModalConnect()}>
      <Logo size={20} />
      {title}
    </Button>
  );
}
