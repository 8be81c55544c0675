/*
 * Completes a sign-in as soon as the page mounts and shows how it went. The request id from the
 * address goes to the API, the opener is told, the new connection is looked up, and the result
 * becomes the one state that the panel draws. Whether the address names the desktop as the origin
 * decides three things: how success is told, what the button does and whether the window closes by
 * itself.
 */
import { type ReactElement, useEffect, useState } from 'react';
import type { ConnectionRecord } from '#api/records/connection.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { authChannelName } from '../connect/oauth-popup.ts';
import { AppIcon } from '../parts/app-icon.tsx';
import * as styles from './auth-confirm-page.css.ts';
import {
  AuthConfirmConnectorResult,
  AuthConfirmResult,
  ResultIllustration,
} from './auth-confirm-result.tsx';
import { CompleteConnectionError, completeDuarcOauthConnection } from './complete-connection.ts';

const log = tagged('AuthConfirmPage');

/** Milliseconds for which a pop-up shows that all went well. */
const popupLifeMs = 5000;

/**
 * A connection that couldn't be looked up is left out and the state stays 'connected'. Only the
 * name and icon depend on it.
 */
type Completion =
  | { state: 'connected'; connectorId: string; connectionId: string; connection?: ConnectionRecord }
  | { state: 'failed'; isEmailRefused: boolean };

/**
 * Where the user's browser comes to when they have signed in at an app. Completes the connection and
 * tells whoever began it: the desktop application by a link, another page by a message.
 */
export function AuthConfirmPage() {
  const { t } = useTranslation();
  const completion = useCompletion();
  return (
    <div className={styles.page}>
      <div className={styles.brand}>
        <ProductGlyph size={40} />
        <Badge tone="subtle">{t('beta')}</Badge>
      </div>
      {completion ? (
        <CompletionPanel completion={completion} />
      ) : (
        <div className={styles.panel}>
          <Spinner data-testid="loading-indicator" aria-valuetext={t('connector_loading')} />
        </div>
      )}
    </div>
  );
}

function CompletionPanel({ completion }: { completion: Completion }): ReactElement {
  const { t } = useTranslation();
  // A failure reaches the desktop application only through this button, with both ids empty. After
  // a success the link has been opened once already, and the button opens it again with the same
  // ids. A pop-up just closes.
  const dismiss = () => {
    if (!isForDesktop()) window.close();
    else if (completion.state === 'failed') redirectToDesktopConnectorComplete();
    else redirectToDesktopConnectorComplete(completion.connectorId, completion.connectionId);
  };
  if (completion.state === 'failed') {
    const { isEmailRefused } = completion;
    return (
      <AuthConfirmResult
        illustration={<ResultIllustration state="failure" />}
        title={
          isEmailRefused
            ? t('failed_to_connect_due_to_invalid_email_domain_title')
            : t('failed_to_connect_generic_title')
        }
        description={
          isEmailRefused
            ? t('failed_to_connect_due_to_invalid_email_domain')
            : t('failed_to_connect_generic')
        }
        onDismiss={dismiss}
      />
    );
  }
  // A lookup that found nothing and an app without a display name both end at the general text
  // below.
  const { branding, id_attributes } = completion.connection ?? {};
  if (branding?.display_name) {
    return (
      <AuthConfirmConnectorResult
        icon={<AppIcon type={id_attributes?.connector?.type} branding={branding} size={34} />}
        appName={branding.display_name}
        onDismiss={dismiss}
      />
    );
  }
  return (
    <AuthConfirmResult
      illustration={<ResultIllustration state="success" />}
      title={t('connector_connected_title')}
      description={t('connector_connected')}
      onDismiss={dismiss}
    />
  );
}

/** Undefined while it is under way. */
function useCompletion(): Completion | undefined {
  const [completion, setCompletion] = useState<Completion>();
  useEffect(() => {
    const requestId = new URLSearchParams(location.search).get('request_id');
    // The completion stays undefined here, so the spinner shows until the browser has left for the
    // start page.
    if (!requestId) {
      log.errorRemoteNoPii('No request_id found in authConfirmPage query params');
      location.assign('/');
      return;
    }
    complete(requestId).then(setCompletion, (error: unknown) => {
      // Every failure gives the same general text except a refused email domain, which the user
      // can make sense of.
      const isEmailRefused =
        error instanceof CompleteConnectionError && error.reason === 'invalid_email_domain';
      setCompletion({ state: 'failed', isEmailRefused });
    });
  }, []);
  useEffect(() => {
    // Only a pop-up that succeeded closes by itself. A failure stays to be read, and a page opened
    // for the desktop keeps its button for sending the link again.
    if (completion?.state !== 'connected' || isForDesktop()) return;
    const timer = setTimeout(() => window.close(), popupLifeMs);
    return () => clearTimeout(timer);
  }, [completion]);
  return completion;
}

async function complete(requestId: string): Promise<Completion> {
  const { connection_id, connector_id = '' } = await completeDuarcOauthConnection(requestId);
  // The opener is told before the lookup, so it neither waits for the name and icon nor misses the
  // news when the lookup fails. A missing connector id is passed on as an empty string.
  if (isForDesktop()) redirectToDesktopConnectorComplete(connector_id, connection_id);
  else announce({ connection_id, connector_id });
  const connection = await findConnection(connection_id);
  return {
    state: 'connected',
    connectorId: connector_id,
    connectionId: connection_id,
    ...(connection && { connection }),
  };
}

/** Without it the page says less, but the app is connected all the same. */
async function findConnection(id: string): Promise<ConnectionRecord | undefined> {
  try {
    // There is no call for a single connection here: the whole list is fetched and searched by id.
    const { connections } = await getp('hvk-api').callApiV2('veskConnectorMetadataListConnections');
    return connections?.find(({ id_attributes }) => id_attributes?.id === id);
  } catch (error) {
    log.warnRemoteNoPii('The new connection can’t be shown', error);
    return undefined;
  }
}

function announce(message: { connection_id: string; connector_id: string }): void {
  // Reaches the pages of the same origin that listen at this moment; nothing is kept for later
  // ones. Closing right after posting doesn't take the message back.
  const channel = new BroadcastChannel(authChannelName);
  channel.postMessage(message);
  channel.close();
}

/** Both are empty when nothing was connected. */
function redirectToDesktopConnectorComplete(connector_id = '', connection_id = ''): void {
  // Escapes the ids for the address. For "c1" and "n1" the query is
  // connector_id=c1&connection_id=n1; without arguments both names stay, with nothing after the
  // equals signs.
  const query = new URLSearchParams({ connector_id, connection_id });
  location.assign(`${buildSettings.urlScheme}://connector-oauth-complete?${query}`);
}

/**
 * Read from the address on each call, so the answer holds only while the query string is left as
 * it is.
 */
function isForDesktop(): boolean {
  return new URLSearchParams(location.search).get('client_origin') === 'desktop';
}
