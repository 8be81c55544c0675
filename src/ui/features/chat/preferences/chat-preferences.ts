/*
 * Reads and changes the preferences that hold for all chats, with the query cache in front of the
 * conversation service. The list of models comes from a cloud query and is mapped to the app's own
 * shape. The stored model is checked against that list and, when it is missing there, dropped from
 * both cache and service.
 */
import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { useCallback, useEffect } from 'react';
import type { AvailableModelRecord } from '#api/records/conversation.ts';
import type { AvailableModel } from '#chat-model/conversation.ts';
import { getp } from '#mesh/services.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';

/** What the user has chosen for all chats. Menus write into the page's cache at once. */
export const chatPreferences = {
  selectedModel: queryOptions({
    queryKey: ['userPreferences', 'selectedModel'],
    queryFn: () => getp('conversation').loadSelectedModel(),
    placeholderData: null,
  }),
  selectedAgent: queryOptions({
    queryKey: ['userPreferences', 'selectedAgent'],
    queryFn: () => getp('conversation').loadSelectedAgent(),
  }),
  isWebSearchEnabled: queryOptions({
    queryKey: ['userPreferences', 'enableWebSearch'],
    queryFn: () => getp('conversation').loadIsWebSearchEnabled(),
  }),
};

export interface AvailableModels {
  availableModels: { models: readonly AvailableModel[] };
  isLoading: boolean;
  isError: boolean;
  error: Error | null;
}

/** The language models that may answer: none while they load or can't be had. */
export function useAvailableModels(): AvailableModels {
  // The mapping function is declared once for the module, so the query library can reuse its
  // result while the data stays the same.
  const { data, isLoading, isError, error } = useQuery({
    ...cloudQuery('contextEngineConversationsListAvailableModels', {}),
    select: toAvailableModels,
  });
  return { availableModels: data ?? noModels, isLoading, isError, error };
}

/**
 * Has to be one shared object: useSelectedModel compares by identity to tell missing data from a
 * list that came back empty.
 */
const noModels: AvailableModels['availableModels'] = { models: [] };

/** The chosen model's id; empty for "Best", null when none was chosen. One that is gone is forgotten. */
export function useSelectedModel(): string | null {
  const client = useQueryClient();
  const { availableModels, isLoading, isError } = useAvailableModels();
  const { data: stored = null } = useQuery(chatPreferences.selectedModel);
  // While the list loads or after it failed nothing is judged, or a valid choice would be thrown
  // away. A list that arrived empty does count as known.
  const isKnown = !isLoading && !isError && availableModels !== noModels;
  // Null and the empty string are never gone, as neither names a model to look up.
  const isGone =
    Boolean(stored) && isKnown && !availableModels.models.some(({ id }) => id === stored);
  useEffect(() => {
    if (!isGone) return;
    reportLogOnlyError(
      new Error(`Stored model preference "${stored}" is no longer available`),
      'Clearing invalid model preference',
      { feature: 'chat_model_selection' },
    );
    // With null in the cache the next render no longer finds the model gone, so the report isn't
    // repeated. The service is told without waiting for it.
    client.setQueryData(chatPreferences.selectedModel.queryKey, null);
    void getp('conversation').clearSelectedModel();
  }, [client, isGone, stored]);
  // Hides the id already in the render that finds it gone, before the effect has run.
  return isGone ? null : stored;
}

export function useModelAgentPreferences(): { saveSelectedAgent: (id?: string) => Promise<void> } {
  const client = useQueryClient();
  const saveSelectedAgent = useCallback(
    async (id?: string) => {
      // Saving has to finish first, or the refetch could still read the former agent.
      await getp('conversation').saveSelectedAgent(id);
      await client.invalidateQueries(chatPreferences.selectedAgent);
    },
    [client],
  );
  return { saveSelectedAgent };
}

function toAvailableModels({ models = [] }: { models?: AvailableModelRecord[] }) {
  return { models: models.map(toModel) };
}

function toModel(record: AvailableModelRecord): AvailableModel {
  // The id is taken before the name because it is the name's default: a record with only the id
  // "m1" is also shown as "m1".
  const { id = '', display_name: displayName = id, description = '' } = record;
  const { is_third_party: isThirdParty = false, model_brand: modelBrand = '' } = record;
  return { id, displayName, description, isThirdParty, modelBrand };
}
