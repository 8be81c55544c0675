/*
 * Shows a two-step tour as bubbles, each at an element that is registered in a shared atom. The
 * step and the way on come from the hook, which also decides when the tour is over; here they are
 * only turned into title, text and placement. Using what the first step points at counts as a
 * click on its button.
 */
import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getShortcutText } from '#ui/features/results/entry.ts';
import { onboardingOverlaySuppressedAtom } from '#ui/page/onboarding/tour-state.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { NextStepButton } from '../tour/next-step-button.tsx';
import { TourBubble } from '../tour/tour-bubble.tsx';
import { chatForwardTooltips, lastChatForwardStep } from './chat-forward-tooltips.ts';
import { useChatForwardOnboardingTooltips } from './use-chat-forward-onboarding-tooltips.ts';

const { isFirstTriedAtom, anchorAtoms } = chatForwardTooltips;

/** Tells who knows the start page from before that the chat got better, and where the search is now. */
export function ChatForwardOnboardingTour() {
  const { t } = useTranslation();
  const { step, isActive, goOn } = useChatForwardOnboardingTooltips();
  const { settings } = useSettings('appShortcut');
  const isSuppressed = useAtomValue(onboardingOverlaySuppressedAtom);
  const anchors = [useAtomValue(anchorAtoms[0]), useAtomValue(anchorAtoms[1])];
  // Steps count from 1: step 1 takes anchors[0], step 2 takes anchors[1], and step 0 finds
  // nothing.
  const anchor = anchors[step - 1];

  // The atom is read first so that the hook runs on every render, whatever the other conditions
  // say.
  const isFirstDone = useAtomValue(isFirstTriedAtom) && isActive && step === 1;
  // Runs after each render, as goOn is a new function each time. It can't skip two steps: once the
  // step is 2, isFirstDone is false.
  useEffect(() => {
    if (isFirstDone) goOn();
  });
  useEffect(() => {
    if (!isActive) return;
    document.body.dataset.chatForwardTourActive = 'true';
    return () => {
      delete document.body.dataset.chatForwardTourActive;
    };
  }, [isActive]);

  // Suppression or a lacking anchor only hides the bubble. The step is kept, so it can appear
  // later.
  if (!isActive || isSuppressed || !anchor) return null;
  const isLast = step === lastChatForwardStep;
  const shortcut = getShortcutText(settings?.appShortcut ?? '');
  return (
    <TourBubble
      key={step}
      anchor={anchor}
      placement={isLast ? 'right' : 'bottom'}
      title={t(
        isLast
          ? 'chat_forward_onboarding_search_moved_title'
          : 'chat_forward_onboarding_chat_improved_title',
      )}
      text={
        isLast
          ? t('chat_forward_onboarding_search_moved_body', { shortcut })
          : t('chat_forward_onboarding_chat_improved_body')
      }
      step={step}
      totalSteps={lastChatForwardStep}
    >
      <NextStepButton onClick={goOn}>
        {t(isLast ? 'chat_forward_onboarding_done' : 'chat_forward_onboarding_next')}
      </NextStepButton>
    </TourBubble>
  );
}
