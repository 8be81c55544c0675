/*
 * Answers which stacks steps the user has been through, from the nearest place that knows: the
 * large store, then the local values, then the cloud. What a farther place knows is copied to the
 * nearer ones, so later reads stop earlier. Setting the state writes to the three places in that
 * same order. In the cloud the steps have other names and are 1 or 0, in JSON that is encoded
 * twice.
 */
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import type { OnboardingService, StacksOnboardingState } from './contract.ts';
import type { LocalOnboarding } from './local-onboarding.ts';
import { readMetadataOnce, writeMetadata } from './user-metadata.ts';

const METADATA_KEY = 'VESK_ONBOARDING_STACKS_ITEMS';
const STORE_KEY = 'stacksOnboardingState';

const logger = tagged('service-onboarding');

/** Names of the steps here, and in the user's metadata. */
const steps = {
  createdStack: 'create',
  startedChat: 'chat',
  addedItem: 'item',
  viewedSplash: 'splash',
  querySuggestionsTooltipDismissed: 'queryTip',
  seenStackSharingInfoModal: 'stackShareInfo',
  seenNuxModal: 'nuxModal',
} as const satisfies Record<keyof StacksOnboardingState, string>;

/** What the user knows of stacks: kept in a store here, in the local values, and in the cloud. */
export function stacksOnboarding(
  store: LargeKvStore,
  local: LocalOnboarding,
): Pick<OnboardingService, 'getStacksOnboardingState' | 'setStacksOnboardingState'> {
  // Handles its own failure, so readers can start it without waiting and no rejection is left
  // open.
  const keep = (state: Partial<StacksOnboardingState>) =>
    store.set(STORE_KEY, JSON.stringify(state)).catch((error: unknown) => {
      const text = 'setStacksOnboardingState - Failed to write to LargeKvStore';
      logger.errorRemoteNoPii(text, error);
    });

  return {
    async getStacksOnboardingState() {
      try {
        const text = await store.get(STORE_KEY);
        // Text that doesn't parse lands in the same catch as a failed read, and the search goes on
        // with the local values.
        if (text) return JSON.parse(text);
      } catch (error) {
        const text = 'getStacksOnboardingState - Failed to read from LargeKvStore';
        logger.errorRemoteNoPii(text, error);
      }
      const known = await local.get('stacksOnboardingState');
      if (known) {
        void keep(known);
        return known;
      }
      const state = await readFromCloud();
      // An empty state means the cloud has nothing yet. It isn't kept, so the next read asks the
      // cloud again; neither is undefined, which follows a failure.
      if (state && Object.keys(state).length > 0) {
        void keep(state);
        local.store('stacksOnboardingState', state).catch((error: unknown) => {
          logger.errorRemoteNoPii('The stacks onboarding was not kept here', error);
        });
      }
      return state;
    },
    async setStacksOnboardingState(state) {
      await keep(state);
      // Unlike the other two writes, a failure here reaches the caller, and the cloud is then not
      // written.
      await local.set('stacksOnboardingState', state);
      // Walks the known steps rather than the given state, so each step is sent: `createdStack:
      // true` becomes `create: 1`, a false one 0.
      const items = Object.entries(steps).map(([name, step]) => [
        step,
        state[name as keyof typeof steps] ? 1 : 0,
      ]);
      try {
        const text = JSON.stringify(Object.fromEntries(items));
        // The text is JSON already; this second encoding makes it a JSON string, which
        // readFromCloud undoes with two parses.
        await writeMetadata(METADATA_KEY, JSON.stringify(text));
      } catch (error) {
        const text = `setStacksOnboardingState - Failed to set ${METADATA_KEY}`;
        logger.errorRemoteNoPii(text, error);
      }
    },
  };
}

/** Empty when the cloud knows nothing yet, undefined when it can't be asked. */
async function readFromCloud(): Promise<Partial<StacksOnboardingState> | undefined> {
  try {
    const text = await readMetadataOnce(METADATA_KEY);
    // The first parse gives a text such as `{"chat":0}`, the second its fields. There, startedChat
    // becomes false and every other step true.
    const inner: unknown = text && JSON.parse(text);
    if (!inner) return {};
    const items: unknown = JSON.parse(String(inner));
    const fields = isRecord(items) ? items : {};
    // A step that the cloud doesn't know of is none that users need to be shown.
    return Object.fromEntries(
      Object.entries(steps).map(([name, step]) => [name, fields[step] !== 0]),
    );
  } catch (error) {
    // A SyntaxError comes from one of the two parses; other errors are logged as a failed fetch.
    logger.errorRemoteNoPii(
      error instanceof SyntaxError
        ? `Failed to parse ${METADATA_KEY} value`
        : `getStacksOnboardingState - Failed to fetch ${METADATA_KEY}`,
      error,
    );
    return undefined;
  }
}
