/*
 * Gives components a function that connects a suite by passing to `connectGroupConnector` what
 * hooks alone can supply: the jotai store, the analytics reporter, a flag and a signal. Each call
 * builds its own `ConnectionStore` and `ConnectReporter`, and `getSignal` is asked when the
 * attempt starts, not when the component renders.
 */
import { useStore } from 'jotai';
import { useCallback } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { type ConnectEventOptions, ConnectReporter } from '../connect/connect-events.ts';
import { ConnectionStore } from '../connect/connection-store.ts';
import { useLatestSignal } from '../connect/use-connect-connector.ts';
import { connectGroupConnector, type GroupConnectResult } from './connect-group-connector.ts';
import type { ConnectorGroup } from './connector-groups.tsx';

/** Connects a whole suite. Show the message in a snackbar, which shows nothing while it is empty. */
export function useConnectGroupConnector({
  eventProps,
}: ConnectEventOptions = {}): (group: ConnectorGroup) => Promise<GroupConnectResult> {
  const jotaiStore = useStore();
  const { reportQepEvent } = useAnalytics();
  const getSignal = useLatestSignal();
  // Taken out here so that the callback depends on this value and not on `eventProps`, an object
  // that a caller may build anew for each render.
  const { featureLine } = eventProps ?? {};
  const pollsAfterMissingScopes = useFeatureEnabled(
    'vesk_connectors_exp_2026_04_02_scope_error_retry',
    false,
  );
  return useCallback(
    (group) =>
      connectGroupConnector(group, {
        store: new ConnectionStore(jotaiStore),
        reporter: new ConnectReporter(reportQepEvent, group.groupId, {
          ...(featureLine && { featureLine }),
        }),
        pollsAfterMissingScopes,
        signal: getSignal(),
      }),
    [jotaiStore, reportQepEvent, getSignal, featureLine, pollsAfterMissingScopes],
  );
}
