import { type ReactNode, useRef } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { ArrowLeft } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useNoticesAbove } from '#ui/design/snackbar/use-notices-above.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { exitApp } from '#ui/shell/exit/exit-clients.ts';
import { setupCtaClickEvent } from '../onboarding-events.ts';
import * as styles from './onboarding-step-footer.css.ts';

const log = tagged('desktop-onboarding');

/** Where a step stands among the others. */
export interface StepPlace {
  /** Counts from 1. */
  number: number;
  total: number;
  isLast: boolean;
  /** Absent in the first step. */
  onBack?: (() => void) | undefined;
}

export interface OnboardingStepFooterProps {
  place: StepPlace;
  /** The name of the step in events. */
  stepName: string;
  isNextDisabled?: boolean;
  /** Says what has to be done before the user can go on. */
  whyDisabled?: string;
  isNextLoading?: boolean;
  isVisible?: boolean;
  /** Further buttons, before the main one. */
  children?: ReactNode;
}

/** The way back, how far the user is, and the way on: its button submits the form of the step. */
export function OnboardingStepFooter({
  place: { number, total, isLast, onBack },
  stepName,
  isNextDisabled = false,
  whyDisabled,
  isNextLoading = false,
  isVisible = true,
  children,
}: OnboardingStepFooterProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const footRef = useRef<HTMLElement>(null);
  useNoticesAbove(footRef);
  const report = (cta: string) => reportQepEvent(setupCtaClickEvent({ cta, entryPoint: stepName }));
  return (
    <footer ref={footRef} className={styles.foot} data-is-hidden={!isVisible || undefined}>
      <span>
        {onBack ? (
          <Button
            variant="borderless"
            size="large"
            withIconStart={<UIIcon src={ArrowLeft} size="small" />}
            onClick={() => {
              report('back');
              onBack();
            }}
          >
            {t('back')}
          </Button>
        ) : (
          <LogOutButton />
        )}
      </span>
      <span
        className={styles.dots}
        role="progressbar"
        aria-valuemin={1}
        aria-valuemax={total}
        aria-valuenow={number}
        aria-valuetext={t('onboarding_checklist_nux_v2_progress', { completed: number, total })}
        aria-live="polite"
      >
        {Array.from({ length: total }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they never move
          <span key={index} className={styles.dot} data-is-reached={index < number || undefined} />
        ))}
      </span>
      <span className={styles.buttons}>
        {children}
        <Tooltip title={whyDisabled} isDisabled={!isNextDisabled || !whyDisabled}>
          <span>
            <Button
              type="submit"
              variant="primary"
              size="large"
              className={styles.next}
              disabled={isNextDisabled || isNextLoading}
              isLoading={isNextLoading}
              onClick={() => report('continue')}
            >
              {t(isLast ? 'desktop_onboarding_finish_btn' : 'desktop_onboarding_continue_btn')}
            </Button>
          </span>
        </Tooltip>
      </span>
    </footer>
  );
}

/** The way back from the first step, for who has signed in with another account than they meant. */
function LogOutButton() {
  const { t } = useTranslation();
  const email = useAccount()?.email;
  return (
    <Tooltip title={email} isDisabled={!email}>
      <Button
        variant="borderless"
        size="large"
        onClick={() => {
          exitApp('logout', 'user--onboarding').catch((error: unknown) =>
            log.errorRemoteNoPii('The sign-out did not start', error),
          );
        }}
      >
        {t('logout')}
      </Button>
    </Tooltip>
  );
}
