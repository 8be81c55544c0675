import { randomUUID } from 'node:crypto';
import type { ConnectionRecord, ConnectorRecord } from '#api/records/connection.ts';
import { CloudError } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';
import { sampleUsers } from '../sample-team.ts';
import type { Store } from '../store/store.ts';
import { ownPlace, sharedByStacks } from '../workspace/own-files.ts';
import { appCatalogue, connectorIdOf, workApps } from './app-catalogue.ts';

interface StoredConnection {
  type: string;
  /** Mostly an e-mail address. */
  account: string;
  connectedMs: number;
  /** Tool servers have names of their own. */
  name?: string;
  isExpired?: boolean;
}

/** Milliseconds until the contents of a new connection can be found. */
const firstSyncMs = 8000;

/** Whoever has both sees the same meetings in them. */
export const calendarTypes: readonly string[] = ['googleCalendar', 'outlook_calendar'];

/** The accounts that users have connected, each their own. */
export class Connections {
  readonly #records;
  readonly #user;
  readonly #store;

  constructor({ store, user }: Pick<RequestContext, 'store' | 'user'>) {
    this.#records = store.records<StoredConnection>('connection', user.accountId);
    this.#user = user;
    this.#store = store;
  }

  list(): ConnectionRecord[] {
    return this.#records.list().map(({ id, value }) => describeConnection(id, value));
  }

  /** The types whose contents the user can find. Of files that aren't the team's, their own and shared ones. */
  searchableTypes(): string[] {
    const types = this.#syncedTypes();
    if (!types.includes('havlund')) return types;
    const own = ownPlace('havlund', this.#user.uid);
    return [...types, own, ...sharedByStacks(this.#store, this.#user.accountId, own)];
  }

  #syncedTypes(): string[] {
    return this.#records
      .list()
      .filter(({ value }) => value.connectedMs + firstSyncMs <= Date.now())
      .map(({ value }) => value.type);
  }

  /** Whether an app is connected whose contents can't be found yet. */
  isFirstSync(type: string): boolean {
    const connected = this.#records.list().some(({ value }) => value.type === type);
    return connected && !this.#syncedTypes().includes(type);
  }

  /** The app with the user's calendar, if they have connected one. */
  calendarType(): string | undefined {
    return this.#syncedTypes().find((type) => calendarTypes.includes(type));
  }

  find(id: string): StoredConnection | undefined {
    return this.#records.get(id)?.value;
  }

  /** With the id of an old connection, that one is connected again. */
  add(type: string, { id = randomUUID(), name }: { id?: string; name?: string } = {}): string {
    const account = this.#user.email;
    this.#records.put(id, { type, account, connectedMs: Date.now(), name });
    return id;
  }

  /** Lets all connections of a type stop working until they are connected again. */
  expire(type: string): void {
    for (const { id, value } of this.#records.list()) {
      if (value.type === type) this.#records.put(id, { ...value, isExpired: true });
    }
  }

  remove(id: string): void {
    const connection = this.find(id);
    if (!connection) throw new CloudError('connection_not_found');
    if (appCatalogue[connection.type]?.isOfTeam && !this.#user.isTeamAdmin) {
      throw new CloudError('managed_by_admin', 403);
    }
    this.#records.delete(id);
  }
}

export function connectSampleApps(store: Store): void {
  for (const user of sampleUsers) {
    const records = store.records<StoredConnection>('connection', user.accountId);
    if (records.count() > 0 || store.records('connected-samples').get(user.accountId)) continue;
    // The team's own storage is there for everybody.
    const types = user.firstSignIn ? Object.keys(workApps) : ['havlund'];
    for (const type of types) {
      records.put(`${type}-${user.uid}`, { type, account: user.email, connectedMs: 0 });
    }
    store.records('connected-samples').put(user.accountId, true);
  }
}

export function describeConnector(type: string): ConnectorRecord {
  const { displayName, description, group, fields } = appCatalogue[type] ?? {};
  return {
    id_attrs: { id: connectorIdOf(type), type, platform: { '.tag': 'duarc' } },
    branding: { display_name: displayName, brief_description: description },
    details: { supports_upstream: type in workApps },
    auth_details: {
      ...(group && { group_id: group }),
      ...(fields && { prompt_configuration: { fields: [...fields] } }),
    },
  };
}

function describeConnection(id: string, connection: StoredConnection): ConnectionRecord {
  const { type, account, connectedMs, name, isExpired } = connection;
  const { id_attrs, branding } = describeConnector(type);
  const isSynced = connectedMs + firstSyncMs <= Date.now();
  // The sample's own have been there for long: their sync ran this hour.
  const start = connectedMs || Math.floor(Date.now() / 3_600_000) * 3_600_000 - firstSyncMs;
  const end = new Date(start + firstSyncMs).toISOString();
  return {
    id_attributes: { id, connector: id_attrs },
    connection_status: { '.tag': isExpired ? 'expired' : 'connected' },
    sync_status: {
      sync_progress: {
        start_time: new Date(start).toISOString(),
        ...(isSynced && { end_time: end }),
        last_successful_sync_time: isSynced ? end : '',
      },
    },
    metadata: {
      owner: { owner: { '.tag': appCatalogue[type]?.isOfTeam ? 'team' : 'user' } },
      display_identifier: account,
    },
    branding: { ...branding, ...(name && { display_name: name }) },
  };
}

/** The app that a connection of the user leads to. */
export function typeOfConnection(id: string, context: RequestContext): string {
  const connection = new Connections(context).find(id);
  if (!connection) throw new CloudError('connection_not_found');
  return connection.type;
}
