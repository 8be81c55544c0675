import { style } from '@vanilla-extract/css';
import * as conversation from '#ui/design/tokens/conversation-look.ts';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color } = designTokens;

export const composer = style(conversation.composer);

export const input = style(conversation.composerText);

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

/** In a column beside something there is room for the sign alone. */
export const label = style({ selectors: { '[data-is-column="true"] &': { display: 'none' } } });
