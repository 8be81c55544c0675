/*
 * Follows up a suite's sign-in that brought no new connection. It waits until the user looks at
 * the page again and checks once; a find there becomes the result. Otherwise it returns an empty
 * message at once and goes on checking in the background, where a find shows only in the store and
 * the report. Both ways compare with the same list from before the sign-in and share the latest
 * find, and the signal ends them.
 */
import { tagged } from '#runtime/logging/logger.ts';
import { pollInBackground, whenLookedAt } from '../connect/background-poll.ts';
import { findNewConnections } from '../connect/new-connections.ts';
import type { ConnectorConnection } from '../model/connector-records.ts';
import type { GroupConnectResult, GroupConnectSurroundings } from './connect-group-connector.ts';
import type { ConnectorGroup } from './connector-groups.tsx';
import { describeGroupConnectResult } from './describe-group-result.ts';

const log = tagged('pollGroupConnector');

/**
 * Looks for the connections of a suite when the user is back, then for some minutes without a word:
 * Google asks again for what wasn't ticked.
 */
export async function pollGroupConnector(
  group: ConnectorGroup,
  before: readonly ConnectorConnection[],
  { store, reporter, signal }: GroupConnectSurroundings,
): Promise<GroupConnectResult> {
  const { groupId, connectorTypes } = group;
  // Set by each check and read after it, because check itself only answers whether there is
  // anything.
  let found: ConnectorConnection[] = [];
  const check = async () => {
    found = findNewConnections(before, await store.refresh(), connectorTypes);
    return found.length > 0;
  };
  const takeOver = async () => {
    // The connections are already found here, so a catalogue that can't be reloaded mustn't turn
    // success into failure.
    const catalogue = await store.refreshConnectors().catch(() => []);
    store.setLoading(connectorTypes, false);
    reporter.succeeded();
    return catalogue;
  };

  await whenLookedAt(signal);
  // The wait may also end through the signal, and then no check is made.
  if (!signal.aborted) {
    log.infoRemoteNoPii('pollGroupConnector: focusReceived', { groupId });
    // A failed refresh counts as nothing found, so the search goes on in the background.
    if (await check().catch(() => false)) {
      const newConnectionCount = found.length;
      const details = { groupId, newConnectionCount };
      log.infoRemoteNoPii('pollGroupConnector: focusCheckSuccess', details);
      const message = describeGroupConnectResult(group, found, before, await takeOver());
      return { success: true, message };
    }
  }
  log.infoRemoteNoPii('pollGroupConnector: focusCheckNoConnection', { groupId });
  // The apps stop loading before the background search, so the user can use them meanwhile.
  store.setLoading(connectorTypes, false);
  // Not awaited, so the caller has its answer while the search goes on. Until something is found,
  // the reporter hears of neither success nor failure.
  void backgroundPollGroupConnector();
  return { success: false, message: '' };

  async function backgroundPollGroupConnector(): Promise<void> {
    if (signal.aborted) return;
    log.infoRemoteNoPii('pollGroupConnector: backgroundPollStarted', { groupId });
    const elapsedMs = await pollInBackground(check, signal);
    // Undefined means that the search ended without a find. Only running out of time is logged,
    // not an abort.
    if (elapsedMs === undefined) {
      const text = 'pollGroupConnector: backgroundPollTimeout';
      if (!signal.aborted) log.infoRemoteNoPii(text, { groupId });
      return;
    }
    const details = { groupId, elapsedMs, newConnectionCount: found.length };
    log.infoRemoteNoPii('pollGroupConnector: backgroundPollSuccess', details);
    // The result was returned long before, so the catalogue goes unused and no message is made.
    await takeOver();
  }
}
