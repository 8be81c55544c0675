/*
 * Turns the connector id of an answer into a card with the app's name, description and one sign or
 * button. The id is looked up among the known connectors, and the spelling found there is used for
 * everything after that. A press reports the click and starts connecting; once that succeeds, the
 * assistant is told through ask. The card itself keeps no progress: it follows the connector and
 * connection atoms.
 */
import { useAtomValue } from 'jotai';
import type { ReactNode } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';

import type { AnswerCard } from '#ui/features/answers/entry.ts';
import {
  getConnectionInfo,
  getConnectorDescription,
  needsReconnecting,
} from '../model/connection-info.ts';
import { connectionsByTypeAtom, connectorsByTypeAtom } from '../model/connection-states.ts';
import { AppIcon } from '../parts/app-icon.tsx';
import { useConnectWithPrompts } from '../prompts/use-connect-with-prompts.tsx';
import { StatusSign } from '../rows/action-signs.tsx';
import { ConnectingSign } from '../rows/connecting-sign.tsx';
import * as rowStyles from '../rows/rows.css.ts';
import { useKeptFocus } from '../rows/use-kept-focus.ts';
import * as styles from './connector-card-message.css.ts';

const log = tagged('ConnectorCardMessage');

export interface ConnectorCardMessageProps {
  /** A type of connectors, in any spelling of capitals. */
  connectorId: string;
  /** Tells the assistant of the new app. Absent outside of a chat. */
  ask?: AnswerCard['ask'] | undefined;
}

/** An app that the assistant proposes to connect. */
export function ConnectorCardMessage({ connectorId, ask }: ConnectorCardMessageProps): ReactNode {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const connectors = useAtomValue(connectorsByTypeAtom);
  const connections = useAtomValue(connectionsByTypeAtom);
  const wanted = connectorId.toLowerCase();
  // The empty array leaves both names undefined when no type matches. Lower case on both sides
  // lets "Gmail" find "gmail".
  const [type, connector] = [...connectors].find(([it]) => it.toLowerCase() === wanted) ?? [];
  // An empty display name falls back to the id, too, which is why this isn't ??.
  const appName = connector?.branding?.display_name || connectorId;
  const { connect, prompts } = useConnectWithPrompts({
    eventProps: { featureLine: 'assist' },
    // Without ask the whole chain is skipped, catch included. A failed message is only logged: the
    // app stays connected.
    onConnected() {
      ask?.(t('connector_now_connected', { appName })).catch((error: unknown) => {
        log.warnRemoteNoPii('The assistant was not told of the new app', error);
      });
    },
  });
  // Hooks have to run in the same order in every render, so this one stands before the early
  // return and takes an empty string when there is no type.
  const keptFocus = useKeptFocus(type ?? '');
  // An id that is empty or unknown draws nothing.
  if (!wanted || !type || !connector) return null;
  // Looked up by the type as the catalogue spells it, since connectorId may differ in capitals.
  const connection = connections.get(type);
  // A connection that needs reconnecting doesn't count, so its card offers the button again.
  const isConnected = connection && !needsReconnecting(getConnectionInfo(connection));

  const begin = () => {
    const properties = { actionType: 'connect', veskConnectorId: type };
    reportQepEvent({ class: 'vesk', action: 'click', object: 'answer_card', properties });
    connect(connector);
  };
  // Loading goes before connected: while a connector is loading, neither the tick nor the button
  // is there, so a second press can't start it again.
  return (
    <div className={joinClasses(rowStyles.row, styles.card)}>
      <span className={rowStyles.icon}>
        <AppIcon type={type} branding={connector.branding} size={20} />
      </span>
      <span className={rowStyles.text}>
        <b className={rowStyles.name}>{appName}</b>
        <span className={rowStyles.status}>{getConnectorDescription(connector)}</span>
      </span>
      {/* biome-ignore lint/a11y/useSemanticElements: it only names the app, whose button others have as well */}
      <span {...keptFocus} role="group" aria-label={appName}>
        {connector.loading ? (
          <ConnectingSign connector={connector} />
        ) : isConnected ? (
          <StatusSign tone="success" label={t('connected')} />
        ) : (
          <Button variant="primary" onClick={begin}>
            {t('connect')}
          </Button>
        )}
      </span>
      {prompts}
    </div>
  );
}
