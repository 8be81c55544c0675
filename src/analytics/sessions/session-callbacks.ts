/*
 * Ties the session managers of a page together through their hooks and turns beginnings and ends
 * into product log events. Signs of life travel upwards: an attempt extends or begins its search,
 * and a search does the same for the app session. An end travels downwards from a search to its
 * attempt. Ids of other sessions are either written into a session's properties while it runs or
 * read from the managers when it ends. A manager keeps one hook of each kind, so setting another
 * replaces what is registered here.
 */
import { getIsLauncher } from '#runtime/environment.ts';
import { recordSessionFinished, recordSessionStart } from '#runtime/errors/crash-free-rate.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { reportQepEvent } from '../events/report-event.ts';
import type { AnalyticsSession } from './session-manager.ts';
import { SearchAttemptEndReason, type SessionManagers } from './session-managers.ts';

const log = tagged('session-managers-callbacks');

/** Answers that open from a search result, and so are part of a search. */
const answersOfSearch: ReadonlySet<unknown> = new Set([
  'search_result_summary',
  'search_result_doc_question',
]);

/** Links the sessions of a page with each other and reports how they begin and end. Called once. */
export function registerSessionCallbacks(managers: SessionManagers): void {
  const {
    veskSessionManager: app,
    searchSessionManager: search,
    searchAttemptSessionManager: attempt,
    explicitAnswersSessionManager: answers,
  } = managers;

  app.setCreateSessionCallback(async ({ id, startTime, properties }) => {
    log.infoRemoteNoPii('Reporting QEP_Initiate_VeskAppSession');
    // Counterpart of recordSessionFinished in the end hook; both must get the same names to
    // describe the same process.
    recordSessionStart('pelloc', processName());
    await report('initiate', 'vesk_app_session', {
      veskSessionId: id,
      startTimeMs: startTime,
      featureLine: 'session_tracking',
      isLauncher: properties.isLauncher ?? false,
    });
  });
  app.setEndSessionCallback(async ({ id, properties, ...session }) => {
    log.infoRemoteNoPii(`Reporting QEP_Finish_VeskSession ${id}`);
    recordSessionFinished('pelloc', processName());
    await report('finish', 'vesk_session', {
      ...timesOf(session),
      endReason: session.endReason,
      veskSessionId: id,
      featureLine: 'session_tracking',
      isLauncher: properties.isLauncher ?? false,
    });
  });

  // Runs when a search begins and at each later sign of life. The reason and start time count only
  // if no app session runs; otherwise that one is merely extended.
  search.setExtendOrCreateSessionCallback(async ({ startReason, startTime }) => {
    await app.extendOrCreateSession(startReason, startTime);
  });
  search.setEndSessionCallback(async ({ type, id, properties, ...session }) => {
    // Read before the wait for the attempt below, during which the app session could end and its
    // id be gone.
    const veskSessionId = app.getSessionIdOrUndefined();
    log.infoRemoteNoPii(
      `Reporting QEP_Finish_SearchSession. ${type}: ${id}, ${app.name} = ${veskSessionId}`,
    );
    // The attempt ends first, and is waited for, so that its finish event is handed over before
    // that of the search. Without the check, endSession would log a warning whenever no attempt
    // exists.
    if (attempt.getSession()) {
      await attempt.endSession(SearchAttemptEndReason.PARENT_SESSION_ENDED);
    }
    await report('finish', 'search_session', {
      searchSessionId: id,
      veskSessionId,
      endTimeMs: session.endTime ?? 0,
      endReason: session.endReason,
      hasSerpOpened: Boolean(properties.hasSerpOpened),
      hasQuery: Boolean(properties.hasQuery),
      featureLine: 'search',
      sessionStartReason: session.startReason,
    });
  });

  attempt.setExtendOrCreateSessionCallback(async ({ startReason, startTime }) => {
    await search.extendOrCreateSession(startReason, startTime);
  });
  // createSession calls this hook but not the one above, so the search has to be brought up here
  // too.
  attempt.setCreateSessionCallback(
    async ({ startReason = 'type_query', startTime, properties }) => {
      await search.extendOrCreateSession(startReason, startTime);
      // The properties object is the session's own, so what is written here is still there when
      // the attempt ends. The end hook relies on that for the search id, whatever search is
      // current by then.
      properties.veskSessionId = app.getSessionIdOrUndefined();
      properties.searchSessionId = search.getSessionIdOrUndefined();
    },
  );
  attempt.setEndSessionCallback(({ id, properties, endTime, endReason }) =>
    report('finish', 'search_attempt', {
      searchAttemptId: id,
      searchSessionId: properties.searchSessionId,
      endTimeMs: endTime ?? 0,
      endReason,
      featureLine: 'search',
    }),
  );

  const joinAppSession = async ({ startTime, properties }: AnalyticsSession) => {
    await app.extendOrCreateSession(undefined, startTime);
    properties.veskSessionId = app.getSessionIdOrUndefined();
  };
  answers.setCreateSessionCallback(joinAppSession);
  answers.setExtendOrCreateSessionCallback(async (session) => {
    // Answers opened elsewhere stop here: they join the app session when they are created, but
    // their later signs of life extend neither it nor a search.
    if (!answersOfSearch.has(session.properties.entryPoint)) return;
    await joinAppSession(session);
    await search.extendOrCreateSession('explicit_answer_action');
  });
  // Unlike an attempt, answers report the search and app session that are current when they end.
  answers.setEndSessionCallback(({ id, properties, ...session }) =>
    report('finish', 'vesk_answers_session', {
      ...timesOf(session),
      ...pick(properties, ['entryPoint', 'veskAnswerRequestId', 'actionSurfaceComponent']),
      veskAnswersSessionId: id,
      numAnswersProvided: properties.numAnswersProvided ?? 0,
      numQuestionsAsked: properties.numQuestionsAsked ?? 0,
      endReason: session.endReason,
      sessionStartReason: session.startReason,
      searchSessionId: search.getSessionIdOrUndefined(),
      veskSessionId: app.getSessionIdOrUndefined(),
    }),
  );

  // What both kinds of dwell report. The managers for them have an end hook only, so their
  // beginning goes unreported.
  const describeDwell = ({ properties, ...session }: AnalyticsSession) => ({
    ...timesOf(session),
    ...pick(properties, ['answerId', 'answerString', 'queryString', 'entryPoint']),
    ...pick(properties, ['veskAnswersSessionId', 'actionSurfaceComponent']),
    numAnswerSources: properties.numAnswerSources ?? 0,
    endReason: session.endReason,
    searchSessionId: search.getSessionIdOrUndefined(),
  });
  managers.explicitAnswerDwellManager.setEndSessionCallback((session) =>
    report('finish', 'vesk_answer_dwell', {
      ...describeDwell(session),
      veskAnswerRequestId: session.properties.veskAnswerRequestId,
      numQuestionsAsked: session.properties.numQuestionsAsked ?? 0,
    }),
  );
  managers.implicitAnswerDwellManager.setEndSessionCallback((session) =>
    report('finish', 'vesk_answer_dwell', {
      ...describeDwell(session),
      searchRequestId: session.properties.searchRequestId,
    }),
  );
}

function report(action: string, object: string, properties: QepEvent['properties'] & object): void {
  reportQepEvent({ class: 'vesk', action, object, properties });
}

/**
 * An ending session has its end time before the hook runs; the 0 covers the null that the type
 * allows.
 */
function timesOf({ startTime, endTime }: Pick<AnalyticsSession, 'startTime' | 'endTime'>) {
  return { startTimeMs: startTime, endTimeMs: endTime ?? 0 };
}

/**
 * A name that is missing stays as a key: picking entryPoint and answerId from { entryPoint: 'x' }
 * gives { entryPoint: 'x', answerId: undefined }.
 */
function pick(properties: Record<string, unknown>, names: readonly string[]) {
  return Object.fromEntries(names.map((name) => [name, properties[name]]));
}

function processName() {
  return getIsLauncher() ? 'renderer-launcher' : 'renderer';
}
