import type { ReactNode, SubmitEvent } from 'react';
import * as styles from './halves-frame.css.ts';
import * as frameStyles from './onboarding-step-layout.css.ts';
import { ProductHeader, useStepFocus } from './onboarding-step-layout.tsx';

export interface HalvesFrameProps {
  title: string;
  text: string;
  /** A picture at the right, where the window is wide enough. */
  scene: ReactNode;
  foot: ReactNode;
  onSubmit: () => void;
  children: ReactNode;
}

/** The page of a step about apps: what to do at the left, what it brings at the right. */
export function HalvesFrame({ title, text, scene, foot, onSubmit, children }: HalvesFrameProps) {
  const titleRef = useStepFocus();
  const submit = (event: SubmitEvent) => {
    event.preventDefault();
    // Events of dialogs come up here as well.
    if (event.target === event.currentTarget) onSubmit();
  };
  return (
    <form className={frameStyles.page} onSubmit={submit} data-testid="onboarding-step">
      <div className={styles.halves}>
        <div className={styles.side}>
          <ProductHeader />
          <div className={styles.words}>
            <h1 ref={titleRef} tabIndex={-1} className={styles.title}>
              {title}
            </h1>
            <p className={styles.text}>{text}</p>
            {children}
          </div>
        </div>
        <div className={styles.scene}>{scene}</div>
      </div>
      {foot}
    </form>
  );
}
