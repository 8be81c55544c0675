/*
 * Shows how many people are cached and when they were last synced, with a button that syncs them
 * again. The first read and the button's sync both go through one function, which empties the
 * state, waits, and stores either the figures or a message. The state thus decides what is drawn:
 * an error, a wait or a count.
 */
import { useCallback, useEffect, useState } from 'react';
import { useUiLocale } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from '../developer.css.ts';

/**
 * All fields are optional because an empty object means that an answer is awaited. A result
 * replaces the whole object, so an old error can't stay beside a new count.
 */
interface PeopleCache {
  count?: number;
  /** When people were last loaded, in milliseconds since the epoch. */
  syncedAt?: number | undefined;
  error?: string;
}

const typeahead = getp('typeahead-search');

/** How many people the typeahead knows without asking the cloud. */
export function PeopleCacheStatus() {
  const locale = useUiLocale();
  const [{ count, syncedAt, error }, setCache] = useState<PeopleCache>({});
  // Without dependencies it keeps its identity, so the effect below doesn't read again after each
  // drawing.
  const show = useCallback((read: () => Promise<PeopleCache>) => {
    setCache({});
    read().then(setCache, (failure: unknown) =>
      setCache({ error: failure instanceof Error ? failure.message : 'Unknown error' }),
    );
  }, []);
  useEffect(() => {
    show(async () => {
      // If either read fails, the error takes the place of both figures.
      const [people, time] = await Promise.all([
        typeahead.getPeopleRecommendations(),
        typeahead.getLastPeopleRecommendationsSyncMs(),
      ]);
      return { count: people.length, syncedAt: time };
    });
  }, [show]);
  const sync = async () => {
    // The answer carries the new figures itself, so no second read follows.
    const { peopleRecommendationsLength, timestamp } = await typeahead.syncPeopleRecommendations();
    return { count: peopleRecommendationsLength, syncedAt: timestamp };
  };
  return (
    <div className={styles.line}>
      <Text size="small" className={styles.grow}>
        <b>People:</b>{' '}
        {error ? (
          <Text size="small" color="error">
            {error}
          </Text>
        ) : count === undefined ? (
          <Text size="small" color="faint">
            Syncing...
          </Text>
        ) : (
          `${count.toLocaleString(locale)} cached for typeahead`
        )}
        {count !== undefined && syncedAt !== undefined && (
          <> (last synced {timeFormat(locale).format(syncedAt)})</>
        )}
      </Text>
      <Tooltip title="Force people cache to re-sync">
        <Button variant="opacity" size="small" onClick={() => show(sync)}>
          Resync
        </Button>
      </Tooltip>
    </div>
  );
}

const timeFormat = (locale: string) =>
  new Intl.DateTimeFormat(locale, {
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    hour12: true,
  });
