/*
 * Keeps track of the open chip and the hovered prompt, and turns a chosen prompt into a
 * navigation. The chip's data and the ghost text are derived on every render from those two states
 * and the chips passed in, so they go when the chip leaves the list. Changes of the typeahead and
 * of the forced chip are applied while rendering; clicks and dismissal go through the returned
 * handlers. Choosing a prompt reports it, closes the dropdown and opens either a new stack or the
 * chat, with the prompt in the router state.
 */
import { useCallback, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { noteFirstStep } from '#ui/page/onboarding/first-steps.ts';
import { chipClickEvent, chipPromptSelectEvent } from './chip-events.ts';
import { chipKinds, type SmartChipKind } from './model/chip-kinds.ts';
import type { ChipPrompt, SmartChip } from './model/smart-chip.ts';

export interface SmartChipsStateOptions {
  chips: readonly SmartChip[];
  isEnabled: boolean;
  /** True while the omnibox shows what it has found, in the same place. */
  isTypeaheadOpen: boolean;
  /** Keeps this chip open, for a tour that explains it. */
  forceActiveChip?: SmartChipKind | null;
}

/** Which chip is open, and what its prompts do. */
export function useSmartChipsState({
  chips,
  isEnabled,
  isTypeaheadOpen,
  forceActiveChip = null,
}: SmartChipsStateOptions) {
  const navigate = useNavigate();
  const { reportQepEvent } = useAnalytics();
  const [activeChipId, setActiveChipId] = useState<SmartChipKind | null>(null);
  const [hoverIndex, setHoverIndex] = useState<number | null>(null);
  // A ref, because only the return of focus reads it and a change needs no render.
  const lastClicked = useRef<SmartChipKind>(undefined);
  const activeChipData = chips.find(({ id }) => id === activeChipId);
  const hovered = hoverIndex === null ? undefined : activeChipData?.prompts[hoverIndex];

  // Setting state while rendering makes React render again before it paints, so the chip closes
  // together with the opening of the typeahead. When the typeahead closes, the chip stays closed.
  const [wasTypeaheadOpen, setWasTypeaheadOpen] = useState(isTypeaheadOpen);
  if (isTypeaheadOpen !== wasTypeaheadOpen) {
    setWasTypeaheadOpen(isTypeaheadOpen);
    if (isTypeaheadOpen) setActiveChipId(null);
  }
  // Starts as null, so a chip that is forced from the first render counts as a change and opens.
  // Going back to null closes whichever chip is open by then.
  const [forcedChip, setForcedChip] = useState<SmartChipKind | null>(null);
  if (forceActiveChip !== forcedChip) {
    setForcedChip(forceActiveChip);
    setActiveChipId(forceActiveChip);
  }

  const close = () => {
    setActiveChipId(null);
    setHoverIndex(null);
  };
  const handleDismiss = useCallback(() => {
    setActiveChipId(null);
    setHoverIndex(null);
    // Focus waits for the next frame, after the closing has been asked for. If no chip was clicked
    // yet, the selector looks for "undefined" and the optional call skips the focus.
    requestAnimationFrame(() => {
      document.querySelector<HTMLElement>(`[data-smart-chip="${lastClicked.current}"]`)?.focus();
    });
  }, []);

  return {
    activeChipId,
    activeChipData,
    showDropdown: isEnabled && activeChipData !== undefined,
    /** The text that the omnibox shows while the pointer rests on a prompt. */
    ghostText: hovered?.prompt ?? null,
    setHoverIndex,
    handleDismiss,
    handleChipClick(id: SmartChipKind) {
      reportQepEvent(chipClickEvent(id));
      lastClicked.current = id;
      if (activeChipId) close();
      else setActiveChipId(id);
    },
    handlePromptClick(position: number) {
      const prompt = activeChipData?.prompts[position];
      // A position without a prompt, or a click when no chip is open, is neither reported nor
      // followed.
      if (!activeChipData || !prompt) return;
      const { id } = activeChipData;
      reportQepEvent(chipPromptSelectEvent(id, prompt.isPersonalized ?? false));
      close();
      if (id === 'organize') void navigate('/stacks/new', { state: { name: prompt.prompt } });
      else void navigate('/chat', { state: createLaunch(id, prompt) });
    },
  };
}

/** What opens the chat, which sends the prompt at once. */
function createLaunch(kind: SmartChipKind, { prompt: message, isPersonalized }: ChipPrompt) {
  const traceMetadata = {
    nux_pill_type: kind,
    nux_pill_prompt_type: isPersonalized ? 'personalized' : 'static',
  };
  // The kind and the prompt together choose the entry point: a personalized prompt of a writing
  // chip gives 'smart_chip_personalized_write', and a missing flag counts as static.
  if (chipKinds[kind].useWriteAgent) {
    noteFirstStep('draft_with_vesk');
    const entryPoint = isPersonalized ? 'smart_chip_personalized_write' : 'smart_chip_write';
    return { ...createChatLaunchRequest(entryPoint, { message }), traceMetadata };
  }
  noteFirstStep('ask_question');
  const entryPoint = isPersonalized ? 'smart_chip_personalized_ask' : 'smart_chip_ask';
  const fields = { message, attachments: [], agentIds: [] };
  return { ...createChatLaunchRequest(entryPoint, fields), traceMetadata };
}
