/*
 * Follows the request named in the route and shows its steps until it ends. `usePromptCreation`
 * starts or joins the creation, copies its latest state into React and hands the page the number
 * of the current step, from which each row is marked as done, current or next. Once the creation
 * completes or fails, the hook replaces this page with the stack, or with the field that has its
 * prompt back.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { useNavigate, useParams } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ProgressBar } from '#ui/design/progress/progress-bar.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { createStackEvent, useStackRoutes, useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import type { CreationStep } from './create-stack-from-prompt.ts';
import * as styles from './prompt.css.ts';
import { followPromptCreation, type PromptCreation } from './prompt-creations.ts';
import { returnPrompt } from './unsent-prompt.ts';

/**
 * Step n has to stand at index n - 1, because the status message reads `steps[current - 1]`.
 */
const steps: readonly [CreationStep, PlainMessageKey][] = [
  [1, 'create_stack_progress_gathering_content'],
  [2, 'create_stack_progress_writing_descriptions'],
  [3, 'create_stack_progress_finalizing'],
];

/** Shows how a stack comes out of a prompt, and then the stack. */
export function StackCreationProgressPage() {
  const { t } = useTranslation();
  // Prompts are stored under random ids, so a missing id finds none and the creation fails like
  // any other.
  const { requestId = '' } = useParams();
  const current = usePromptCreation(requestId);
  return (
    <div className={styles.page}>
      <ProgressBar isIndeterminate className={styles.bar} aria-label={t('loading')} />
      <div className={styles.middle}>
        <span className={styles.sign}>
          <UIIcon src={Sparkles} width={32} height={32} />
        </span>
        <h1 className={styles.title}>{t('create_stack_progress_creating')}</h1>
        <ol className={styles.steps}>
          {steps.map(([step, label]) => (
            <li
              key={step}
              className={styles.step}
              data-state={step < current ? 'done' : step === current ? 'current' : 'next'}
            >
              <span className={styles.mark} aria-hidden="true">
                {step < current && <UIIcon src={Check} width={14} height={14} />}
                {step === current && <Spinner size="xsmall" />}
              </span>
              {t(label)}
            </li>
          ))}
        </ol>
        <p role="status" className={styles.announcement}>
          {t(steps[current - 1]?.[1] ?? 'create_stack_progress_gathering_content')}
        </p>
      </div>
    </div>
  );
}

/** Carries the request out and leads to what comes of it. Answers the step that is under way. */
function usePromptCreation(requestId: string): CreationStep {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const useV2 = useStacksV2Apis();
  const { reportQepEvent } = useAnalytics();
  // Calling this again with the same id is harmless: it answers the creation that has begun. A
  // later change of `useV2` therefore doesn't affect a request under way.
  const creation = useMemo(() => followPromptCreation(requestId, useV2), [requestId, useV2]);
  const [state, setState] = useState<PromptCreation>(creation.value);
  useEffect(() => {
    // A BehaviorSubject hands over its current value on subscribing, so a state reached between
    // the render and this effect isn't missed.
    const following = creation.subscribe(setState);
    return () => following.unsubscribe();
  }, [creation]);

  // Holds the ending from the latest render, so that the effect below can depend on the state
  // alone. With the translation, routes and analytics among its dependencies, a new one of these
  // could show the snackbar or report the event twice.
  const end = useRef<(state: PromptCreation) => void>(() => {});
  end.current = (ended) => {
    if (ended.status === 'failed') {
      showSnackbar({ title: t('failed_to_create_stack') });
      // When the request was unknown, as after a reload, the failed state has neither field: the
      // user lands on the page for a new stack and no text is put back.
      const { prompt = '', shareId } = ended;
      const path = shareId ? routes.stack({ shareId }) : routes.newStack();
      if (prompt) returnPrompt(prompt, shareId);
      // Replacing keeps the Back button from returning to a request that has ended.
      void navigate(path, { replace: true });
    }
    // States in progress stop here as well, so the rest runs for a finished stack only.
    if (ended.status !== 'completed') return;
    const shareId = ended.stack.sharing_id ?? '';
    const place = {
      actionSurfaceComponent: 'suggested_auto_stacks',
      veskActionSurface: 'start_page',
      featureLine: 'suggested_auto_stacks',
      stackCreationType: 'suggested_stack',
    };
    const event = createStackEvent({
      ...place,
      veskRequestId: requestId,
      stackSharingKey: shareId,
    });
    reportQepEvent(event);
    void navigate(routes.stack({ shareId }), { replace: true });
  };
  useEffect(() => end.current(state), [state]);
  // The state has no step until the first one is reported; 1 stands in for it.
  return (state.status === 'in-progress' && state.step) || 1;
}
