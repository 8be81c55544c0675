import type { CSSProperties } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { atoms } from '../tokens/atoms.ts';
import type { ColorName } from '../tokens/color-tokens.ts';
import { designTokens } from '../tokens/design-tokens.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import type { DurationName } from '../tokens/motion-tokens.ts';
import * as styles from './state-overlay.css.ts';

export type OverlayColor = ColorName | 'transparent';

export interface StateOverlayOptions {
  /** Where the tint comes from. */
  direction?: 'up' | 'down' | 'left' | 'right';
  duration?: DurationName;
  /** "auto" follows the element; the others show one look for good. */
  state?: 'auto' | 'default' | 'hover' | 'focus' | 'active' | 'animated';
  bgColors?: { base?: OverlayColor; active?: OverlayColor };
  className?: string;
  style?: CSSProperties;
  /** `active` false: a pressed control inside doesn't press this element. */
  inheritedStatesFromChildren?: { active: boolean };
}

/**
 * Hover, focus and pressed look of an interactive element as a tint of the theme. Spread the
 * result onto the element.
 */
export function stateOverlay({
  direction = 'up',
  duration = 'XXFast',
  state = 'auto',
  bgColors,
  className,
  style,
  inheritedStatesFromChildren = { active: true },
}: StateOverlayOptions = {}): { className: string; style: CSSProperties } {
  return {
    className: joinClasses(
      styles.overlay,
      atoms({ position: 'relative', overflow: 'hidden' }),
      styles.direction[direction],
      !inheritedStatesFromChildren.active && styles.ignoresPressedChildren,
      stateClass(state),
      className,
    ),
    style: {
      ...style,
      ...inlineVars({
        [styles.baseColor]: colorValue(bgColors?.base ?? 'Opacity Surface'),
        [styles.activeColor]: colorValue(bgColors?.active ?? 'Opacity Surface - State 1'),
        [styles.duration]: designTokens.Motion.Duration[duration],
      }),
    },
  };
}

function stateClass(state: NonNullable<StateOverlayOptions['state']>): string {
  if (state === 'default') return '';
  if (state === 'animated') return styles.animated;
  if (state !== 'auto') return styles.fixedState[state];
  const { hover, focus, active } = styles.ownState;
  return joinClasses(hover, focus, active);
}

function colorValue(color: OverlayColor): string {
  return color === 'transparent' ? color : designTokens.Color[color];
}
