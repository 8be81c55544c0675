import { colorTokens } from './color-tokens.ts';
import { motionReferences } from './motion-tokens.ts';
import { recordOf, tokenReference } from './token-property.ts';

const steps = ['XSmall', 'Small', 'Medium', 'Large', 'XLarge'] as const;
const titleSizes = ['Large', 'Medium', 'Small'] as const;
const actionSizes = ['XLarge', 'Large', 'Medium', 'Small'] as const;

/** Pixels of the spacing dimensions, whose names are these numbers as text. */
export const spacingDimensions = [
  '0',
  '2',
  '4',
  '6',
  '8',
  '10',
  '12',
  '16',
  '20',
  '24',
  '28',
  '32',
  '36',
  '44',
  '52',
  '60',
  '68',
  '76',
  '84',
  '100',
  '116',
  '132',
] as const;

export const radiusNames = [
  'None',
  'XSmall',
  'Small',
  'Medium',
  'Large',
  'XLarge',
  'XXLarge',
  'Circular',
] as const;

/**
 * The group with `prefix` and a space before every name: Micro and XSmall give "Micro XSmall".
 */
export function prefixTokenNames<Name extends string, Prefix extends string>(
  tokens: Record<Name, string>,
  prefix: Prefix,
): Record<`${Prefix} ${Name}`, string> {
  // Object.fromEntries forgets the names that went in.
  return Object.fromEntries(
    Object.entries<string>(tokens).map(([name, value]) => [`${prefix} ${name}`, value]),
  ) as Record<`${Prefix} ${Name}`, string>;
}

/** Spacing name to the reference of its property: "8", "Micro Small", "Macro Large". */
export const spacingVars = {
  ...recordOf(spacingDimensions, (name) => tokenReference('Spacing', 'Dimension', name)),
  ...prefixTokenNames(
    recordOf(steps, (name) => tokenReference('Spacing', 'Micro', name)),
    'Micro',
  ),
  ...prefixTokenNames(
    recordOf(steps, (name) => tokenReference('Spacing', 'Macro', name)),
    'Macro',
  ),
};

/**
 * Every token by name, as the reference to its custom property. Components use these names and
 * never raw colours or lengths, so that a theme restyles them by its classes alone.
 */
export const designTokens = {
  Color: colorTokens,
  Spacing: spacingVars,
  Radius: recordOf(radiusNames, (name) => tokenReference('Radius', name)),
  Type: {
    Family: recordOf(['Text', 'Title', 'Action', 'Monospace'], (name) =>
      tokenReference('Type', 'Family', name),
    ),
    Weight: recordOf(['Base', 'Strong', 'Monospace', 'Monospace Strong'], (name) =>
      tokenReference('Type', 'Weight', name),
    ),
    Letterspacing: { Action: tokenReference('Type', 'Letterspacing', 'Action') },
    Size: {
      ...sizes('Size', 'Text', steps),
      ...sizes('Size', 'Title', titleSizes),
      ...sizes('Size', 'Action', actionSizes),
    },
    Lineheight: {
      ...sizes('Lineheight', 'Text', steps),
      ...sizes('Lineheight', 'Title', titleSizes),
      ...sizes('Lineheight', 'Label', steps),
      unset: 'unset',
    },
  },
  Motion: motionReferences,
  Utilities: {
    Boxshadow: recordOf(['Raised', 'Floating', 'Focus Ring', 'Inset Focus Ring'], (name) =>
      tokenReference('Utilities', 'Boxshadow', name),
    ),
    'Focus Ring': { Thickness: tokenReference('Utilities', 'Focus Ring', 'Thickness') },
  },
};

export type SpacingName = keyof typeof spacingVars;
export type RadiusName = (typeof radiusNames)[number];
export type FontSizeName = keyof typeof designTokens.Type.Size;

function sizes<Group extends string, Size extends string>(
  kind: 'Size' | 'Lineheight',
  group: Group,
  names: readonly Size[],
) {
  return prefixTokenNames(
    recordOf(names, (name) => tokenReference('Type', kind, group, name)),
    group,
  );
}
