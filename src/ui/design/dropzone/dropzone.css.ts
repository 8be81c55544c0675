/*
 * Styles the drop area, its states and the moving dashes that can replace its border. The zone is
 * positioned, so the absolute drawing is laid out against it, and the hasAnimatedBorder variant
 * makes the zone's own border transparent so that only the drawn line shows.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Motion, Radius, Spacing, Utilities } = designTokens;

/** Later variants win: an error over a drag, the focus over both. */
export const zone = recipe({
  base: {
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    height: '100%',
    border: `1px dashed ${Color['Border Bold']}`,
    borderRadius: Radius.Large,
    color: Color['Text Subtle'],
    transition: `border-color ${Motion.Duration.XXFast} ${Motion.Easing.Linear}, background-color ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  },
  variants: {
    isHover: { true: { borderColor: Color['Primary Base'], cursor: 'pointer' }, false: {} },
    isDragActive: {
      true: {
        borderColor: Color['Primary Base'],
        backgroundColor: Color['Primary Surface'],
        color: Color['Text Base'],
      },
      false: {},
    },
    isError: {
      true: { borderColor: Color['Alert Base'], color: Color['Alert Base'], cursor: 'default' },
      false: {},
    },
    hasAnimatedBorder: { true: { borderColor: 'transparent' }, false: {} },
    isFocused: {
      true: { borderColor: 'transparent', boxShadow: Utilities.Boxshadow['Inset Focus Ring'] },
      false: {},
    },
  },
});

/**
 * The offset travels 16, two whole periods of the 4 + 4 dash pattern, so the loop restarts without
 * a visible jump.
 */
const march = keyframes({ from: { strokeDashoffset: 20 }, to: { strokeDashoffset: 4 } });

/** Drawn over the zone's own border. */
export const animatedBorder = style({
  position: 'absolute',
  inset: -1,
  width: 'calc(100% + 2px)',
  height: 'calc(100% + 2px)',
  pointerEvents: 'none',
});

/**
 * Inset by 1 on each side so that the stroke, centred on the outline, isn't cut off. In a zone
 * 240px wide the drawing is 240px and the line runs from 1 to 239.
 */
export const animatedLine = style({
  x: 1,
  y: 1,
  width: 'calc(100% - 2px)',
  height: 'calc(100% - 2px)',
  rx: Radius.Medium,
  fill: 'none',
  stroke: Color['Primary Base'],
  strokeDasharray: '4 4',
  animation: `${march} ${Motion.Duration.Extended} ${Motion.Easing.Linear} infinite`,
});

export const wrapper = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  width: '100%',
  padding: Spacing['24'],
  textAlign: 'center',
});

/**
 * The wrapper centres its children, which would otherwise shrink the bar to its content.
 */
export const progressBar = style({ width: '100%', marginBottom: Spacing['16'] });
export const icon = style({ marginBottom: Spacing['8'] });
export const buttonNode = style({ marginTop: Spacing['24'] });
