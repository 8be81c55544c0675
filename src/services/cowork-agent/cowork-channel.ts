import { Observable, share } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ZeltChannelState } from '#services/long-poll/zelt-channel.ts';
import { ZeltDriver } from '#services/long-poll/zelt-driver.ts';

const log = tagged('cowork-agent');

/**
 * Tells whenever something has happened in any of the user's sessions. All who listen share one connection.
 * It's only there to be quicker: without the channel nothing comes, and nobody learns why.
 */
export const coworkChannel = new Observable<void>((subscriber) => {
  const driver = new ZeltDriver((text) => {
    log.debugLocal(`[Cowork Zelt Driver] ${text}`);
  });
  const listen = async () => {
    const state = await fetchChannelState();
    // Nobody may be left to listen.
    if (subscriber.closed) return;
    // The next session that is opened asks once more.
    if (!state) return subscriber.complete();
    driver.setChannelStates([state]);
    driver.startListening(
      async () => subscriber.next(),
      async () => {
        const fresh = await fetchChannelState();
        // The driver tries again.
        if (!fresh) throw new Error('There is no channel');
        driver.setChannelStates([fresh]);
      },
    );
  };
  void listen();
  return () => driver.stopListening();
}).pipe(share());

async function fetchChannelState(): Promise<ZeltChannelState | undefined> {
  try {
    const { channel_state: answer } = await getp('hvk-api').callApiV2(
      'codingAgentGetUserZeltToken',
      {},
    );
    const { channel_id, revision_info } = answer?.channel_state ?? {};
    if (!channel_id || !answer?.token) {
      log.infoRemoteNoPii('Zelt token response missing required fields');
      return undefined;
    }
    const { app_id = '', unique_id = '' } = channel_id;
    const revision = String(revision_info?.revision ?? 0);
    return { channel_id: { app_id, unique_id }, revision, token: answer.token };
  } catch (error) {
    log.infoRemoteNoPii('Failed to fetch zelt token, falling back to interval polling');
    log.debug('Zelt token fetch error', error);
    return undefined;
  }
}
