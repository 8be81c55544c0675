import { useEffect, useMemo } from 'react';
import { useIsDarkMode } from '#ui/page/settings/use-appearance.ts';
import { VectorAnimation, type VectorAnimationProps } from '../vector-animation.tsx';
import * as styles from './login.css.ts';
import { reportBeforeSignIn } from './report-before-sign-in.ts';

/** The first thing that new users see, once. */
export function WelcomeAnimationScreen({
  onAnimationComplete,
}: {
  onAnimationComplete: () => void;
}) {
  const isDark = useIsDarkMode();
  useEffect(
    () => reportBeforeSignIn({ class: 'vesk', action: 'shown', object: 'vesk_welcome_animation' }),
    [],
  );
  return (
    <main className={styles.screen} data-testid="welcome-loading">
      <WelcomeAnimation inverse={isDark} autoplay onComplete={onAnimationComplete} />
    </main>
  );
}

export interface WelcomeAnimationProps extends Omit<VectorAnimationProps, 'rawDataPromise'> {
  /** Draws the sign in a colour for dark surfaces. */
  inverse: boolean;
}

/** The product's sign, as it puts itself together. */
export function WelcomeAnimation({ inverse, ...animation }: WelcomeAnimationProps) {
  const document = useMemo(
    () => import('./welcome-document.ts').then(({ welcomeDocument }) => welcomeDocument(inverse)),
    [inverse],
  );
  return <VectorAnimation {...animation} rawDataPromise={document} />;
}
