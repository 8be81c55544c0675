/*
 * Defines the look of the menu, from the wrapper and panel to the segments and the parts of a row.
 * Recipes are called by the components with their variants, while plain styles are class names.
 * The height limit is a CSS variable: the canvas gives it a default, and the panel overrides it
 * inline once the available height is known. Two shared records serve both the real pointer and
 * focus states and the ones fixed by a prop; they must be defined before the row recipe that reads
 * them.
 */
import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { choiceWithoutColors, edgeWithoutColors } from '../tokens/without-colors.ts';

const { Color, Radius, Spacing, Type, Utilities } = designTokens;

/** Pixels that the window has room for. */
export const maxHeight = createVar();

export const wrapper = recipe({
  base: { display: 'inline-block' },
  variants: { isBlock: { true: { display: 'block' }, false: {} } },
});

/** Wider only where the caller or the trigger asks for it. */
export const overlay = style({ maxWidth: 'min(360px, calc(100vw - 16px))' });

/** Only says where the panel stands; it takes the keyboard when no row has it. */
export const content = style({ outline: 'none' });

/**
 * The one scrolling element. In a window 800px high the default limit gives min(800px, 784px), so
 * 784px; an inline value of 500px gives 500px. With `border-box` the padding counts towards the
 * limit, and `contain` keeps the page from scrolling along at either end.
 */
export const canvas = style({
  boxSizing: 'border-box',
  // With the padding of a segment the first row of a submenu stands level with its trigger.
  padding: `${Spacing['4']} 0`,
  maxHeight: `min(${maxHeight}, calc(100vh - 16px))`,
  overflowY: 'auto',
  overscrollBehavior: 'contain',
  vars: { [maxHeight]: '100vh' },
  backgroundColor: Color['Background Raised'],
  color: Color['Text Base'],
  borderRadius: Radius.Large,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  ...edgeWithoutColors,
  textAlign: 'start',
});

/**
 * The line is drawn only on a segment that directly follows another, so the first has none.
 */
export const segment = recipe({
  base: {
    selectors: { '& + &': { borderTop: `1px solid ${Color['Border Subtle']}` } },
  },
  variants: { withoutPadding: { true: {}, false: { padding: Spacing['4'] } } },
});

export const segmentLabel = style({ padding: `${Spacing['6']} ${Spacing['8']} ${Spacing['4']}` });

const highlighted = { ...choiceWithoutColors, backgroundColor: Color['Opacity Surface'] };
/**
 * Changes the background alone, so a pressed row keeps the rest of its highlight.
 */
const pressed = { backgroundColor: Color['Opacity Surface - State 1'] };

/**
 * The outline is removed, so focus shows through the highlight. `:active` has the same specificity
 * as `:hover` and wins by coming later; the selector for a disabled row is more specific and turns
 * pressing back into the plain highlight.
 */
export const row = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    gap: Spacing['8'],
    boxSizing: 'border-box',
    width: '100%',
    margin: 0,
    border: 0,
    outline: 'none',
    borderRadius: Radius.Small,
    backgroundColor: 'transparent',
    fontFamily: Type.Family.Text,
    textAlign: 'start',
    textDecoration: 'none',
    userSelect: 'none',
  },
  variants: {
    size: {
      small: size('XSmall', '28px', '8'),
      medium: size('Small', '32px', '8'),
      large: size('Medium', '40px', '12'),
    },
    hasReducedMotion: { true: {}, false: {} },
    isInteractive: {
      true: {
        cursor: 'pointer',
        selectors: {
          '&:hover, &:focus, &[aria-expanded="true"]': highlighted,
          '&:active': pressed,
          '&[aria-disabled="true"]': { cursor: 'default' },
          '&[aria-disabled="true"]:active': highlighted,
        },
      },
      false: {},
    },
    hover: { true: highlighted, false: {} },
    focus: { true: highlighted, false: {} },
    active: { true: pressed, false: {} },
  },
});

/**
 * Both variants set the colour, and the later one wins: a destructive row that is disabled gets
 * the disabled colour.
 */
export const rowTone = recipe({
  variants: {
    tone: {
      neutral: { color: Color['Text Base'] },
      destructive: { color: Color['Alert Base'] },
    },
    disabled: { true: { color: Color['Disabled On Surface'] }, false: {} },
  },
});

/**
 * Without `minWidth: 0` a flex item won't shrink below its content; here long words break instead
 * of pushing the accessories out.
 */
export const rowContent = style({ flex: 1, minWidth: 0, overflowWrap: 'anywhere' });
export const rowTitle = style({ display: 'block' });
export const rowSubtitle = style({
  display: 'block',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Text XSmall'],
});
export const rowAccessory = style({
  display: 'inline-flex',
  alignItems: 'center',
  flexShrink: 0,
  color: Color['Text Subtle'],
});

/**
 * A function declaration is hoisted, so the recipe above can call it. The height is a minimum: a
 * medium row starts at 32px and grows with a subtitle or a wrapped title.
 */
function size(text: 'XSmall' | 'Small' | 'Medium', minHeight: string, padding: '8' | '12') {
  return {
    minHeight,
    padding: `${Spacing['4']} ${Spacing[padding]}`,
    fontSize: Type.Size[`Text ${text}`],
    lineHeight: Type.Lineheight[`Text ${text}`],
  };
}
