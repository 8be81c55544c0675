/*
 * Lays two panes beside each other in a grid. The ratio becomes a column template, which reaches
 * the stylesheet through a CSS variable set inline, so that any ratio works with the one `split`
 * class.
 */
import type { ReactNode } from 'react';
import { gridRatioColumns } from '../layout/grid-ratio-columns.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './stepper.css.ts';

export interface SplitPanesProps {
  left: ReactNode;
  right: ReactNode;
  /** How the width is shared: "1:1", "2:3". */
  ratio?: `${number}:${number}` | undefined;
}

/** Two panes of full height beside each other. */
export function SplitPanes({ left, right, ratio = '1:1' }: SplitPanesProps) {
  return (
    <div className={styles.split} style={inlineVars({ [styles.columns]: gridRatioColumns(ratio) })}>
      <div className={styles.pane}>{left}</div>
      <div className={styles.pane}>{right}</div>
    </div>
  );
}
SplitPanes.displayName = 'SplitPanes';
