import { useEffect, useMemo } from 'react';
import { useIsDarkMode } from '#ui/page/settings/use-appearance.ts';
import { VectorAnimation } from '../vector-animation.tsx';
import * as styles from './login.css.ts';
import { reportBeforeSignIn } from './report-before-sign-in.ts';

/** The first thing that new users see, once. */
export function WelcomeAnimationScreen({
  onAnimationComplete,
}: {
  onAnimationComplete: () => void;
}) {
  const isDark = useIsDarkMode();
  const document = useMemo(
    () => import('./welcome-document.ts').then(({ welcomeDocument }) => welcomeDocument(isDark)),
    [isDark],
  );
  useEffect(() => reportBeforeSignIn('shown', 'vesk_welcome_animation'), []);
  return (
    <main className={styles.screen} data-testid="welcome-loading">
      <VectorAnimation rawDataPromise={document} autoplay onComplete={onAnimationComplete} />
    </main>
  );
}
