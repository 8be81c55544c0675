import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Radius } = designTokens;

export const frame = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
});

/** The part of an icon that tells where a thing comes from. */
export const tipTarget = style({ display: 'flex', pointerEvents: 'auto' });

export const thumbnail = style({ width: '100%', height: '100%', objectFit: 'cover' });

export const largeThumbnail = style({
  display: 'block',
  maxWidth: 280,
  maxHeight: 200,
  borderRadius: Radius.Small,
  objectFit: 'contain',
});

/** Reaches over the edge, or it would hide most of what it is on. */
export const smallBadge = style({ transform: 'translate(30%, 25%)' });
