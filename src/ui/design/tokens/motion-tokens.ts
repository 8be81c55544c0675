/*
 * Holds the durations, curves and presets of motion and offers them in two forms: as numbers and
 * as references to custom properties. Both forms take their keys from the same three tables, so a
 * new entry appears in each. The numbers are fixed here and don't follow a property that is
 * overridden in a style sheet.
 */
import { recordOf, tokenReference } from './token-property.ts';

/** The four numbers of a cubic-bezier curve. */
export type Easing = readonly [x1: number, y1: number, x2: number, y2: number];

/** Milliseconds. */
const durations = {
  Instant: 0,
  XXFast: 100,
  XFast: 200,
  Fast: 300,
  Medium: 400,
  Slow: 500,
  XSlow: 600,
  XXSlow: 700,
  Extended: 1000,
} as const;

/**
 * The two x values of a curve have to lie between 0 and 1, or CSS rejects it.
 */
const easings = {
  Linear: [0, 0, 1, 1],
  Enter: [0, 0, 0.4, 1],
  'Enter Emphasized': [0.2, 1, 0.4, 1],
  Exit: [0.5, 0, 1, 1],
  'Exit Emphasized': [0.7, 0, 0.84, 0],
  Balanced: [0.4, 0, 0.6, 1],
  'Balanced Emphasized': [0.8, 0, 0.2, 1],
} as const satisfies Record<string, Easing>;

export type DurationName = keyof typeof durations;
export type EasingName = keyof typeof easings;

/**
 * A preset names its duration and curve instead of repeating numbers, and `satisfies` rejects a
 * name that neither table has.
 */
const presets = {
  'Fade In': ['Medium', 'Enter'],
  'Fade Out': ['XFast', 'Exit'],
  'Slide In': ['Medium', 'Enter Emphasized'],
  'Slide Out': ['XFast', 'Exit Emphasized'],
  'Scale In': ['Medium', 'Enter Emphasized'],
  'Scale Out': ['XFast', 'Exit'],
  'FadeSlide In': ['Medium', 'Enter Emphasized'],
  'FadeSlide Out': ['XFast', 'Exit Emphasized'],
  Position: ['XFast', 'Balanced Emphasized'],
  Color: ['XFast', 'Linear'],
  Rotation: ['XFast', 'Balanced'],
  Loop: ['Extended', 'Balanced'],
} as const satisfies Record<string, readonly [DurationName, EasingName]>;

export const durationNames = namesOf(durations);
export const easingNames = namesOf(easings);
export const motionPresetNames = namesOf(presets);

/** The motion tokens as numbers, for code that drives an animation itself. Durations in ms. */
export const motionTokens = {
  Duration: durations,
  Easing: easings,
  Presets: recordOf(motionPresetNames, (name) => {
    // "Fade Out" holds XFast and Exit, which gives 200 and [0.5, 0, 1, 1].
    const [duration, easing] = presets[name];
    return { Duration: durations[duration], Easing: easings[easing] as Easing };
  }),
};

/** The same tokens as references to their properties, for style values. */
export const motionReferences = {
  Duration: recordOf(durationNames, (name) => tokenReference('Motion', 'Duration', name)),
  Easing: recordOf(easingNames, (name) => tokenReference('Motion', 'Easing', name)),
  Presets: recordOf(motionPresetNames, (name) => ({
    Duration: tokenReference('Motion', 'Presets', name, 'Duration'),
    Easing: tokenReference('Motion', 'Presets', name, 'Easing'),
  })),
};

/**
 * `Object.keys` returns plain strings, so the cast restores the literal names. Names come in the
 * order in which the table lists them.
 */
function namesOf<Name extends string>(record: Record<Name, unknown>): readonly Name[] {
  return Object.keys(record) as Name[];
}
