import { getp } from '#mesh/services.ts';
import { chatPreferences, useAvailableModels, useSelectedModel } from '#ui/features/chat/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { modelSelectionEvent } from './picker-events.ts';
import { useKeepChoice } from './use-keep-choice.ts';

export interface PickerReports {
  /** The part of the page that the picker is in, such as "omnibox". */
  actionSurfaceComponent?: string | undefined;
  logComposeEvent?: LogComposeEvent | undefined;
}

/** How many models are offered before the rest of them. */
const pinnedModelCount = 4;

/** Which language model answers. The empty id leaves it to the assistant. */
export function useModelPicker({ actionSurfaceComponent, logComposeEvent }: PickerReports = {}) {
  const { availableModels, isLoading, isError, error } = useAvailableModels();
  const selectedModel = useSelectedModel() ?? '';
  const keepChoice = useKeepChoice();
  const { models } = availableModels;
  const selectedModelInfo = models.find(({ id }) => id === selectedModel);
  const first = models.slice(0, pinnedModelCount);
  const pinnedModels = selectedModelInfo
    ? [selectedModelInfo, ...first.filter((model) => model !== selectedModelInfo)]
    : first;
  return {
    models,
    pinnedModels,
    overflowModels: models.filter((model) => !pinnedModels.includes(model)),
    selectedModel,
    selectedModelInfo,
    handleSelectModel(id: string) {
      logComposeEvent?.(modelSelectionEvent({ llmModelName: id, actionSurfaceComponent }));
      void keepChoice<string | null>({
        queryKey: chatPreferences.selectedModel.queryKey,
        value: id,
        save: () => getp('conversation').saveSelectedModel(id),
        load: () => getp('conversation').loadSelectedModel(),
      });
    },
    isLoading,
    isError,
    error,
  };
}
