import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const composer = style({
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  width: '100%',
  border: `1px solid ${Color['Border Base']}`,
  borderRadius: Radius.XXLarge,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
  selectors: { '&:focus-within': { borderColor: Color['Border Bold'] } },
});

export const input = style({
  selectors: {
    '&&': {
      padding: '12px 16px 4px',
      fontSize: Type.Size['Text Medium'],
      lineHeight: Type.Lineheight['Text Medium'],
    },
  },
});

export const controls = style({
  display: 'flex',
  // The column beside a stack may be narrower than its buttons.
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 4,
  padding: 8,
});

/** These stay together at the right. Dictation takes the whole line. */
export const end = style({
  display: 'flex',
  gap: 4,
  marginLeft: 'auto',
  selectors: { '&[data-dictating="true"]': { flex: 1, minWidth: 0 } },
});

export const quiet = style({ color: Color['Text Subtle'] });

export const notices = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  marginBottom: 8,
  selectors: { '&:empty': { display: 'none' } },
});
