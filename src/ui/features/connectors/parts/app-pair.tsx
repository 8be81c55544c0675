import type { ReactNode } from 'react';
import { Check, Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import * as styles from './app-pair.css.ts';

export interface AppPairProps {
  /** The logo of the app, about 34 px. */
  children: ReactNode;
  /** What stands between the two logos. */
  middle: ReactNode;
}

/** Vesk and an app, and how they stand to each other. */
export function AppPair({ children, middle }: AppPairProps) {
  return (
    <div className={styles.pair} aria-hidden="true">
      <span className={styles.tile}>
        <ProductGlyph size={34} />
      </span>
      <span className={styles.middle}>{middle}</span>
      <span className={styles.tile}>{children}</span>
    </div>
  );
}

export function PairLink({ state }: { state: 'success' | 'failure' }) {
  return (
    <span className={styles.line({ state })}>
      <span className={styles.sign({ state })}>
        <UIIcon src={state === 'success' ? Check : Close} size="small" />
      </span>
    </span>
  );
}
