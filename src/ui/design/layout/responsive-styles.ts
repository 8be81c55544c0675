import { createVar, type StyleRule, style } from '@vanilla-extract/css';
import type { StylingByWidth } from '../tokens/map-style-props.ts';
import { breakpoints, type WidthCondition } from '../tokens/responsive-value.ts';

/**
 * For style modules: one class and one variable a width. From its width upward each class hands
 * its variable to `gap`, which the component's own rules read.
 */
export function createGapTable(gap: string): StylingByWidth {
  const entry = (condition: WidthCondition) => {
    const variable = createVar();
    return [style(fromWidth(condition, { vars: { [gap]: variable } })), variable] as const;
  };
  return {
    xsmall: entry('xsmall'),
    small: entry('small'),
    medium: entry('medium'),
    large: entry('large'),
    xlarge: entry('xlarge'),
  };
}

type Rules = Omit<StyleRule, '@media'>;

/** The rules from the width of a condition upward. */
export function fromWidth(condition: WidthCondition, rules: Rules): StyleRule {
  const width = breakpoints[condition];
  return width === 0 ? rules : { '@media': { [`(min-width: ${width}px)`]: rules } };
}
