import type { CoworkSessionState } from '#chat-model/cowork/session-state.ts';
import { applyCoworkChange, type CoworkStateChange } from '#chat-model/cowork/state-change.ts';
import { signIn } from '#cloud/sign-in.ts';
import { runtime } from '#mesh/services.ts';
import { buildSettings, setCloudOrigin } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import type { TestProcess } from '#runtime/test-process.ts';
import { createApiService } from '#services/hvk-api/api-service.ts';
import { createStorage, startAuth } from '#services/vesk-auth/testing/start-auth.ts';
import { startCoworkAgentService } from '../start-cowork-agent-service.ts';

/**
 * Runs the service in this process with everything that it takes to reach a cloud, as a user who is signed
 * in. One at a time.
 */
export async function startCowork(cloud: { origin: string }, { isStreaming = true } = {}) {
  setCloudOrigin(cloud.origin);
  // The cloud runs in this process, too: on a busy machine it may answer late.
  Object.assign(buildSettings, { routeTimeLimitFactor: 10 });
  const auth = await startAuth(cloud, {
    storage: await createStorage({ ...(await signIn(cloud)) }),
  });
  auth.main.provide('experimentation', {
    getCachedOrFetchFeatureValue: async () => (isStreaming ? 'ON' : 'OFF'),
  });
  createApiService(`${cloud.origin}/web-grpc/2/`);
  await startService('cowork-agent', startCoworkAgentService, 'nonFatal');
  return {
    cowork: auth.main.getp('cowork-agent'),
    /** The service as another process sees it. */
    window: auth.main,
    auth,
    [Symbol.dispose]() {
      for (const name of ['cowork-agent', 'hvk-api']) runtime.discoveryInstance.remove(name);
      auth[Symbol.dispose]();
    },
  };
}

/** A window that shows a session. */
export class FollowedSession implements Disposable {
  readonly changes: CoworkStateChange<CoworkSessionState>[] = [];
  #state: CoworkSessionState | undefined;
  #hasEnded = false;
  readonly #following;

  constructor(window: TestProcess, id: string) {
    this.#following = window
      .get('cowork-agent')
      .sessionObserveState(id)
      .subscribe({
        next: (change) => {
          this.changes.push(change);
          this.#state = applyCoworkChange(this.#state, change);
        },
        complete: () => {
          this.#hasEnded = true;
        },
      });
  }

  get state(): CoworkSessionState {
    if (!this.#state) throw new Error('Nothing has come yet');
    return this.#state;
  }

  get hasEnded(): boolean {
    return this.#hasEnded;
  }

  get progress(): string {
    return this.state.turnProgress.status;
  }

  /** Kinds and texts, as a page shows them. */
  get lines(): string[] {
    return Array.from(this.state.items.values(), (item) => {
      const text =
        'text' in item ? item.text : 'content' in item ? item.content.map(textOf).join() : '';
      return `${item.type}: ${text}`;
    });
  }

  [Symbol.dispose](): void {
    this.#following.unsubscribe();
  }
}

function textOf(part: string | { text: string }): string {
  return typeof part === 'string' ? part : part.text;
}
