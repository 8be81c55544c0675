import type { ReactNode } from 'react';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './messages.css.ts';

export interface StepProps {
  icon: Glyph;
  /** The step has brought what it was for. */
  isGood?: boolean;
  children: ReactNode;
}

/** Something that the assistant has done on the way to its answer. */
export function Step({ icon, isGood = false, children }: StepProps) {
  return (
    <p className={styles.step}>
      <UIIcon src={icon} size="small" className={isGood ? styles.good : ''} />
      {children}
    </p>
  );
}
