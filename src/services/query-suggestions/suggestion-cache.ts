import { v5 as nameBasedId } from 'uuid';
import { getLanguageCode } from '#i18n/i18n.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import type { CachedSuggestion, QuerySuggestionsOptions } from './contract.ts';

const log = tagged('query-suggestions');
const metrics = createMetrics('query-suggestions');

/** What suits the user whatever they look at. */
export const globalScope = 'global';
const scopeNamespace = 'a3f1c7d2-58be-4c90-9b6e-0d7f42e8b135';

export interface CacheLimits {
  /** Milliseconds. */
  ttlMs: number;
  maxSuggestionsPerCache: number;
  /** Share of the old suggestions that new ones take the place of: what the user sees changes slowly. */
  refreshPercentage: number;
  /** Milliseconds from which a suggestion is old. */
  minRefreshAgeMs: number;
}

export interface StoredSuggestion extends CachedSuggestion {
  /** When it came, in milliseconds since the epoch. */
  _timestamp: number;
  /** The user's language at that time: the cloud writes in it. */
  _language?: string;
}

/** When suggestions came, and in which language they were asked for. */
export interface Origin {
  /** Milliseconds since the epoch. */
  time?: number;
  language?: string;
}

type Scopes = Record<string, StoredSuggestion[]>;

/** Which suggestions fit: each combination of query, documents, stack and search has its own. */
export function deriveCacheKey(options: QuerySuggestionsOptions): string {
  const { userQuery, documentIds, documentInfos, stackId, kqzSearchScope } = options;
  const isGlobal =
    !userQuery && !documentIds?.length && !documentInfos?.length && !stackId && !kqzSearchScope;
  if (isGlobal) return globalScope;
  const content = JSON.stringify({
    query: userQuery?.trim().toLowerCase() ?? '',
    docIds: documentIds ?? [],
    kqzDocIds: documentInfos?.map(({ uuid }) => uuid) ?? [],
    stackId,
    kqzSearchScope: kqzSearchScope ?? '',
  });
  return nameBasedId(content, scopeNamespace);
}

/** Keeps suggestions by scope, over restarts. */
export class SuggestionCache {
  readonly #store: KvNamespace;
  readonly #limits: CacheLimits;
  #scopes: Promise<Scopes> | undefined;

  constructor(store: KvNamespace, limits: CacheLimits) {
    this.#store = store;
    this.#limits = limits;
  }

  async get(scope: string): Promise<CachedSuggestion[]> {
    const scopes = await this.#load();
    const stored = scopes[scope] ?? [];
    const key_type = scope === globalScope ? 'global' : 'specific';
    if (stored.length === 0) {
      metrics.recordCountRemote('cache-miss', 1, { key_type });
      return [];
    }
    metrics.recordCountRemote('cache-hit', 1, { key_type });
    metrics.recordStatRemote('cache-size', stored.length);
    const valid = this.#withoutExpired(stored);
    if (valid.length < stored.length) await this.#save({ ...scopes, [scope]: valid });
    return valid.map(({ _timestamp, _language, ...suggestion }) => suggestion);
  }

  /** Leaves out those that are the same for everybody. */
  async set(
    scope: string,
    suggestions: readonly CachedSuggestion[],
    { time = Date.now(), language = getLanguageCode() }: Origin = {},
  ): Promise<void> {
    const scopes = await this.#load();
    const incoming = suggestions
      .filter(({ isStaticSuggestion }) => !isStaticSuggestion)
      .map((suggestion) => ({ ...suggestion, _timestamp: time, _language: language }));
    const existing = this.#withoutExpired(scopes[scope] ?? []);
    const kept = this.#withoutExcess(this.#refresh(existing, incoming));
    metrics.recordStatRemote('final-cache-size', kept.length);
    await this.#save({ ...scopes, [scope]: kept });
  }

  async clear(scope?: string): Promise<void> {
    if (scope === undefined) return this.#save({ [globalScope]: [] });
    const { [scope]: removed, ...others } = await this.#load();
    await this.#save(scope === globalScope && removed ? { ...others, [scope]: removed } : others);
  }

  async markAsUsed(text: string): Promise<void> {
    const scopes = await this.#load();
    const suggestions = (scopes[globalScope] ?? []).map((suggestion) =>
      suggestion.text === text ? { ...suggestion, isUsed: true } : suggestion,
    );
    await this.#save({ ...scopes, [globalScope]: suggestions });
  }

  /** Answers how many suggestions have expired. */
  async removeExpired(): Promise<number> {
    const scopes = await this.#load();
    let removed = 0;
    const valid = Object.entries(scopes).map(([scope, stored]) => {
      const kept = this.#withoutExpired(stored);
      removed += stored.length - kept.length;
      return [scope, kept] as const;
    });
    if (removed > 0) await this.#save(Object.fromEntries(valid));
    metrics.recordCountRemote('total-expired-removed', removed);
    metrics.recordStatRemote('total-scopes', valid.length);
    return removed;
  }

  /** New suggestions take the place of a part of the old ones, and stand behind the others. */
  #refresh(
    existing: readonly StoredSuggestion[],
    incoming: readonly StoredSuggestion[],
  ): readonly StoredSuggestion[] {
    if (existing.length === 0) return incoming;
    if (incoming.length === 0) return existing;
    const { minRefreshAgeMs, refreshPercentage } = this.#limits;
    const now = Date.now();
    const old = existing
      .filter(({ _timestamp }) => now - _timestamp > minRefreshAgeMs)
      .sort((a, b) => a._timestamp - b._timestamp);
    const replaced = new Set(old.slice(0, Math.ceil(old.length * refreshPercentage)));
    if (replaced.size > 0) metrics.recordCountRemote('staggered-refresh-count', replaced.size);
    const kept = existing.filter((suggestion) => !replaced.has(suggestion));
    return withoutDuplicates([...kept, ...incoming]);
  }

  /** Those in another language have expired with the choice of the present one. */
  #withoutExpired(suggestions: readonly StoredSuggestion[]): StoredSuggestion[] {
    const oldest = Date.now() - this.#limits.ttlMs;
    const current = getLanguageCode();
    const valid = suggestions.filter(
      ({ _timestamp, _language }) => _timestamp >= oldest && _language === current,
    );
    const expired = suggestions.length - valid.length;
    if (expired > 0) metrics.recordCountRemote('expired-filtered', expired);
    return valid;
  }

  /** The newest stay. */
  #withoutExcess(suggestions: readonly StoredSuggestion[]): StoredSuggestion[] {
    const excess = suggestions.length - this.#limits.maxSuggestionsPerCache;
    if (excess <= 0) return [...suggestions];
    log.debug(`FIFO eviction: removed ${excess} suggestions`);
    metrics.recordCountRemote('fifo-evicted', excess);
    return suggestions.toSorted((a, b) => a._timestamp - b._timestamp).slice(excess);
  }

  #load(): Promise<Scopes> {
    this.#scopes ??= this.#read().catch((error: unknown) => {
      this.#scopes = undefined;
      throw error;
    });
    return this.#scopes;
  }

  async #read(): Promise<Scopes> {
    const stored = await this.#store.get('scopes');
    return isRecord(stored) && Object.values(stored).every(Array.isArray)
      ? // Only this class writes there.
        (stored as Scopes)
      : { [globalScope]: [] };
  }

  async #save(scopes: Scopes): Promise<void> {
    this.#scopes = Promise.resolve(scopes);
    await this.#store.set('scopes', scopes);
  }
}

/** Of the same text the newest counts, where the first one stood. What was asked stays so. */
function withoutDuplicates(suggestions: readonly StoredSuggestion[]): StoredSuggestion[] {
  const byText = new Map<string, StoredSuggestion>();
  for (const suggestion of suggestions) {
    const other = byText.get(suggestion.text);
    const newest = other && other._timestamp >= suggestion._timestamp ? other : suggestion;
    const isUsed = other?.isUsed || suggestion.isUsed;
    byText.set(suggestion.text, { ...newest, ...(isUsed && { isUsed }) });
  }
  const removed = suggestions.length - byText.size;
  if (removed > 0) metrics.recordCountRemote('duplicates-removed', removed);
  return [...byText.values()];
}
