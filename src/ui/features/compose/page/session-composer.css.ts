/*
 * Builds on the shared look of conversations; the wrapping row of attachments scrolls once it is
 * higher than 96 pixels.
 */
import { style } from '@vanilla-extract/css';
import * as conversation from '#ui/design/tokens/conversation-look.ts';

export const composer = style(conversation.composer);

export const attachments = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 6,
  maxHeight: 96,
  padding: '10px 12px 0',
  overflowY: 'auto',
});

export const input = style(conversation.composerText);

export const controls = style({ display: 'flex', justifyContent: 'space-between', padding: 8 });
