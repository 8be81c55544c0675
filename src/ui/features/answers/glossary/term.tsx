import type { ReactNode } from 'react';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './term.css.ts';

/** A word that not everybody knows, with what it means on hover and focus. */
export function Term({ definition, children }: { definition: string; children: ReactNode }) {
  return (
    <Tooltip title={definition}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the definition is there for the keyboard too */}
      <dfn tabIndex={0} className={styles.term}>
        {children}
      </dfn>
    </Tooltip>
  );
}
