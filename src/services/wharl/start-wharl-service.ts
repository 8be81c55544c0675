import { provide } from '#mesh/services.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { type FeatureName, isFeatureOn } from '#runtime/flags/registry.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isDatabaseDamage, isUnusableDatabase } from '#runtime/storage/node/kv-database.ts';
import { deleteDatabase } from '#runtime/storage/node/versioned-database.ts';
import type { JsonCondition } from '#services/connectors/update-time-conditions.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { WharlIndexEntry, WharlService } from './contract.ts';
import type { EmbeddingEngine } from './engine/embedding-engine.ts';
import type { OpenEngine } from './load-engine.ts';
import { buildWharlConditions, isNotFromChatApp } from './result-conditions.ts';
import { toWharlSearchResults } from './stored-results.ts';
import { wharlFlag } from './wharl-check.ts';

export interface WharlServiceOptions {
  /** Undefined where no engine can run. */
  openEngine: OpenEngine | undefined;
  /** File of the index. */
  path: string;
}

/** Milliseconds after the last of a burst of additions: taking them in is the costly part. */
const indexDelayMs = 5000;
const defaultLimit = 100;
/** What a text is worth that has all words of the query, whatever it is about. */
const wordShare = 0.7;

const log = tagged('service-wharl');

export function startWharlService(options: WharlServiceOptions) {
  const service = createWharlService(options);
  log.infoRemoteNoPii(options.openEngine ? 'Wharl is available' : 'Wharl is not available');
  if (options.openEngine) {
    registerLogoutCallback('wharl', () => {
      log.debugLocal('Handling logout in wharl service');
      return service.clearWharl();
    });
  }
  return provide('wharl', service, { dependencies: [] });
}

export function createWharlService({ openEngine, path }: WharlServiceOptions): WharlService {
  let engine: EmbeddingEngine | undefined;
  let timer: NodeJS.Timeout | undefined;
  const isAvailable = openEngine !== undefined;

  /** Works on a damaged file and on a full disk too. The next call begins a new one. */
  const discard = () => {
    try {
      engine?.shutdown();
    } finally {
      engine = undefined;
      deleteDatabase(path);
    }
  };
  /** With a damaged index nothing would be found, taken or removed for ever. */
  const discardIfDamaged = (error: unknown, isDamage = isDatabaseDamage) => {
    if (!isDamage(error)) return;
    log.errorRemoteNoPii('The local index is damaged and begins anew', error);
    discard();
  };
  /** Opened when it is first needed, and again after it was cleared. */
  const getEngine = () => {
    try {
      engine ??= openEngine?.(path);
    } catch (error) {
      discardIfDamaged(error, isUnusableDatabase);
      engine = openEngine?.(path);
    }
    return engine;
  };
  const getEngineIfOn = async () =>
    isAvailable && (await isOn(wharlFlag)) ? getEngine() : undefined;
  const change = (current: EmbeddingEngine | undefined, make: (it: EmbeddingEngine) => void) => {
    try {
      if (current) make(current);
    } catch (error) {
      discardIfDamaged(error);
      throw error;
    }
  };

  const cancelIndexing = () => clearTimeout(timer);
  const scheduleIndexing = () => {
    cancelIndexing();
    timer = setTimeout(() => {
      engine?.index().catch((error: unknown) => {
        log.errorRemoteNoPii('error updating wharl embeddings and index', error);
        discardIfDamaged(error);
      });
    }, indexDelayMs);
  };

  return {
    async addToWharl(entries) {
      change(await getEngineIfOn(), (current) => {
        for (const entry of entries) addEntry(current, entry);
        scheduleIndexing();
      });
    },
    async removeFromWharl(results) {
      change(await getEngineIfOn(), (current) => {
        for (const { uuid } of results) current.remove(uuid);
      });
    },
    async searchWharl(query, { filters = [], topK = defaultLimit, wharlSqlFilters = [] } = {}) {
      try {
        const current = await getEngineIfOn();
        if (!current) return [];
        const showsChats = await isOn('vesk_pelloc_2025_11_07_local_slack_ingestion');
        const further = showsChats ? wharlSqlFilters : [...wharlSqlFilters, isNotFromChatApp];
        let conditions: JsonCondition;
        try {
          conditions = buildWharlConditions(filters, further);
        } catch (error) {
          log.errorRemoteNoPii('error building sql filters', error);
          conditions = buildWharlConditions([], further);
        }
        return toWharlSearchResults(current.search(query, wordShare, topK, conditions));
      } catch (error) {
        log.errorRemoteNoPii('error searching wharl', error);
        discardIfDamaged(error);
        return [];
      }
    },
    isWharlAvailable: async () => isAvailable,
    async getWharlBeginning() {
      const beganAtMs = (await getEngineIfOn())?.beganAtMs() ?? 0;
      // The clock was set back since: everything would be added again and again until then.
      return beganAtMs > Date.now() ? 0 : beganAtMs;
    },
    async clearWharl() {
      cancelIndexing();
      discard();
    },
    async deleteFromWharl({ wharlSqlFilters = [] }) {
      cancelIndexing();
      if (wharlSqlFilters.length === 0) {
        log.warnRemoteNoPii('deleteFromWharl called without a valid filter');
        return;
      }
      try {
        const conditions = buildWharlConditions([], wharlSqlFilters);
        change(getEngine(), (current) => current.delete(conditions));
      } catch (error) {
        log.errorRemoteNoPii('error deleting from wharl', error);
        // What the user no longer allows would be found for ever: callers have to try again.
        throw error;
      }
      // What was added just before it still waits.
      scheduleIndexing();
    },
  };
}

function addEntry(
  engine: EmbeddingEngine,
  { searchResult, contentToIndex, contentLengths = [] }: WharlIndexEntry,
): void {
  const { uuid, providerUpdateAtMs } = searchResult;
  // Some apps count in smaller units: such a time is no date, and may not cost the entries after it.
  const updated = new Date(providerUpdateAtMs || Number.NaN);
  const updatedText = Number.isNaN(updated.getTime()) ? '' : updated.toISOString();
  engine.add(uuid, updatedText, JSON.stringify(searchResult), contentToIndex, contentLengths);
}

async function isOn(flag: FeatureName): Promise<boolean> {
  return isFeatureOn(await getCachedOrFetchFeatureValue(flag));
}
