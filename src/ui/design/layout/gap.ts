import type { SpacingName } from '../tokens/design-tokens.ts';
import { spacingVars } from '../tokens/design-tokens.ts';
import { mapStyleProps, type StylingByWidth } from '../tokens/map-style-props.ts';
import type { ResponsiveValue } from '../tokens/responsive-value.ts';

/** A spacing name, or a raw length such as "3px". A number means nothing: it has no unit. */
export type Gap = ResponsiveValue<SpacingName | (string & {}) | number>;

/** Classes and variables of a gap in the table of its component. */
export function gapStyling(gap: Gap | null | undefined, table: StylingByWidth) {
  return mapStyleProps({ styleProps: gap, varMap: spacingVars, sizeToStylingMapping: table });
}
