/*
 * Builds the colour names and their property references from one table of groups and roles. The
 * table is flattened into triples of name, group and role, and both the list of names and the
 * lookup of references come from these triples, so they can't drift apart. The type of the names
 * is derived from the same table, which makes a new role known to the compiler and at run time at
 * once.
 */
import { recordOf, tokenReference } from './token-property.ts';

/** Roles of a colour that a control is painted with (base) or tinted with (surface). */
const controlRoles = [
  'Base',
  'Base - State 1',
  'Base - State 2',
  'On Base',
  'Surface',
  'Surface - State 1',
  'Surface - State 2',
  'On Surface',
] as const;

const pictureRoles = ['Container', 'Shadow', 'Icon', 'Icon Shadow'] as const;

/**
 * `as const` keeps the roles as literal types; without it `ColorName` would accept any text after
 * the group.
 */
const colorGroups = {
  Selection: controlRoles,
  Primary: controlRoles,
  Secondary: controlRoles,
  Warning: controlRoles,
  Success: controlRoles,
  Alert: controlRoles,
  'Primary CTA': ['Base', 'Base - State 1', 'Base - State 2', 'On Base'],
  Background: ['Base', 'Subtle', 'Raised'],
  Text: ['Base', 'Subtle'],
  Border: ['Base', 'Subtle', 'Bold', 'Subtle - On Base'],
  Disabled: ['Base', 'On Base', 'Surface', 'On Surface'],
  Opacity: ['Surface', 'Surface - State 1', 'Surface - State 2'],
  Identity: [
    'Yellow',
    'Green',
    'Purple',
    'Red',
    'Cyan',
    'Magenta',
    'Blue',
    'Orange',
    'On Yellow',
    'On Green',
    'On Purple',
    'On Red',
    'On Cyan',
    'On Magenta',
    'On Blue',
    'On Orange',
  ],
  Highlight: [
    'Blue',
    'Blue - Bold',
    'Blue - Bolder',
    'Purple',
    'Purple - Bold',
    'Purple - Bolder',
    'Yellow',
    'Yellow - Bold',
    'Yellow - Bolder',
    'Red',
    'Red - Bold',
    'Red - Bolder',
    'Green',
    'Green - Bold',
    'Green - Bolder',
  ],
  Accent: ['Cyan', 'Red', 'Orange', 'Green', 'Blue', 'Purple', 'Magenta', 'Yellow', 'On Accent'],
  Folder: ['Closed', 'Outside', 'Inside'],
  Fileicon: pictureRoles,
  Foldericon: pictureRoles,
  Glyph: ['Primary', 'Accent', 'Monochrome'],
  Icon: ['Accent'],
  Illustration: ['Dynamic Line'],
  Shadow: ['Elevated'],
  Utility: ['Focus Ring', 'Overlay'],
  Sync: ['Success', 'Alert', 'Warning', 'Attention', 'Neutral', 'Icon'],
} as const;

type ColorGroups = typeof colorGroups;

/** A colour by group and role: "Text Subtle", "Opacity Surface - State 1". */
export type ColorName = {
  /**
   * Pairs a group with its own roles only, then joins the groups into one union: "Border Bold" is
   * a name, "Text Bold" is not.
   */
  [Group in keyof ColorGroups]: `${Group} ${ColorGroups[Group][number]}`;
}[keyof ColorGroups];

/** Group and role of every colour: the border between them can't be read from the name. */
const colorLevels = Object.entries(colorGroups).flatMap(([group, roles]) =>
  roles.map((role) => [`${group} ${role}` as ColorName, group, role] as const),
);

export const colorNames: readonly ColorName[] = colorLevels.map(([name]) => name);

/**
 * Keeps group and role apart for `tokenReference`. Cutting "Primary CTA Base" at its first space
 * would give the group Primary instead of Primary CTA. Every entry of `colorNames` has a reference
 * here, so the empty fallback below only satisfies the type of `get`.
 */
const referenceByName = new Map(
  colorLevels.map(([name, group, role]) => [name, tokenReference('Color', group, role)]),
);

/** Colour name to the reference of its property. */
export const colorTokens: Record<ColorName, string> = recordOf(
  colorNames,
  (name) => referenceByName.get(name) ?? '',
);
