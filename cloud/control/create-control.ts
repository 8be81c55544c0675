/*
 * Carries out each control call directly on the state of a cloud in the same process. Calls that
 * name a user go through `find` first, which turns the address into an account or fails with 404.
 * Some settings change live objects such as `grants` and `faults`, others are written to the store
 * as records. The methods are async even where the work is not, so an error reaches the caller as
 * a rejection.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { Connections } from '../apps/connections.ts';
import { CloudError } from '../cloud-error.ts';
import type { CloudState } from '../cloud-state.ts';
import { setFeatureRing } from '../feature-rings.ts';
import type { CloudUser } from '../sample-team.ts';
import { Releases } from '../updates/releases.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { CloudControl } from './cloud-control.ts';

/** The control of a cloud in this process. */
export function createControl(state: CloudState, countOpenRequests: () => number): CloudControl {
  const { store, accounts, grants, channels, flags, faults, coworkPace, scheduler } = state;
  return {
    setFault: async (target, fault) => faults.set(target, fault),
    clearFaults: async () => faults.clear(),

    setFlag: async (name, value, rules) => flags.set(name, { defaultValue: value, rules }),
    resetFlag: async (name) => flags.reset(name),
    setFeatureRing: async (email, ring) => setFeatureRing(store, find(email).accountId, ring),

    async setPublicStackLinks(isAllowed) {
      store.records<boolean>('public-stack-links', accounts.team.id).put('', isAllowed);
    },

    async setTokenLifetime(seconds) {
      grants.accessTokenSeconds = seconds;
    },
    expireTokens: async (email) => grants.expireAccessTokens(find(email).accountId),
    setSuspended: async (email, isSuspended) =>
      accounts.change(find(email).accountId, { isSuspended }),

    expireConnections: async (email, connectorType) =>
      new Connections({ store, user: find(email) }).expire(connectorType),

    setCoworkPace: async (milliseconds, stopAfter) => coworkPace.set(milliseconds, stopAfter),

    rewriteDocument: async (url, text) => new Workspace(store).rewrite(url, text),

    async setBriefDelay(milliseconds) {
      store.records<number>('brief-delay').put('', milliseconds);
    },

    makeSchedulesDue: async (email) => scheduler.makeDue(find(email).accountId),

    advanceChannel: async (channel) => channels.advance(channel),

    async publishRelease({ version, channel = 'latest', contents, sha512 }) {
      // The contents come as Base64 because a call may travel as JSON, which can't hold bytes.
      new Releases(store).publish(channel, version, Buffer.from(contents, 'base64'), sha512);
    },

    async readRecords(kind, email) {
      // Without an address, `find` is skipped and no owner is passed on, so an unknown address
      // fails while a missing one does not.
      const records = store.records(kind, email && find(email).accountId);
      return records.list().map(({ value }) => value);
    },

    async measure() {
      // Must come before the heap is read: garbage not yet collected would otherwise look like a
      // leak.
      collectGarbage();
      return {
        openRequests: countOpenRequests(),
        followers: channels.followerCount + flags.followerCount,
        heapBytes: process.memoryUsage().heapUsed,
      };
    },
  };

  function find(email: string): CloudUser {
    const user = accounts.findByEmail(email);
    if (!user) throw new CloudError('unknown_user', 404, { email });
    return user;
  }
}

/** Node offers it only by a flag, which may also be set late. */
function collectGarbage(): void {
  // The order matters: a context gets `gc` as a global when it is created, so the flag has to be
  // set before the new context. The running one would not gain it.
  setFlagsFromString('--expose-gc');
  runInNewContext('gc')();
}
