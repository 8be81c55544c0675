/*
 * Places the find bar and colours the matches in the chat.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color } = designTokens;

/** Over the messages, at their upper end. */
export const bar = style({ zIndex: 2, insetBlockStart: 48 });

// The name has to equal `highlightName` in `use-find-in-chat.ts`, which registers the ranges.
globalStyle('::highlight(chat-search)', {
  backgroundColor: Color['Selection Surface - State 1'],
});
// The current match is in both highlights. At equal priority the one registered later is painted
// on top, which is this one.
globalStyle('::highlight(chat-search-current)', {
  backgroundColor: Color['Primary CTA Base'],
  color: Color['Primary CTA On Base'],
});
