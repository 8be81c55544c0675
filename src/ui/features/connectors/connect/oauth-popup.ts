import {
  filter,
  firstValueFrom,
  fromEvent,
  interval,
  lastValueFrom,
  map,
  merge,
  take,
  takeWhile,
} from 'rxjs';
import { t } from '#i18n/i18n.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('oauth-popup');

/** Messages of the page on which a sign-in ends, to the page that began it. */
export const authChannelName = 'duarc_auth_channel';

const closeCheckMs = 300;
const quickCloseMs = 5000;
const waitLimitMs = 300_000;

export type PopupOutcome =
  | { connectionId: string; connectorId: string | undefined }
  | { error: string; errorDesc?: string | undefined };

/**
 * Opens an empty pop-up. Browsers allow it only within the user's click: call it before waiting for
 * anything, and set its address later.
 */
export function openOAuthPopup(name: string): Window {
  const popup = window.open('', name, 'width=650,height=800');
  if (!popup) throw new Error(t('could_not_open_popup'));
  const heading = popup.document.createElement('h1');
  heading.textContent = t('loading');
  popup.document.body.replaceChildren(heading);
  Object.assign(popup.document.body.style, {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    height: '90vh',
    margin: '0',
    fontFamily: getComputedStyle(document.body).fontFamily,
  });
  return popup;
}

export interface MonitorOptions {
  /** Milliseconds within which a user who closes the pop-up has hardly seen it. */
  quickCloseThresholdMs?: number;
  /** What is being connected. Messages about other apps are for other pop-ups. */
  connector?: { id: string | undefined; type: string | undefined };
}

/** Waits until the sign-in has ended, or the user has closed the pop-up, which is closed then. */
export async function monitorOAuthPopup(
  popup: Window,
  origin: string,
  { quickCloseThresholdMs = quickCloseMs, connector }: MonitorOptions = {},
): Promise<PopupOutcome> {
  const start = performance.now();
  const channel = new BroadcastChannel(authChannelName);
  const isMeant = (name: unknown) =>
    !connector || name === undefined || name === connector.id || name === connector.type;
  const outcomes = merge(
    fromEvent<MessageEvent<unknown>>(channel, 'message').pipe(
      filter((event) => event.origin === origin),
      map(({ data }) => readChannelMessage(data, isMeant)),
    ),
    fromEvent<MessageEvent<unknown>>(window, 'message').pipe(
      filter((event) => event.source === popup && event.origin === origin),
      map(({ data }) => readWindowMessage(data, isMeant)),
    ),
    interval(closeCheckMs).pipe(
      filter(() => popup.closed),
      map((): PopupOutcome => {
        const isQuick = performance.now() - start < quickCloseThresholdMs;
        return { error: isQuick ? 'popup_quick_close' : 'popup_closed' };
      }),
    ),
  );
  try {
    return await firstValueFrom(outcomes.pipe(filter((outcome) => outcome !== undefined)));
  } finally {
    channel.close();
    if (!popup.closed) popup.close();
  }
}

/** Shows the address until the user has closed the pop-up; after five minutes that is done for them. */
export async function waitForPopupClose(popup: Window | null, url: string): Promise<void> {
  if (!popup) throw new Error(t('could_not_open_popup'));
  popup.location.href = url;
  await lastValueFrom(
    interval(closeCheckMs).pipe(
      take(waitLimitMs / closeCheckMs),
      takeWhile(() => !popup.closed),
    ),
    { defaultValue: undefined },
  );
  popup.close();
}

type IsMeant = (connector: unknown) => boolean;

function readChannelMessage(data: unknown, isMeant: IsMeant): PopupOutcome | undefined {
  if (!isRecord(data)) return undefined;
  const { connection_id, connector_id, error, error_description } = data;
  if (!isMeant(connector_id)) return undefined;
  if (error) return { error: String(error), errorDesc: text(error_description) };
  if (typeof connection_id === 'string' && connection_id) {
    return { connectionId: connection_id, connectorId: text(connector_id) };
  }
  log.infoRemoteNoPii('monitorOAuthPopup: unexpected event');
  return undefined;
}

function readWindowMessage(data: unknown, isMeant: IsMeant): PopupOutcome | undefined {
  if (!isRecord(data) || !isRecord(data.connectionInfo)) return undefined;
  if (data.access_denied) return { error: 'access_denied' };
  const { connection_id, connector_type, error, error_desc } = data.connectionInfo;
  if (!isMeant(connector_type)) return undefined;
  if (typeof connection_id === 'string' && connection_id) {
    return { connectionId: connection_id, connectorId: text(connector_type) };
  }
  if (error) return { error: String(error), errorDesc: text(error_desc) };
  log.infoRemoteNoPii('monitorOAuthPopup: unhandled postMessage');
  return undefined;
}

function text(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined;
}
