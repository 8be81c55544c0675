import { type ReactNode, type SubmitEvent, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { AnimatedTextReveal } from './animated-text-reveal.tsx';
import * as styles from './onboarding-step-layout.css.ts';

export interface OnboardingStepLayoutProps {
  title: string;
  subtitle: string;
  /** Stands above the title. */
  picture?: ReactNode;
  isAnimated?: boolean;
  /** Called when title and subtitle can be seen. */
  onAnimationComplete?: () => void;
  /** The line of buttons at the end, which stays where it is from step to step. */
  foot: ReactNode;
  /** The step's main button was pressed, or Enter in something to choose. */
  onSubmit: () => void;
  children?: ReactNode;
}

/** The page of one step: a title, one sentence, and what is to be chosen. */
export function OnboardingStepLayout({
  title,
  subtitle,
  picture,
  isAnimated = false,
  onAnimationComplete,
  foot,
  onSubmit,
  children,
}: OnboardingStepLayoutProps) {
  const [isTitleThere, setIsTitleThere] = useState(!isAnimated);
  const titleRef = useStepFocus();
  const submit = (event: SubmitEvent) => {
    event.preventDefault();
    // Events of dialogs come up here as well.
    if (event.target === event.currentTarget) onSubmit();
  };
  return (
    <form className={styles.page} onSubmit={submit} data-testid="onboarding-step">
      <ProductHeader />
      <div className={styles.scroll}>
        <div className={styles.middle}>
          {picture && <div className={styles.picture}>{picture}</div>}
          <h1 ref={titleRef} tabIndex={-1} className={styles.title}>
            <AnimatedTextReveal
              text={title}
              isAnimated={isAnimated}
              maxTotalMs={1000}
              perCharDurationMs={180}
              onComplete={() => setIsTitleThere(true)}
            />
          </h1>
          <p className={styles.subtitle} data-is-hidden={!isTitleThere || undefined}>
            {isTitleThere ? (
              <AnimatedTextReveal
                text={subtitle}
                isAnimated={isAnimated}
                maxTotalMs={500}
                perCharDurationMs={160}
                onComplete={onAnimationComplete}
              />
            ) : (
              subtitle
            )}
          </p>
          {children}
        </div>
      </div>
      {foot}
    </form>
  );
}

export function ProductHeader() {
  const { t } = useTranslation();
  return (
    <div className={styles.product}>
      <ProductGlyph size={20} />
      {t('vesk')}
    </div>
  );
}

/** The keyboard begins each step at its title, which is read aloud. */
export function useStepFocus() {
  const titleRef = useRef<HTMLHeadingElement>(null);
  useEffect(() => titleRef.current?.focus(), []);
  return titleRef;
}
