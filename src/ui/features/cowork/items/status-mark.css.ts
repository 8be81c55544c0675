/*
 * Styles for the small mark that shows a status, chosen by its data-status attribute. Completed,
 * failed and declined only set a colour for the icon inside, while pending and inProgress draw a
 * ring from the border alone.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

/**
 * One full turn, so the endless linear animation has no visible jump.
 */
const turn = keyframes({ to: { transform: 'rotate(360deg)' } });

/** 14 pixels: a check, a ring that turns, an empty ring. */
export const mark = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 14,
  height: 14,
  borderRadius: Radius.Circular,
  selectors: {
    '&[data-status="completed"]': { color: Color['Success Base'] },
    '&[data-status="failed"], &[data-status="declined"]': { color: Color['Alert Base'] },
    '&[data-status="pending"]': { border: `1.5px solid ${Color['Border Bold']}` },
    '&[data-status="inProgress"]': {
      border: `2px solid ${Color['Selection Surface - State 2']}`,
      borderTopColor: Color['Selection Base'],
      animation: `${turn} 1s linear infinite`,
    },
  },
});
