import { atom, useAtomValue, useStore } from 'jotai';
import { useCallback } from 'react';
import { firstLoginAtom } from '#ui/features/omnibox/entry.ts';
import { onboardingValuesAtom } from '#ui/page/onboarding/onboarding-values.ts';

/**
 * Bubbles that show long-standing users how the start page has changed. Passive ones point at something,
 * active ones lead through it. The start page says when they can be shown, and where.
 */
export const chatForwardTooltips = {
  /** The step that is shown, from 1. 0 while none is. */
  stepAtom: atom(0),
  areShownAtom: atom(false),
  modeAtom: atom<string | null>(null),
  canShowPassiveAtom: atom(false),
  canShowActiveAtom: atom(false),
  /** Whether the user has seen the passive tips once. */
  isPassiveShownAtom: atom(
    (get) => get(onboardingValuesAtom)?.chatForwardOnboardingTooltipsPassiveShown ?? false,
  ),
  isActiveShownAtom: atom(
    (get) => get(onboardingValuesAtom)?.chatForwardOnboardingTooltipsActiveShown ?? false,
  ),
  /** The user has begun to use what the first step points at, and needs it no longer. */
  isFirstTriedAtom: atom(false),
  /** The elements that the two steps point at. */
  anchorAtoms: [atom<Element | null>(null), atom<Element | null>(null)],
} as const;

/** After it the bubbles are through. */
export const lastChatForwardStep = 2;

/** Milliseconds since the epoch. Who has come later knows no other start page. */
export const chatForwardSince = Date.UTC(2026, 2, 9);

export function useChatForwardLoginCutoff(): {
  isExistingUserBeforeChatForward: boolean;
  hasLoadedLoginTime: boolean;
} {
  const firstLogin = useAtomValue(firstLoginAtom);
  return {
    isExistingUserBeforeChatForward: firstLogin !== undefined && firstLogin < chatForwardSince,
    hasLoadedLoginTime: firstLogin !== undefined,
  };
}

const { stepAtom, areShownAtom, modeAtom, canShowActiveAtom } = chatForwardTooltips;

export function useTriggerChatForwardTooltips(): {
  triggerTooltips: () => void;
  canShowTooltips: boolean;
} {
  const store = useStore();
  const triggerTooltips = useCallback(() => {
    if (!store.get(canShowActiveAtom)) return;
    store.set(modeAtom, 'active');
    store.set(areShownAtom, true);
    store.set(stepAtom, 1);
  }, [store]);
  return { triggerTooltips, canShowTooltips: useAtomValue(canShowActiveAtom) };
}
