import { globalStyle } from '@vanilla-extract/css';

// Twice, as the player's own styles may come later.
globalStyle('.video-js.video-js', { background: 'transparent', fontFamily: 'inherit' });
