/*
 * Sets the page-wide base styles and places the fixed pieces around the content: drag bar, Windows
 * title bar and version text.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

globalStyle('html, body, #root', { height: '100%', margin: 0 });
globalStyle('body', {
  background: designTokens.Color['Background Base'],
  color: designTokens.Color['Text Base'],
  fontFamily: designTokens.Type.Family.Text,
  fontSize: 14,
  overflow: 'hidden',
});

export const dragBar = style({
  position: 'fixed',
  insetInlineStart: 0,
  top: 0,
  zIndex: 1,
  // Otherwise a finger would scroll.
  touchAction: 'none',
});

/**
 * Without the variable the height is 0px, and both the bar and the padding vanish. With border-box
 * the padding comes out of the root's 100% height, so the page doesn't grow past the window.
 */
const titleBarHeight = 'var(--vesk-win32-app-titlebar-height, 0px)';
globalStyle('#root', { boxSizing: 'border-box', paddingTop: titleBarHeight });
export const win32TitleBar = style({
  position: 'fixed',
  top: 0,
  insetInline: 0,
  height: titleBarHeight,
});

export const versionBanner = style({
  position: 'fixed',
  right: 8,
  bottom: 4,
  fontSize: 11,
  color: designTokens.Color['Text Subtle'],
  pointerEvents: 'none',
});
