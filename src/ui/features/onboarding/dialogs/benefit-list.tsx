/*
 * Lists benefits as rows of a sign and a text, in the order given.
 */
import type { ComponentProps } from 'react';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './dialogs.css.ts';

export interface BenefitListProps {
  /**
   * The text also serves as the React key, so no two benefits of one list may have the same text.
   */
  benefits: readonly (readonly [glyph: ComponentProps<typeof UIIcon>['src'], text: string])[];
}

/** What the user gets, each with a sign. */
export function BenefitList({ benefits }: BenefitListProps) {
  return (
    <ul className={styles.benefits}>
      {benefits.map(([glyph, text]) => (
        <li key={text} className={styles.benefit}>
          <span className={styles.benefitSign}>
            <UIIcon src={glyph} width={18} height={18} />
          </span>
          {text}
        </li>
      ))}
    </ul>
  );
}
