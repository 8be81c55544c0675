/*
 * Reads the server's prompts and the override history of one prompt through TanStack Query, and
 * saves overrides through a mutation. A successful save invalidates the list and the history of
 * that prompt, so components that use either hook are updated without hearing from the one that
 * saved. Failed calls pass through toPromptError before components see them. Which prompts belong
 * to a kind and variant is decided from their ids alone.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import type { DailyBriefingPrompt } from '#api/routes/assistant.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { toPromptError } from './prompt-error.ts';

const log = tagged('prompt-lab');

export type ServerPrompt = DailyBriefingPrompt;
export type PromptKind = 'card' | 'narrative';
export type PromptVariant = 'legacy' | 'agentic';

/**
 * The query and its invalidations must share this key; with a different one, a save or a refresh
 * would leave the old list in place.
 */
const promptsKey = ['daily-brief-prompts'];
const historyKey = 'daily-brief-prompt-history';

/**
 * 5 * 60,000 is 300,000 ms. Within these five minutes a component that mounts takes the list from
 * the cache instead of asking again.
 */
const promptsFreshMs = 5 * 60_000;
const historyFreshMs = 30_000;

/** The prompts by which the cloud writes briefs. */
export function useServerDailyBriefingPrompts({ enabled = true } = {}) {
  const client = useQueryClient();
  const query = useQuery({
    queryKey: promptsKey,
    async queryFn() {
      try {
        const answer = await getp('hvk-api').callApiV2('controlCenterGetDailyBriefingPrompts', {});
        const { prompts = [], overrides_fingerprint: overridesFingerprint } = answer;
        log.debug(`Loaded ${prompts.length} server prompts`);
        return { prompts, overridesFingerprint, fetchedAtMs: Date.now() };
      } catch (error) {
        throw toPromptError(error);
      }
    },
    enabled,
    staleTime: promptsFreshMs,
    retry: false,
  });
  // Invalidating overrides the fresh time, so a refresh asks the server even when the list has
  // just been loaded.
  return { ...query, refresh: () => client.invalidateQueries({ queryKey: promptsKey }) };
}

/** Puts a text in the place of what can be edited of a prompt. */
export function useSavePromptOverride() {
  const client = useQueryClient();
  return useMutation({
    async mutationFn({ promptId, overrideText }: { promptId: string; overrideText: string }) {
      // Stands outside the try, so the caller gets this message unconverted and no failed save is
      // logged.
      if (!promptId) throw new Error('Cannot save: prompt_id is required');
      try {
        const answer = await getp('hvk-api').callApiV2('controlCenterDebugSetDailyBriefingPrompt', {
          prompt_id: promptId,
          override_text: overrideText,
        });
        const { batch_id: batchId, overrides_fingerprint: overridesFingerprint } = answer;
        log.debug(`Saved override for ${promptId} (batch_id=${batchId || 'n/a'})`);
        return { batchId, overridesFingerprint };
      } catch (cause) {
        const error = toPromptError(cause);
        log.errorLocal(`Failed to save override for ${promptId}: ${error.message}`);
        throw error;
      }
    },
    async onSuccess(_, { promptId }) {
      // The mutation stays pending until these refetches have settled, so a save button tied to it
      // is released only then. The history key omits the limit on purpose: keys match by prefix,
      // so every cached limit of this prompt is covered.
      await Promise.all([
        client.invalidateQueries({ queryKey: promptsKey }),
        client.invalidateQueries({ queryKey: [historyKey, promptId] }),
      ]);
    },
  });
}

/** What has been put there before, as the cloud orders it. */
export function usePromptOverrideHistory(promptId: string, { enabled = true, limit = 20 } = {}) {
  const client = useQueryClient();
  // The limit is part of the key, so each length of history is cached by itself. An empty promptId
  // keeps the query off whatever the caller passes as enabled.
  const query = useQuery({
    queryKey: [historyKey, promptId, limit],
    async queryFn() {
      try {
        const answer = await getp('hvk-api').callApiV2(
          'controlCenterListDailyBriefingPromptHistory',
          { prompt_id: promptId, limit },
        );
        const { entries = [] } = answer;
        log.debug(`Loaded ${entries.length} history entries for ${promptId}`);
        return { entries, fetchedAtMs: Date.now() };
      } catch (error) {
        throw toPromptError(error);
      }
    },
    enabled: enabled && promptId !== '',
    staleTime: historyFreshMs,
    retry: false,
  });
  const refresh = async () => {
    if (promptId) await client.invalidateQueries({ queryKey: [historyKey, promptId] });
  };
  return { ...query, refresh };
}

/** Prompts that write cards or prose, for agents or without. */
export function choosePrompts(
  prompts: readonly ServerPrompt[],
  kind: PromptKind,
  variant: PromptVariant,
): ServerPrompt[] {
  // An id that contains both "narrative" and "agentic" is found under that kind and variant. One
  // with neither word counts as card and legacy, and so does a prompt without an id, which is read
  // as an empty string. Thus each prompt fits exactly one of the four combinations.
  return prompts.filter(({ prompt_id: id = '' }) => {
    const isNarrative = id.includes('narrative');
    return (
      isNarrative === (kind === 'narrative') && id.includes('agentic') === (variant === 'agentic')
    );
  });
}
