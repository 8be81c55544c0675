import { Accounts } from './accounts.ts';
import { Scheduler } from './agents/schedules/scheduler.ts';
import { Faults } from './control/faults.ts';
import { Pace } from './cowork/pace.ts';
import { Flags } from './flags/flags.ts';
import { Channels } from './notifications/channels.ts';
import { AuthorizationCodes } from './oauth/authorization-codes.ts';
import { desktopClient, type OAuthClient } from './oauth/clients.ts';
import { Grants } from './oauth/grants.ts';
import { ServerKey } from './server-key.ts';
import { Store } from './store/store.ts';

export interface CloudStateOptions {
  /** Path of the SQLite file. Without one, everything ends with the cloud. */
  file?: string;
  /** Seconds; four hours unless told. */
  accessTokenSeconds?: number;
  /** Applications that may sign users in; unless told, the desktop application of this repository. */
  clients?: readonly OAuthClient[];
}

/** Everything that one running cloud consists of, below its web server. */
export type CloudState = ReturnType<typeof createCloudState>;

export function createCloudState({
  file,
  accessTokenSeconds = 4 * 60 * 60,
  clients = [desktopClient],
}: CloudStateOptions) {
  const store = new Store(file);
  const key = new ServerKey(store);
  const accounts = new Accounts(store);
  const channels = new Channels(store, key);
  return {
    store,
    accounts,
    clients,
    codes: new AuthorizationCodes(),
    grants: new Grants(store, accounts, key, accessTokenSeconds),
    channels,
    flags: new Flags(store),
    faults: new Faults(),
    coworkPace: new Pace(),
    scheduler: new Scheduler({ store, accounts, channels }),
  };
}
