import { assignInlineVars } from '@vanilla-extract/dynamic';
import type { ResponsiveValue, WidthCondition } from './responsive-value.ts';

/** Condition to the class that applies a variable from that width upward, and the variable. */
export type StylingByWidth = Record<WidthCondition, readonly [className: string, variable: string]>;

/**
 * Style entries from a record of variable references or names: `var(--gap)` becomes `--gap`,
 * null and absent values are left out.
 */
export function inlineVars(
  variables: Record<string, string | number | null | undefined>,
): Record<string, string> {
  const texts = Object.entries(variables).map(([name, value]) => [
    name,
    value === null || value === undefined ? null : String(value),
  ]);
  return assignInlineVars(Object.fromEntries(texts));
}

/**
 * Classes and inline variables of a property with an open set of values, such as a gap: names of
 * `varMap` become their references, other texts stay as they are.
 */
export function mapStyleProps({
  styleProps,
  varMap,
  sizeToStylingMapping,
}: {
  styleProps: ResponsiveValue<string | number> | null | undefined;
  varMap: Readonly<Record<string, string>>;
  sizeToStylingMapping: StylingByWidth;
}): [className: string, style: Record<string, string>] {
  // A plain number is no name of the scale and would need a unit: it styles nothing.
  if (!styleProps || typeof styleProps === 'number') return ['', {}];
  const values = typeof styleProps === 'string' ? { xsmall: styleProps } : styleProps;
  const classNames: string[] = [];
  const variables: Record<string, string> = {};
  for (const [condition, value] of Object.entries(values)) {
    if (!isCondition(condition, sizeToStylingMapping) || !value) continue;
    const [className, variable] = sizeToStylingMapping[condition];
    classNames.push(className);
    variables[variable] = Object.hasOwn(varMap, value) ? (varMap[value] ?? '') : String(value);
  }
  return [classNames.join(' '), inlineVars(variables)];
}

function isCondition(name: string, mapping: StylingByWidth): name is WidthCondition {
  return Object.hasOwn(mapping, name);
}
