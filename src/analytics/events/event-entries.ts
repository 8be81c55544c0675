/*
 * Turns queued events and the fields that go with them into the one object that is sent to the
 * cloud. Application, device and identity are described once, then each event by itself, with the
 * getters of event-record.ts hiding which kind it is. Nothing is kept between calls, but every
 * event gets a random id, so building the same events twice gives them different ids. A batch that
 * is tried again must therefore be the stored one.
 */
import {
  type AnalyticsEvent,
  getEventAction,
  getEventActionSurface,
  getEventClass,
  getEventObject,
  getEventProperties,
  getEventState,
  isQuenmarExposureEvent,
} from './event-record.ts';
import { reportStack } from './report-exception.ts';
import { UUID } from './uuid.ts';

export interface QueuedEvent {
  payload: AnalyticsEvent;
  /** When it happened, in milliseconds since the epoch. */
  ts: number;
  /** Of the platform session in which it happened. */
  sessionId: string;
}

/** Goes with every event. */
export interface PersistentFields {
  application: { productName: string };
  identity?: EventIdentity;
}

/** The user, or somebody whom another provider knows. */
export interface EventIdentity {
  userId?: string;
  teamId?: string;
  pairedUserId?: string;
  encodedTeamId?: string;
  /**
   * This and foreignUserId belong together; one without the other is reported.
   */
  foreignUserProvider?: string;
  foreignUserId?: string;
}

/**
 * Batches on disk hold this type, and those stored earlier keep the shape they were built with.
 */
export type EventEntry = ReturnType<typeof createQEPEventEntries>;

/** What the cloud takes: the events, and once for all of them the application, device and user. */
export function createQEPEventEntries(
  events: readonly QueuedEvent[],
  { application, identity = {} }: PersistentFields,
  { requestId }: { requestId: string },
  page: Window,
) {
  return {
    application_fields: {
      build_channel: { '.tag': 'stable' },
      product_name: { '.tag': application.productName },
    },
    device_fields: describeDevice(page, requestId),
    client_identity_fields: describeIdentity(identity),
    events: events.map(describeEvent),
  };
}

function describeDevice(page: Window, requestId: string) {
  // All of this is read when the batch is built, so the address and viewport are those of that
  // moment, not of the time in an event's ts.
  const { navigator, screen, document } = page;
  return {
    locale: navigator.languages[0] ?? navigator.language,
    platform_fields: {
      '.tag': 'client_web_device_fields',
      ua_browser_lang: navigator.language,
      is_br_cookies_enabled: navigator.cookieEnabled,
      ua_br_color_depth: screen.colorDepth,
      ua_br_viewport_width: page.innerWidth,
      ua_br_viewport_height: page.innerHeight,
      device_screen_height: screen.height,
      device_screen_width: screen.width,
      url: page.location.href,
      referrer: document.referrer,
      request_id: requestId,
    },
  };
}

function describeIdentity(identity: EventIdentity) {
  const { foreignUserProvider, foreignUserId } = identity;
  const foreign = { foreign_user_provider: foreignUserProvider, foreign_user_id: foreignUserId };
  const own = {
    user_id: identity.userId,
    team_id: identity.teamId,
    paired_user_id: identity.pairedUserId,
    encoded_team_id: identity.encodedTeamId,
  };
  // A complete foreign identity replaces the user's own; just encoded_team_id is kept from it.
  if (foreignUserProvider && foreignUserId) {
    return { ...foreign, encoded_team_id: own.encoded_team_id };
  }
  if (!foreignUserProvider && !foreignUserId) return own;
  // The report doesn't hold back the events: they go out with the half that is there and the
  // user's own ids.
  reportStack(`Missing ${foreignUserId ? 'foreign_user_provider' : 'foreign_user_id'}`);
  return { ...foreign, ...own };
}

function describeEvent({ payload, ts, sessionId }: QueuedEvent) {
  // A ts that is no valid time makes toISOString throw, which fails the whole build and not just
  // this event.
  const occurrence = {
    event_ts: new Date(ts).toISOString(),
    platform_session_id: sessionId,
    event_guid: UUID.v4(),
  };
  // Exposure events leave here whole, as their own identifier, because the getters below find no
  // action, object or class in them.
  if (isQuenmarExposureEvent(payload)) return { event_identifier: payload, ...occurrence };
  return {
    event_identifier: {
      '.tag': 'predefined_event',
      event_action: getEventAction(payload),
      event_object: getEventObject(payload),
    },
    event_properties: getEventProperties(payload),
    action_surface: getEventActionSurface(payload),
    event_class: getEventClass(payload),
    event_state: { '.tag': getEventState(payload) },
    ...occurrence,
  };
}
