/*
 * Shows a two-step introduction, each step with words at the left and a picture at the right that
 * suits the theme. Finishing and Escape share one callback, which settles the onboarding for the
 * account, notes that the introduction was seen and goes to the start page.
 */
import { useCallback, useEffect } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Calendar, Edit, Message } from '#ui/design/icons/glyphs.ts';
import { type Step, Stepper } from '#ui/design/stepper/stepper.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { getShortcutText } from '#ui/features/results/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useEndOnEscape } from '#ui/shell/state/use-end-on-escape.ts';
import { useWindowTitle } from '#ui/shell/state/use-window-title.ts';
import { BenefitList } from '../dialogs/benefit-list.tsx';
import { settle } from '../progress/progress-here.ts';
import * as styles from './introduction.css.ts';
import { noteIntroductionSeen } from './introduction-seen.ts';
import launcherDark from './launcher-dark.webp';
import launcherLight from './launcher-light.webp';
import windowDark from './window-dark.webp';
import windowLight from './window-light.webp';

const log = tagged('desktop-onboarding');

/** Shows who knows only the former application that it has two windows now. */
export function DualModeOnboarding() {
  const { t } = useTranslation();
  useWindowTitle(t('vesk'));
  const navigate = useNavigate();
  // Undefined while there is no account; leaving still works then, but nothing is settled.
  const accountId = useAccount()?.account_id;
  const { settings } = useSettings('appShortcut');
  const isDark = useTheme().mode === 'dark';
  // Kept stable between renders, and made anew when the account changes, so that it settles the
  // account that is current.
  const complete = useCallback(() => {
    if (accountId) settle(accountId);
    // Not awaited: the user leaves at once, and a failure to note this is only logged.
    noteIntroductionSeen().catch((error: unknown) =>
      log.errorRemoteNoPii('Failed to set dual mode transition onboarding metadata', error),
    );
    // Replaces the history entry, so that going back doesn't lead into the introduction again.
    navigate('/', { replace: true });
  }, [accountId, navigate]);
  useEndOnEscape(complete);
  // Whoever was at the keyboard goes on there.
  useEffect(() => document.querySelector<HTMLElement>('[data-is-onward]')?.focus(), []);

  // The settings may not be there yet, in which case the text is made from an empty shortcut.
  const shortcut = getShortcutText(settings?.appShortcut ?? '');
  // Built on each render, so the words, shortcut and pictures follow a change of language,
  // settings or theme. Only the button that leads on from the first step carries data-is-onward;
  // the focus effect looks for it once, after mounting, and so doesn't move the focus again on the
  // second step.
  const steps: Step[] = [
    {
      body: (
        <div className={styles.words}>
          <h1 className={styles.title}>{t('onboarding_dual_mode_stage_one_title_v2')}</h1>
          <BenefitList
            benefits={[
              [Message, t('onboarding_dual_mode_stage_one_bullet_first_v2')],
              [Edit, t('onboarding_dual_mode_stage_one_bullet_second_v2')],
              [Calendar, t('onboarding_dual_mode_stage_one_bullet_third_v2')],
            ]}
          />
        </div>
      ),
      actions: [
        {
          type: 'complete',
          element: (
            <Button variant="borderless" size="large">
              {t('skip')}
            </Button>
          ),
        },
        {
          type: 'next',
          element: (
            <Button variant="primary" size="large" data-is-onward>
              {t('continue_button')}
            </Button>
          ),
        },
      ],
      split: {
        actionSide: 'left',
        ratio: '46:54',
        content: (
          <Scene
            picture={isDark ? windowDark : windowLight}
            name={t('onboarding_dual_mode_preview_persistent_window_alt')}
          />
        ),
      },
    },
    {
      body: (
        <div className={styles.words}>
          <h1 className={styles.title}>
            {t('onboarding_dual_mode_stage_two_title', { shortcut })}
          </h1>
          <p className={styles.text}>{t('onboarding_dual_mode_stage_two_blurb', { shortcut })}</p>
          <p className={styles.text}>{t('onboarding_dual_mode_stage_two_blurb_kb_settings')}</p>
        </div>
      ),
      actions: [
        {
          type: 'complete',
          element: (
            <Button variant="primary" size="large">
              {t('got_it')}
            </Button>
          ),
        },
      ],
      split: {
        actionSide: 'left',
        ratio: '46:54',
        content: (
          <Scene
            picture={isDark ? launcherDark : launcherLight}
            name={t('onboarding_dual_mode_preview_launcher_window_alt')}
          />
        ),
      },
    },
  ];
  // Skipping in the first step and confirming in the second are both actions of type "complete",
  // while "next" leads from one step to the other.
  return (
    <main className={styles.page} data-testid="introduction">
      <Stepper steps={steps} onComplete={complete} height="100%" />
    </main>
  );
}

/**
 * The picture carries meaning of its own, so it gets a translated text alternative, the same for
 * its dark and light forms.
 */
function Scene({ picture, name }: { picture: string; name: string }) {
  return (
    <div className={styles.scene}>
      <img src={picture} alt={name} className={styles.picture} />
    </div>
  );
}
