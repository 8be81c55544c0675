import { Check, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import * as styles from './app-pair.css.ts';

const CheckSign = createGlyph(Check);
const CrossSign = createGlyph(X);

export interface AppPairProps {
  /** The logo of the app, about 34 px. */
  children: ReactNode;
  /** Between the two. */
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
        <UIIcon src={state === 'success' ? CheckSign : CrossSign} size="small" />
      </span>
    </span>
  );
}
