import { createVar, keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const panel = recipe({
  base: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: 4,
    padding: '112px 32px',
    color: Color['Text Subtle'],
    fontSize: Type.Size['Text Medium'],
    lineHeight: Type.Lineheight['Text Medium'],
    textAlign: 'center',
    textWrap: 'pretty',
  },
  variants: { isAboveResults: { true: { padding: '32px' } } },
});

export const panelTitle = style({
  marginTop: 12,
  color: Color['Text Base'],
  fontWeight: Type.Weight.Strong,
});

export const panelAction = style({ marginTop: 16 });

export const groups = style({
  display: 'flex',
  flexWrap: 'wrap',
  justifyContent: 'center',
  gap: 12,
  marginTop: 16,
});

export const shimmerDelay = createVar();

const sweep = keyframes({ from: { translate: '-100%' }, to: { translate: '200%' } });

/** As high as a result with two lines of text, so that nothing moves when results come. */
export const ghost = style({
  position: 'relative',
  display: 'flex',
  gap: 12,
  overflow: 'hidden',
  // The browser would keep these in view, and move the results away that come above them.
  overflowAnchor: 'none',
  padding: '10px 12px',
  borderRadius: Radius.Medium,
  '::after': {
    content: '',
    position: 'absolute',
    inset: 0,
    width: '50%',
    background: `linear-gradient(90deg, transparent, ${Color['Background Base']}, transparent)`,
    opacity: 0.6,
    translate: '-100%',
    animation: `${sweep} 1.5s linear ${shimmerDelay} infinite`,
  },
});

export const ghostIcon = style({
  flexShrink: 0,
  width: 32,
  height: 32,
  borderRadius: Radius.Small,
  background: Color['Opacity Surface - State 1'],
});

export const ghostTexts = style({ flex: 1, minWidth: 0, padding: '3px 0' });

/** Each bar lies in the middle of the line that it stands for. */
export const ghostBar = recipe({
  base: {
    display: 'block',
    height: 14,
    maxWidth: '100%',
    borderRadius: Radius.XSmall,
    background: Color['Opacity Surface - State 1'],
  },
  variants: {
    part: {
      title: { width: 300 },
      facts: { width: 88, height: 12, marginTop: 6 },
      firstLine: { width: 400, marginTop: 9 },
      secondLine: { width: 350, marginTop: 6 },
    },
  },
});
