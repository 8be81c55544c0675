import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const layout = style({
  display: 'flex',
  height: '100%',
  // What stands below it takes its room from here.
  minHeight: 0,
  selectors: { '&[data-navigation="bar"]': { flexDirection: 'column' } },
});

export const content = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
});

export const hostedNote = style({
  padding: '4px 16px',
  borderTop: `1px solid ${designTokens.Color['Border Subtle']}`,
  textAlign: 'center',
});

export const page = style({
  // What pages place anywhere scrolls with them. Otherwise it could make the window itself scroll.
  position: 'relative',
  flex: 1,
  minHeight: 0,
  overflowY: 'auto',
  background: designTokens.Color['Background Base'],
  selectors: { '&[data-has-stable-gutter="true"]': { scrollbarGutter: 'stable' } },
});
