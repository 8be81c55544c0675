import { designTokens } from './design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

// For style modules: a conversation with the assistant looks alike wherever it stands.

/** What the user has said. Give it the width that the place allows. */
export const saidText = {
  boxSizing: 'border-box',
  padding: '8px 14px',
  borderRadius: Radius.XXLarge,
  borderEndEndRadius: Radius.XSmall,
  background: Color['Opacity Surface'],
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  overflowWrap: 'anywhere',
  whiteSpace: 'pre-wrap',
} as const;

/** Around the field in which the user writes, and its buttons. */
export const composerFrame = {
  border: `1px solid ${Color['Border Base']}`,
  borderRadius: Radius.XXLarge,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
  selectors: { '&:focus-within': { borderColor: Color['Border Bold'] } },
} as const;

/** The field with its buttons below it. */
export const composer = {
  ...composerFrame,
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  width: '100%',
} as const;

export const composerText = {
  selectors: {
    '&&': {
      padding: '12px 16px 4px',
      fontSize: Type.Size['Text Medium'],
      lineHeight: Type.Lineheight['Text Medium'],
    },
  },
} as const;
