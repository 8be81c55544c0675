import { featureRings } from '../feature-rings.ts';
import { sampleUsers } from '../sample-team.ts';
import type { Records } from '../store/records.ts';
import type { Store } from '../store/store.ts';
import { flagValues } from './flag-values.ts';

/** A flag as the experiment kit reads it. */
export interface FlagDefinition {
  defaultValue: unknown;
  /** The first rule whose condition fits the user's attributes gives the value. */
  rules?: readonly { condition?: Record<string, unknown>; force?: unknown }[];
}

/** All that the experiment kit downloads. */
export interface FlagPayload {
  status: 200;
  features: Record<string, FlagDefinition>;
  /** Another one for each change: the kit ignores a payload that it seems to know. */
  dateUpdated: string;
}

/** The definitions of the flags. The application evaluates them itself. */
export class Flags {
  readonly #changes: Records<FlagDefinition>;
  readonly #followers = new Set<() => void>();
  #changedAt = Date.now();

  constructor(store: Store) {
    this.#changes = store.records('flag');
  }

  get followerCount(): number {
    return this.#followers.size;
  }

  get payload(): FlagPayload {
    const changes = this.#changes.list().map(({ id, value }) => [id, value]);
    return {
      status: 200,
      features: { ...definitions, ...Object.fromEntries(changes) },
      dateUpdated: new Date(this.#changedAt).toISOString(),
    };
  }

  set(name: string, definition: FlagDefinition): void {
    this.#changes.put(name, definition);
    this.#announce();
  }

  /** Back to what the flag was before anyone switched it. */
  reset(name: string): void {
    if (this.#changes.delete(name)) this.#announce();
  }

  /** Calls back after every change, until the function that it answers is called. */
  follow(onChange: () => void): () => void {
    this.#followers.add(onChange);
    return () => this.#followers.delete(onChange);
  }

  #announce(): void {
    this.#changedAt = Math.max(Date.now(), this.#changedAt + 1);
    for (const onChange of [...this.#followers]) onChange();
  }
}

const teamAdmins = sampleUsers
  .filter(({ isTeamAdmin }) => isTeamAdmin)
  .map(({ accountId }) => accountId);

const definitions: Record<string, FlagDefinition> = Object.fromEntries([
  ...Object.entries(flagValues).map(([name, value]) => [name, { defaultValue: value }]),
  [
    'vesk_web_2024_09_24_published_content_is_admin',
    { defaultValue: false, rules: [{ condition: { id: { $in: teamAdmins } }, force: true }] },
  ],
  // These flags show whether the application tells the ring of its user.
  ...featureRings.map((ring) => [
    `test_feature_ring_${ring}`,
    { defaultValue: false, rules: [{ condition: { feature_rollout_ring: ring }, force: true }] },
  ]),
]);
