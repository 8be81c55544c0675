import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const launcher = style({
  display: 'flex',
  flexDirection: 'column',
  height: '100%',
  background: designTokens.Color['Background Raised'],
});

export const body = style({ display: 'flex', flex: 1, minHeight: 0 });
