import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const field = style({
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  width: '100%',
  border: `1px solid ${Color['Border Base']}`,
  borderRadius: Radius.XXLarge,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
  selectors: {
    '&:focus-within': { borderColor: Color['Border Bold'] },
    // With nothing but the button to send, one line is enough.
    '&[data-is-line="true"]': { flexDirection: 'row', alignItems: 'flex-end' },
  },
});

export const text = style({
  selectors: {
    '&&': {
      padding: '12px 16px 4px',
      fontSize: Type.Size['Text Medium'],
      lineHeight: Type.Lineheight['Text Medium'],
    },
    '[data-is-line="true"] &&': { padding: '12px 0 12px 16px' },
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

/** The buttons stay together at the right. Dictation takes the whole line. */
export const end = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  minWidth: 0,
  marginLeft: 'auto',
  selectors: { '&[data-dictating="true"]': { flex: 1, minWidth: 0 } },
});
