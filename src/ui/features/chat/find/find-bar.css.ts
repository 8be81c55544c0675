import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/** Over the messages, at their upper end. */
export const bar = style({
  position: 'absolute',
  zIndex: 2,
  insetBlockStart: 48,
  insetInlineEnd: 20,
  display: 'flex',
  alignItems: 'center',
  gap: 2,
  width: 340,
  maxWidth: 'calc(100% - 40px)',
  padding: 4,
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
});

export const field = style({ flex: 1, minWidth: 0 });

export const count = style({
  flexShrink: 0,
  paddingInline: 6,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontVariantNumeric: 'tabular-nums',
});

globalStyle('::highlight(chat-search)', {
  backgroundColor: Color['Selection Surface - State 1'],
});
globalStyle('::highlight(chat-search-current)', {
  backgroundColor: Color['Primary CTA Base'],
  color: Color['Primary CTA On Base'],
});
