import { useStore } from 'jotai';
import { useCallback, useEffect, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import type { Connector } from '../model/connector-records.ts';
import { connectConnector } from './connect-connector.ts';
import { type ConnectEventOptions, ConnectReporter } from './connect-events.ts';
import type { ConnectResult } from './connect-result.ts';
import { ConnectionStore } from './connection-store.ts';

export type Connect = (
  connector: Connector,
  /** What the user has entered before. */
  promptValues?: Readonly<Record<string, string>>,
  /** The connection that is to be authorized again. */
  reauthConnectionId?: string,
  isPrivateAccountForFederatedConnector?: boolean,
) => Promise<ConnectResult>;

/**
 * Connects an app. Call it within the user's click. It never fails: show the message of its result in
 * a snackbar, which shows nothing while it is empty.
 */
export function useConnectConnector({ eventProps }: ConnectEventOptions = {}): Connect {
  const jotaiStore = useStore();
  const { reportQepEvent } = useAnalytics();
  const getSignal = useLatestSignal();
  const { featureLine } = eventProps ?? {};
  const pollsAfterQuickClose = useFeatureEnabled(
    'vesk_connectors_2026_03_25_slack_quick_close_poll',
    false,
  );
  const pollsAfterMissingScopes = useFeatureEnabled(
    'vesk_connectors_exp_2026_04_02_scope_error_retry',
    false,
  );
  return useCallback(
    (connector, promptValues, reauthConnectionId, isPrivate) =>
      connectConnector(
        connector,
        { promptValues, reauthConnectionId, isPrivate },
        {
          store: new ConnectionStore(jotaiStore),
          reporter: new ConnectReporter(reportQepEvent, connector.id_attrs?.type ?? '', {
            ...(featureLine && { featureLine }),
          }),
          pollsAfterQuickClose,
          pollsAfterMissingScopes,
          signal: getSignal(),
        },
      ),
    [
      jotaiStore,
      reportQepEvent,
      getSignal,
      featureLine,
      pollsAfterQuickClose,
      pollsAfterMissingScopes,
    ],
  );
}

/** A signal for each attempt. It ends that of the last one, and so does leaving the page. */
export function useLatestSignal(): () => AbortSignal {
  const latest = useRef<AbortController>(undefined);
  useEffect(() => () => latest.current?.abort(), []);
  return useCallback(() => {
    latest.current?.abort();
    latest.current = new AbortController();
    return latest.current.signal;
  }, []);
}
