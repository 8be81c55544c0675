/*
 * Leads the checklist through its phases: 'steps', 'success', 'folding' and 'gone', in that order
 * and never back. Completing the steps brings up the overlay, the overlay's end starts the fold,
 * and the end of the fold calls onDismiss. From 'success' on the card is inert, so nothing under
 * the overlay can be used.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useFeatureFlagsLoaded } from '#ui/page/flags/flag-store.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useOnboardingChecklistActions } from './actions/use-onboarding-checklist-actions.ts';
import * as styles from './checklist.css.ts';
import { ChecklistCard } from './checklist-card.tsx';
import { checklistShownEvent } from './checklist-events.ts';
import { listSteps } from './checklist-steps.ts';
import { ChecklistSuccessOverlay } from './checklist-success-overlay.tsx';

/** Longer than it takes to fold. */
const foldingLimitMs = 1000;

/** What new users try first. Once all of it is done it celebrates, folds and is gone for good. */
export function OnboardingChecklist({ onDismiss }: { onDismiss: () => void }) {
  const { reportQepEvent } = useAnalytics();
  const canConnectApps = useFeatureEnabled(
    'vesk_growth_2026_04_27_enable_connectorless_onboarding',
  );
  const steps = listSteps(useOnboardingChecklistActions(), canConnectApps);
  const [phase, setPhase] = useState<'steps' | 'success' | 'folding' | 'gone'>('steps');
  // The flags add a step.
  const areKnown = useFeatureFlagsLoaded() && steps.length > 0;
  // every is true for an empty list, so without areKnown a checklist with no steps would celebrate
  // at once. Waiting for the flags keeps it from ending before connect_apps has been added.
  const isDone = areKnown && steps.every(({ action }) => action.isCompleted);
  // Set while rendering, so React renders again before the finished list is painted without its
  // overlay. The check of the phase stops this from repeating.
  if (phase === 'steps' && isDone) setPhase('success');

  useEffect(() => {
    reportQepEvent(checklistShownEvent());
  }, [reportQepEvent]);

  const dismiss = useEffectEvent(onDismiss);
  useEffect(() => {
    // Both ways out of the fold only set the phase; onDismiss is called from here alone.
    if (phase === 'gone') dismiss();
    if (phase !== 'folding') return;
    // Where nothing moves, no movement ends.
    const timer = setTimeout(() => setPhase('gone'), foldingLimitMs);
    // Drops the timer when the transition, which takes 300 ms, has ended the fold first.
    return () => clearTimeout(timer);
  }, [phase]);
  return (
    <section
      data-testid="onboarding-checklist"
      data-phase={phase}
      className={styles.checklist}
      onTransitionEnd={({ target, currentTarget, propertyName }) => {
        // Transitions inside bubble up to here, such as a step's panel closing. Only the section's
        // own max-height tells that the fold is over.
        const hasFolded = target === currentTarget && propertyName === 'max-height';
        if (hasFolded && phase === 'folding') setPhase('gone');
      }}
    >
      <div inert={phase !== 'steps'}>
        <ChecklistCard steps={steps} />
      </div>
      {phase !== 'steps' && <ChecklistSuccessOverlay onComplete={() => setPhase('folding')} />}
    </section>
  );
}
