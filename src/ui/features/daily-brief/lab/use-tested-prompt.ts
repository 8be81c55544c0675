import { useEffect, useState } from 'react';
import {
  choosePrompts,
  type PromptKind,
  type PromptVariant,
  type ServerPrompt,
  useServerDailyBriefingPrompts,
} from './server-prompts.ts';

/** The prompt that a tester works on: one of the cloud's, with a part that can be edited. */
export function useTestedPrompt(kind: PromptKind) {
  const { data, isLoading, error } = useServerDailyBriefingPrompts();
  const serverPrompts = data?.prompts ?? noPrompts;
  const [variant, setVariant] = useState<PromptVariant>('legacy');
  const [sourceId, setSourceId] = useState('');
  const chosen = choosePrompts(serverPrompts, kind, variant);
  const source = chosen.find(({ prompt_id }) => prompt_id === sourceId) ?? chosen[0];
  const [editable, setEditable] = useState('');
  const current = source?.current_editable ?? '';
  const id = source?.prompt_id ?? '';
  // biome-ignore lint/correctness/useExhaustiveDependencies: another prompt begins with its own text
  useEffect(() => setEditable(current), [id, current]);
  const text = [source?.fixed_prefix, editable, source?.fixed_suffix].filter(Boolean).join('\n\n');
  return {
    promptId: id,
    editable,
    setEditable,
    /** The whole prompt, as the assistant gets it. */
    text,
    picker: {
      kind,
      variant,
      sourceId: id,
      serverPrompts,
      isLoading,
      error,
      onVariantChange: setVariant,
      onSourceChange: setSourceId,
      variantSelectAriaLabel: `Variant of the ${kind} prompt`,
      sourceSelectAriaLabel: `Source of the ${kind} prompt`,
    },
  };
}

const noPrompts: readonly ServerPrompt[] = [];
