/*
 * Describes how the stacks service starts: with separate databases for stacks and for edits, and
 * with callbacks that reach other services through getp. Whether moved stacks are followed depends
 * on a feature flag.
 */
import { getp } from '#mesh/services.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import type { ServiceRow } from '../start-row.ts';
import { startStacksService } from './start-stacks-service.ts';

export const stacksRow: ServiceRow = {
  service: 'stacks',
  level: 'nonFatal',
  start: ({ database, leftWork }) =>
    startStacksService({
      records: database('stacks'),
      edits: database('stack-edits'),
      leftWork,
      api: getp('hvk-api'),
      // Looked up at each call, not once while the service starts.
      getAccount: () => getp('vesk-auth').getCurrentAccount(),
      followsMigrations,
      keepRefusedText: (text) => getp('stack-refused-texts').noteRefusedText(text),
      keepUnsentTexts: (shareId) => getp('stack-refused-texts').keepUnsentTexts(shareId),
      followIds: (ids) => getp('unsent-texts').followIds(ids),
    }),
};

async function followsMigrations(): Promise<boolean> {
  const flag = 'vesk_stacks_2026_04_28_namespace_migration_cache_eviction';
  // A lookup that fails counts as off, so the caller gets false and no error.
  try {
    return isFeatureOn(await getCachedOrFetchFeatureValue(flag));
  } catch {
    // The stacks are there without it, if need be twice for a while.
    return false;
  }
}
