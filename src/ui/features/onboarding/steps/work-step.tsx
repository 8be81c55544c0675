/*
 * Asks for the user's kind of work and goes on once there is an answer. The parts appear in turn:
 * the end of the title's animation starts the answers, and the end of their reveal calls onShown.
 * An answer stored earlier is preselected until the user picks another. Submitting stores a
 * changed answer, reports the step as completed and goes on even if storing failed.
 */
import { useEffect, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { KIND_OF_WORK_V1, useProfilingKindOfWork } from '#ui/features/chat/entry.ts';
import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';
import type { StepProps } from '../flow/use-desktop-onboarding-steps.ts';
import { OnboardingStepFooter } from '../frame/onboarding-step-footer.tsx';
import { OnboardingStepLayout } from '../frame/onboarding-step-layout.tsx';
import {
  onboardingStepCompleteEvent,
  onboardingStepViewEvent,
  profileCreatedEvent,
} from '../onboarding-events.ts';
import { ProfilingAnswerGrid } from './profiling-answer-grid.tsx';
import { useBrowserExtensionInstall } from './use-browser-extension-install.ts';

const log = tagged('desktop-onboarding');
const stepName = 'profiling';
const common = { onboardingStep: stepName, veskOnboardingVariant: 'desktop_v3' };

export interface WorkStepProps extends StepProps {
  /** The user has seen the step before. */
  wasShown?: boolean;
  /**
   * Called when the answers have finished appearing.
   */
  onShown?: () => void;
}

/** Asks what the user does. */
export function WorkStep({ place, onNext, wasShown = false, onShown }: WorkStepProps) {
  const { t } = useTranslation();
  const hasReducedMotion = useReducedMotion();
  const { role, submitKindOfWork } = useProfilingKindOfWork();
  // Holds what was picked in this visit and stays empty until then, so a stored answer that comes
  // late can still show up.
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const [isTitleThere, setIsTitleThere] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  useBrowserExtensionInstall('profiling');

  // The pick wins over the stored answer. With neither, the list is empty and the button is
  // disabled.
  const answer = chosen.length > 0 ? chosen : role;
  const submit = async () => {
    // Repeats the button's conditions, so a submit that comes some other way is stopped as well.
    if (answer.length === 0 || isSaving) return;
    setIsSaving(true);
    // Sorting copies makes the order irrelevant: a, b and b, a both become a,b and count as
    // unchanged, which saves a request.
    if (answer.toSorted().join() !== role.toSorted().join()) {
      // The failure is caught right here, so the lines below run in either case and the user isn't
      // held up.
      await submitKindOfWork(answer).catch((error: unknown) =>
        log.errorRemoteNoPii('Failed to submit kind of work response', error),
      );
    }
    reportPlainQepEvent(onboardingStepCompleteEvent(common));
    reportPlainQepEvent(profileCreatedEvent());
    onNext();
  };
  return (
    <OnboardingStepLayout
      title={t('self_serve_profiling_title')}
      subtitle={t('self_serve_profiling_description')}
      isAnimated={!hasReducedMotion}
      onAnimationComplete={() => setIsTitleThere(true)}
      onSubmit={submit}
      foot={
        <OnboardingStepFooter
          place={place}
          stepName={stepName}
          isVisible={wasShown || hasReducedMotion}
          isNextDisabled={answer.length === 0}
          isNextLoading={isSaving}
        />
      }
    >
      <ProfilingAnswerGrid
        question={KIND_OF_WORK_V1}
        selectedAnswer={answer}
        hasAnimationStarted={isTitleThere}
        onAnimationComplete={onShown}
        onChange={setChosen}
      />
    </OnboardingStepLayout>
  );
}
