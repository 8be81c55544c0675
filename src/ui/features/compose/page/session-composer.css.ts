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

export const attachments = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 6,
  maxHeight: 96,
  padding: '10px 12px 0',
  overflowY: 'auto',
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

export const controls = style({ display: 'flex', justifyContent: 'space-between', padding: 8 });
