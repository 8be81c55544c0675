/*
 * Builds what the cloud takes from a plain record, a message object and an exposure event, and
 * compares the forms they get. Further tests cover events without a full name and the choice
 * between a user's own ids and those of another provider. Reports of mistakes are caught as error
 * events on the window.
 */
import { expect, test, vi } from 'vitest';
import { createQEPEventEntries, type EventIdentity } from './event-entries.ts';
import type { AnalyticsEvent } from './event-record.ts';
import { getEventName, hasValidEventName } from './event-record.ts';

const application = { productName: 'core_havlund' };

/**
 * The time 0 makes event_ts the start of 1970, so the expected text is fixed.
 */
function build(events: AnalyticsEvent[], identity: EventIdentity = {}) {
  const queued = events.map((payload) => ({ payload, ts: 0, sessionId: 'session' }));
  return createQEPEventEntries(queued, { application, identity }, { requestId: 'r1' }, window);
}

/**
 * The type URL gives the action and object: "Initiate_VeskAppSession" becomes "initiate" and
 * "vesk_app_session". The static enumerations turn the numbers 3 and 1 into "vesk" and
 * "first_use".
 */
class MessageOfStart {
  static EventClass = { UNKNOWN: 0, VESK: 3 };
  static Reason = { NONE: 0, FIRST_USE: 1 };
  static getTypeUrl = () => 'types.example/qep.Initiate_VeskAppSession';
  eventClass = 3;
  reason = 1;
  isLauncher = false;
  actionSurface = 'serp';
  nothing = undefined;
}

const exposure: AnalyticsEvent = {
  '.tag': 'quenmar_exposure_event',
  feature: 'f',
  experiment_variant: 'V1',
  population_id: '',
  identity_gid: '',
  quenmar_metadata_json: '{}',
};

test('each kind of event has its form for the cloud', () => {
  // False must survive as the text "false" and the list become "a,b", while null is dropped and
  // actionSurface moves out of the properties.
  const properties = {
    isLauncher: false,
    numAnswersProvided: 2,
    tags: ['a', 'b'],
    actionSurface: 'start_page',
    nothing: null,
  };
  const record = { class: 'vesk', action: 'click', object: 'thing', properties };
  const { events, device_fields } = build([record, new MessageOfStart(), exposure]);
  // The id is random, so only its form can be compared.
  const occurrence = {
    event_ts: '1970-01-01T00:00:00.000Z',
    platform_session_id: 'session',
    event_guid: expect.stringMatching(/^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/),
  };
  const event_state = { '.tag': 'unknown_event_state' };
  const identifier = { '.tag': 'predefined_event' };
  expect(events).toEqual([
    {
      event_identifier: { ...identifier, event_action: 'click', event_object: 'thing' },
      event_properties: { is_launcher: 'false', num_answers_provided: '2', tags: 'a,b' },
      action_surface: 'start_page',
      event_class: 'vesk',
      event_state,
      ...occurrence,
    },
    {
      event_identifier: {
        ...identifier,
        event_action: 'initiate',
        event_object: 'vesk_app_session',
      },
      event_properties: { reason: 'first_use', is_launcher: 'false' },
      action_surface: 'serp',
      event_class: 'vesk',
      event_state,
      ...occurrence,
    },
    { event_identifier: exposure, ...occurrence },
  ]);
  expect(device_fields.platform_fields).toMatchObject({ url: location.href, request_id: 'r1' });
});

test('an event without a class, action or object has no name', () => {
  // Parsing JSON gets a record without a class past the type checker.
  const broken = JSON.parse('{ "action": "click", "object": "thing" }');
  expect([getEventName(broken), hasValidEventName(broken)]).toEqual([undefined, false]);
  expect(hasValidEventName(exposure)).toBe(true);
});

test('half an identity of another provider is sent and reported', () => {
  // Cancelling the event keeps the expected report from being handled as an uncaught error as
  // well.
  const onError = vi.fn((event: ErrorEvent) => event.preventDefault());
  window.addEventListener('error', onError);
  const own = { userId: 'u', teamId: 't' };
  // The round trip through JSON removes keys whose value is undefined.
  const ids = (identity: EventIdentity) =>
    JSON.parse(JSON.stringify(build([], identity).client_identity_fields));

  expect(ids(own)).toEqual({ user_id: 'u', team_id: 't' });
  // With both foreign values present, the user's own user_id and team_id are left out.
  expect(ids({ ...own, foreignUserId: 'f', foreignUserProvider: 'p' })).toEqual({
    foreign_user_id: 'f',
    foreign_user_provider: 'p',
  });
  // This has to come before the half identity below, which does cause a report.
  expect(onError).not.toHaveBeenCalled();
  expect(ids({ ...own, foreignUserId: 'f' })).toEqual({
    foreign_user_id: 'f',
    user_id: 'u',
    team_id: 't',
  });
  window.removeEventListener('error', onError);
  expect(onError.mock.lastCall?.[0].error).toMatchObject({
    message: 'Missing foreign_user_provider',
    severity: 'non-critical',
    tags: ['qep_web'],
    force: true,
  });
});
