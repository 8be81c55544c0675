/*
 * Holds the start of all services as one table and sets it going. `registerMainServices` first
 * prepares the surroundings, then hands them to `startPhases` together with the table, and at last
 * gives them to its caller. The table is nested: phases contain groups, and groups contain rows.
 * The wrappers `awaited` and `worker` mark single rows, and one row can carry both, as that of the
 * API worker does. A row's position therefore matters as much as its presence: a service that
 * needs another while it starts must not be put in an earlier phase than that one.
 */
import type { Host } from '#host/host.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { agenticAppsRow } from '#services/agentic-apps/row.ts';
import { auditLoggingRow } from '#services/audit-logging/row.ts';
import { browserDataRow } from '#services/browser-data/row.ts';
import { localSearchRow } from '#services/browser-history/row.ts';
import { calendarEventsRow } from '#services/calendar-events/row.ts';
import { cloudDocsRow } from '#services/cloud-docs/row.ts';
import { commentsRow } from '#services/comments2/row.ts';
import { composeRow } from '#services/compose/row.ts';
import { connectorDesktopAuthRow, connectorsRow } from '#services/connectors/row.ts';
import { continuousOnboardingRow } from '#services/continuous-onboarding/row.ts';
import { conversationRow } from '#services/conversation/row.ts';
import { coworkAgentRow } from '#services/cowork-agent/row.ts';
import { discoveryProfilerRow } from '#services/discovery-profiler/row.ts';
import { documentTrackingRow } from '#services/document-tracking/row.ts';
import { experimentationRow } from '#services/experimentation/row.ts';
import { extensionInstallRow } from '#services/extension-install/row.ts';
import { featureRingsRow } from '#services/feature-rings/row.ts';
import { folderPickerRow } from '#services/folder-picker/row.ts';
import { apiWorkerRow } from '#services/hvk-api/row.ts';
import { keymapActionsRow } from '#services/keymap-actions/row.ts';
import { kqzBridgeRow } from '#services/kqz-bridge/row.ts';
import { kqzTeamInfoRow } from '#services/kqz-team-info/row.ts';
import { localFileSettingsRow } from '#services/local-file-settings/row.ts';
import { loggingRow } from '#services/logging/row.ts';
import { meetingBriefRow } from '#services/meeting-brief/row.ts';
import { fileIndexWorkerRow } from '#services/native/linux/file-index/row.ts';
import { onboardingRow } from '#services/onboarding/row.ts';
import { onboardingSurveysRow } from '#services/onboarding-surveys/row.ts';
import { operationalMetricsRow } from '#services/operational-metrics/row.ts';
import { peopleRow } from '#services/people/row.ts';
import {
  pellocUtilsRow,
  platformActionsRow,
  resultActionsRow,
} from '#services/platform-actions/row.ts';
import { queryCacheRow } from '#services/query-cache/row.ts';
import { querySuggestionsRow } from '#services/query-suggestions/row.ts';
import { relevanceSnapshotRow } from '#services/relevance-snapshot/row.ts';
import { routeNavigationRow } from '#services/route-navigation/row.ts';
import { searchWorkerRow } from '#services/search/row.ts';
import { sessionsRow } from '#services/sessions/row.ts';
import { settingsRow } from '#services/settings/row.ts';
import { speechToTextRow } from '#services/speech-to-text/row.ts';
import { stackAdminSettingsRow } from '#services/stack-admin-settings/row.ts';
import { stackRefusedTextsRow } from '#services/stack-refused-texts/row.ts';
import { stackSuggestionsRow } from '#services/stack-suggestions/row.ts';
import { stacksRow } from '#services/stacks/row.ts';
import type { Surroundings } from '#services/start-row.ts';
import { surveyFeedbackRow } from '#services/survey-feedback/row.ts';
import { timingBusRow } from '#services/timing-bus/row.ts';
import { transcriptsRow } from '#services/transcripts/row.ts';
import { typeaheadWorkerRow } from '#services/typeahead-search/row.ts';
import { unsentTextsRow } from '#services/unsent-texts/row.ts';
import { updaterRow } from '#services/updater/row.ts';
import { urlMetadataRow } from '#services/url-metadata/row.ts';
import { userMetadataRow } from '#services/user-metadata/row.ts';
import {
  environmentContextRow,
  logoutRow,
  settingActionsRow,
  workerHealthRow,
} from './own-rows.ts';
import { awaited, type Phase, startPhases } from './start-rows.ts';
import { prepareSurroundings } from './surroundings.ts';
import { worker } from './worker.ts';

/**
 * Starts the services and workers of the application. Resolves when those are there that others can't
 * do without; the last ones may still be starting.
 *
 * @param firstPage Resolves when the user sees it. Never fails.
 */
export async function registerMainServices(
  host: Host,
  firstPage: Promise<void>,
): Promise<Surroundings> {
  // Has to be finished before any row starts, because the rows take their parts from this object:
  // `environmentContextRow` reads `environment`, `logoutRow` reads `database` and
  // `metricsReporter`, and `settingActionsRow` reads `database` and `records`. If the preparation
  // fails, no phase begins and the caller gets the rejection.
  const surroundings = await prepareSurroundings(host, firstPage);
  // Seven rows carry `awaited`: environment context, settings, API worker, audit logging, feature
  // rings, experimentation and query cache. The last phase has no such row, so code that runs
  // after this line can't count on its services; route navigation, for example, may not be there
  // yet. `phases` is a `const` further down, which works because it is read only when this
  // function runs, not while the module loads. Off Linux the group of the file index stays in the
  // table but is empty, so the fourth phase has six groups on every system.
  await startPhases(phases, surroundings, buildSettings.servicesTimeLimitMs);
  // The same object that went to `startPhases`, so the caller works with the same database and
  // records as the rows. It is returned only when both steps above have succeeded.
  return surroundings;
}

/** The order of all services. How each one starts stands in its own `row.ts`. */
const phases: readonly Phase<Surroundings>[] = [
  // What all others report to.
  [
    [
      awaited(environmentContextRow),
      operationalMetricsRow,
      workerHealthRow,
      discoveryProfilerRow,
      timingBusRow,
      logoutRow,
    ],
  ],
  // The windows wait for the settings, nearly everything else for the workers.
  [
    [
      awaited(settingsRow),
      pellocUtilsRow,
      platformActionsRow,
      resultActionsRow,
      settingActionsRow,
      keymapActionsRow,
    ],
    [awaited(worker(apiWorkerRow))],
  ],
  [[sessionsRow]],
  [
    [loggingRow, awaited(auditLoggingRow)],
    [awaited(featureRingsRow), awaited(experimentationRow)],
    [awaited(queryCacheRow)],
    // Other systems have an index of their own.
    process.platform === 'linux' ? [worker(fileIndexWorkerRow)] : [],
    [worker(searchWorkerRow)],
    [worker(typeaheadWorkerRow)],
  ],
  // Features.
  [
    [
      surveyFeedbackRow,
      onboardingRow,
      continuousOnboardingRow,
      onboardingSurveysRow,
      kqzTeamInfoRow,
      peopleRow,
      userMetadataRow,
      querySuggestionsRow,
      routeNavigationRow,
      connectorsRow,
      connectorDesktopAuthRow,
      kqzBridgeRow,
      conversationRow,
      composeRow,
      agenticAppsRow,
      cloudDocsRow,
      coworkAgentRow,
      unsentTextsRow,
      speechToTextRow,
      transcriptsRow,
      urlMetadataRow,
      stackRefusedTextsRow,
      stacksRow,
      stackAdminSettingsRow,
      stackSuggestionsRow,
      commentsRow,
      calendarEventsRow,
      meetingBriefRow,
      documentTrackingRow,
      relevanceSnapshotRow,
      folderPickerRow,
      localFileSettingsRow,
      browserDataRow,
      extensionInstallRow,
      localSearchRow,
    ],
    [updaterRow],
  ],
];
