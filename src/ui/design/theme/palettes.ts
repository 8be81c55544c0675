/*
 * Assembles the complete colour tables for two themes in two modes from the foundation colours.
 * Groups of tokens that follow a pattern come from helpers that pick the tones and build the token
 * names; the rest is listed by hand. The vis2023 tables are written out in full, and the vis2020
 * ones copy them and replace a few entries, so a change to the former carries over unless it is
 * replaced there. Everything is computed once, while the module loads.
 */
import type { ColorName } from '../tokens/color-tokens.ts';
import { prefixTokenNames } from '../tokens/design-tokens.ts';
import { recordOf } from '../tokens/token-property.ts';
import { type FoundationColorName, foundationColors } from './foundation-colors.ts';
import type { ThemeMode, ThemeName } from './theme-definitions.ts';

/** The value of every colour token of one theme in one mode. */
export type Palette = Record<ColorName, string>;

/**
 * These lists and the white below must stay above the palettes: the helpers are hoisted, but they
 * read these constants as soon as the first palette is built, and a constant can't be read before
 * its declaration has run.
 */
const hues = ['Yellow', 'Green', 'Purple', 'Red', 'Cyan', 'Magenta', 'Blue', 'Orange'] as const;
/**
 * Highlights exist in five of the hues only. A hue added here yields three more highlight tokens,
 * which ColorName has to know as well.
 */
const highlightHues = ['Blue', 'Purple', 'Yellow', 'Red', 'Green'] as const;

type Hue = (typeof hues)[number];

const white = '#ffffff';

/**
 * Text is drawn in "Text …", "… On …" and, for a meaning, "… Base" colours. Each reaches 4.5:1 on
 * the surfaces it stands on, in both modes; `palettes.test.ts` holds them to it.
 */
const bright: Palette = {
  ...brightControls('Selection', 'Blue'),
  ...brightControls('Primary', 'Blue'),
  ...brightControls('Warning', 'Orange'),
  ...brightControls('Success', 'Green'),
  ...brightControls('Alert', 'Red'),
  'Secondary Base': foundation('Neutral 900'),
  'Secondary Base - State 1': foundation('Neutral 800'),
  'Secondary Base - State 2': foundation('Neutral 700'),
  'Secondary On Base': white,
  'Secondary Surface': foundation('Neutral 100'),
  'Secondary Surface - State 1': foundation('Neutral 200'),
  'Secondary Surface - State 2': foundation('Neutral 300'),
  'Secondary On Surface': foundation('Neutral 900'),
  'Primary CTA Base': foundation('Blue 600'),
  'Primary CTA Base - State 1': foundation('Blue 700'),
  'Primary CTA Base - State 2': foundation('Blue 800'),
  'Primary CTA On Base': white,
  'Background Base': white,
  'Background Subtle': foundation('Neutral 50'),
  'Background Raised': white,
  'Text Base': foundation('Neutral 900'),
  'Text Subtle': foundation('Neutral 600'),
  'Border Base': foundation('Neutral 300'),
  'Border Subtle': foundation('Neutral 200'),
  'Border Bold': foundation('Neutral 500'),
  'Border Subtle - On Base': 'rgba(255, 255, 255, 0.24)',
  'Disabled Base': foundation('Neutral 200'),
  'Disabled On Base': foundation('Neutral 500'),
  'Disabled Surface': foundation('Neutral 100'),
  'Disabled On Surface': foundation('Neutral 500'),
  'Opacity Surface': 'rgba(138, 119, 92, 0.1)',
  'Opacity Surface - State 1': 'rgba(138, 119, 92, 0.17)',
  'Opacity Surface - State 2': 'rgba(138, 119, 92, 0.2)',
  ...identityColors(),
  ...highlightColors('100', '200', '300'),
  ...accentColors('600', white),
  'Folder Closed': foundation('Blue 300'),
  'Folder Outside': foundation('Blue 300'),
  'Folder Inside': foundation('Blue 400'),
  'Fileicon Container': white,
  'Fileicon Shadow': foundation('Neutral 300'),
  'Fileicon Icon': foundation('Neutral 500'),
  'Fileicon Icon Shadow': foundation('Neutral 400'),
  'Foldericon Container': foundation('Blue 300'),
  'Foldericon Shadow': foundation('Blue 400'),
  'Foldericon Icon': foundation('Blue 700'),
  'Foldericon Icon Shadow': foundation('Blue 500'),
  'Glyph Primary': foundation('Neutral 600'),
  'Glyph Accent': foundation('Blue 600'),
  'Glyph Monochrome': foundation('Neutral 900'),
  'Icon Accent': foundation('Blue 600'),
  'Illustration Dynamic Line': foundation('Neutral 900'),
  'Shadow Elevated': 'rgba(46, 36, 22, 0.14)',
  'Utility Focus Ring': foundation('Blue 500'),
  'Utility Overlay': 'rgba(36, 30, 22, 0.4)',
  'Sync Success': foundation('Green 600'),
  'Sync Alert': foundation('Red 600'),
  'Sync Warning': foundation('Orange 600'),
  'Sync Attention': foundation('Yellow 600'),
  'Sync Neutral': foundation('Neutral 600'),
  'Sync Icon': white,
};

/**
 * Mirrors the bright table's roles with the tone scale turned round: text and marks take low
 * steps, surfaces high ones. Hover and pressed states of tinted surfaces therefore grow lighter
 * here, 950 to 900 to 800, where the bright ones grow deeper, 50 to 100 to 200. The "Primary CTA"
 * colours are an exception: they keep Blue 600 with white text in both modes, instead of the light
 * Blue 400 with ink that "Primary Base" gets here.
 */
const dark: Palette = {
  ...darkControls('Selection', 'Blue'),
  ...darkControls('Primary', 'Blue'),
  ...darkControls('Warning', 'Orange'),
  ...darkControls('Success', 'Green'),
  ...darkControls('Alert', 'Red'),
  'Secondary Base': foundation('Neutral 100'),
  'Secondary Base - State 1': foundation('Neutral 200'),
  'Secondary Base - State 2': foundation('Neutral 300'),
  'Secondary On Base': foundation('Neutral 900'),
  'Secondary Surface': foundation('Neutral 850'),
  'Secondary Surface - State 1': foundation('Neutral 800'),
  'Secondary Surface - State 2': foundation('Neutral 700'),
  'Secondary On Surface': foundation('Neutral 100'),
  'Primary CTA Base': foundation('Blue 600'),
  'Primary CTA Base - State 1': '#426ce5',
  'Primary CTA Base - State 2': foundation('Blue 700'),
  'Primary CTA On Base': white,
  'Background Base': foundation('Neutral 950'),
  'Background Subtle': foundation('Neutral 900'),
  'Background Raised': foundation('Neutral 925'),
  'Text Base': foundation('Neutral 100'),
  'Text Subtle': foundation('Neutral 400'),
  'Border Base': '#42403d',
  'Border Subtle': '#32302d',
  'Border Bold': '#8b8985',
  'Border Subtle - On Base': 'rgba(255, 255, 255, 0.2)',
  'Disabled Base': foundation('Neutral 800'),
  'Disabled On Base': foundation('Neutral 500'),
  'Disabled Surface': foundation('Neutral 850'),
  'Disabled On Surface': foundation('Neutral 500'),
  'Opacity Surface': 'rgba(255, 255, 255, 0.1)',
  'Opacity Surface - State 1': 'rgba(255, 255, 255, 0.15)',
  'Opacity Surface - State 2': 'rgba(255, 255, 255, 0.2)',
  ...identityColors(),
  ...highlightColors('900', '800', '700'),
  ...accentColors('400', foundation('Neutral 950')),
  'Folder Closed': foundation('Blue 400'),
  'Folder Outside': foundation('Blue 400'),
  'Folder Inside': foundation('Blue 600'),
  'Fileicon Container': foundation('Neutral 800'),
  'Fileicon Shadow': foundation('Neutral 950'),
  'Fileicon Icon': foundation('Neutral 400'),
  'Fileicon Icon Shadow': foundation('Neutral 600'),
  'Foldericon Container': foundation('Blue 400'),
  'Foldericon Shadow': foundation('Blue 600'),
  'Foldericon Icon': foundation('Blue 900'),
  'Foldericon Icon Shadow': foundation('Blue 700'),
  'Glyph Primary': foundation('Neutral 400'),
  'Glyph Accent': foundation('Blue 400'),
  'Glyph Monochrome': foundation('Neutral 100'),
  'Icon Accent': foundation('Blue 400'),
  'Illustration Dynamic Line': foundation('Neutral 100'),
  'Shadow Elevated': 'rgba(0, 0, 0, 0.44)',
  'Utility Focus Ring': foundation('Blue 400'),
  'Utility Overlay': 'rgba(0, 0, 0, 0.6)',
  'Sync Success': foundation('Green 400'),
  'Sync Alert': foundation('Red 400'),
  'Sync Warning': foundation('Orange 400'),
  'Sync Attention': foundation('Yellow 400'),
  'Sync Neutral': foundation('Neutral 400'),
  'Sync Icon': foundation('Neutral 950'),
};

/** The older theme: the same hues with plain grey tints and firmer lines. */
const vis2020Bright: Palette = {
  ...bright,
  'Border Base': foundation('Neutral 400'),
  'Border Subtle': foundation('Neutral 300'),
  'Opacity Surface': 'rgba(20, 18, 16, 0.06)',
  'Opacity Surface - State 1': 'rgba(20, 18, 16, 0.1)',
  'Opacity Surface - State 2': 'rgba(20, 18, 16, 0.14)',
};

/**
 * The entries after the spread win over the copied ones. The translucent tints aren't replaced
 * here, so both dark themes share the white ones.
 */
const vis2020Dark: Palette = {
  ...dark,
  'Background Base': foundation('Neutral 1000'),
  'Border Base': foundation('Neutral 700'),
  'Border Subtle': '#42403d',
};

/**
 * Read as palettes[theme][mode]. The Record types make the compiler ask for a table for each theme
 * and mode, so a new theme name fails to compile until it has both.
 */
export const palettes: Record<ThemeName, Record<ThemeMode, Palette>> = {
  vis2020: { bright: vis2020Bright, dark: vis2020Dark },
  vis2023: { bright, dark },
};

/**
 * The parameter type cuts the "Foundation " prefix off the known names: 'Blue 600' looks up
 * 'Foundation Blue 600', and a tone that doesn't exist is a compile error instead of an undefined
 * colour.
 */
function foundation(name: FoundationColorName extends `Foundation ${infer Name}` ? Name : never) {
  return foundationColors[`Foundation ${name}`];
}

/** Painted in a deep tone with white on it, tinted in a pale one. */
function brightControls<Group extends string>(group: Group, hue: Hue) {
  // The order is that of ControlTones: three painted tones, the text on them, three tints, the
  // text on those. For 'Primary' and 'Blue', the fifth entry makes 'Primary Surface' Blue 50 and
  // the last makes 'Primary On Surface' Blue 800.
  return controls(group, [
    foundation(`${hue} 600`),
    foundation(`${hue} 700`),
    foundation(`${hue} 800`),
    white,
    foundation(`${hue} 50`),
    foundation(`${hue} 100`),
    foundation(`${hue} 200`),
    foundation(`${hue} 800`),
  ]);
}

/** Painted in a light tone with ink on it, tinted in a deep one. */
function darkControls<Group extends string>(group: Group, hue: Hue) {
  // Same order as in brightControls. The painted tones get lighter with each state, 400 to 300 to
  // 200, so the Neutral 950 text on them gains contrast when hovered or pressed.
  return controls(group, [
    foundation(`${hue} 400`),
    foundation(`${hue} 300`),
    foundation(`${hue} 200`),
    foundation('Neutral 950'),
    foundation(`${hue} 950`),
    foundation(`${hue} 900`),
    foundation(`${hue} 800`),
    foundation(`${hue} 200`),
  ]);
}

/**
 * Names eight tones given by position and puts the group in front, so 'Base - State 1' of 'Alert'
 * becomes 'Alert Base - State 1'. The group stays a literal type so that the resulting keys can be
 * checked against Palette.
 */
function controls<Group extends string>(
  group: Group,
  [base, base1, base2, onBase, surface, surface1, surface2, onSurface]: ControlTones,
) {
  const roles = {
    Base: base,
    'Base - State 1': base1,
    'Base - State 2': base2,
    'On Base': onBase,
    Surface: surface,
    'Surface - State 1': surface1,
    'Surface - State 2': surface2,
    'On Surface': onSurface,
  };
  return prefixTokenNames(roles, group);
}

/**
 * Eight plain strings: the compiler notices a missing tone but not two in the wrong order. A swap
 * shows up only as a wrong colour, or in the contrast test if it makes text too weak.
 */
type ControlTones = [string, string, string, string, string, string, string, string];

/** People keep their colour when the mode changes. */
function identityColors() {
  // Takes no tone as an argument, unlike the highlights and accents, which is what keeps both
  // modes equal: step 300 for the colour and 900 for what is drawn on it.
  return {
    ...prefixTokenNames(
      recordOf(hues, (hue) => foundation(`${hue} 300`)),
      'Identity',
    ),
    ...prefixTokenNames(
      recordOf(hues, (hue) => foundation(`${hue} 900`)),
      'Identity On',
    ),
  };
}

/**
 * The steps that the two modes use, 100 to 300 in bright and 900 to 700 in dark. Another step has
 * to be added here before it can be passed.
 */
type HighlightStep = '100' | '200' | '300' | '700' | '800' | '900';

/**
 * The three strengths differ in their name's ending: with step 100, Blue gives 'Highlight Blue',
 * while ' - Bold' with 200 gives 'Highlight Blue - Bold'. The plain one has an empty suffix, and
 * the others bring their own leading space.
 */
function highlightColors(base: HighlightStep, bold: HighlightStep, bolder: HighlightStep) {
  return {
    ...highlightTone('', base),
    ...highlightTone(' - Bold', bold),
    ...highlightTone(' - Bolder', bolder),
  };
}

/**
 * The cast is taken on trust by the compiler, so the name pattern in it and the one in the code
 * must be changed together; otherwise a palette could lack a token that its type promises.
 */
function highlightTone<Suffix extends string>(suffix: Suffix, step: HighlightStep) {
  // Object.fromEntries forgets the names that went in.
  return Object.fromEntries(
    highlightHues.map((hue) => [`Highlight ${hue}${suffix}`, foundation(`${hue} ${step}`)]),
  ) as Record<`Highlight ${(typeof highlightHues)[number]}${Suffix}`, string>;
}

/**
 * One text colour serves the accents of all hues, so it has to suit each of them at the given
 * step: white on the deep 600 tones, Neutral 950 on the light 400 ones.
 */
function accentColors(step: '400' | '600', onAccent: string) {
  return {
    ...prefixTokenNames(
      recordOf(hues, (hue) => foundation(`${hue} ${step}`)),
      'Accent',
    ),
    'Accent On Accent': onAccent,
  };
}
