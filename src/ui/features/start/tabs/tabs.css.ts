/*
 * Styles for the row of tabs, its end slot and the placeholder of a panel that is still loading.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const section = style({ display: 'flex', flexDirection: 'column', gap: 16 });

export const header = style({ display: 'flex', alignItems: 'center', gap: 8, minHeight: 36 });

/**
 * Zero lets the row shrink below its content's width, so that the tabs wrap.
 */
export const tabs = style({ display: 'flex', flexWrap: 'wrap', gap: 4, minWidth: 0 });

export const tab = style({
  fontWeight: Type.Weight.Strong,
  selectors: { '&[aria-selected="false"]': { color: Color['Text Subtle'] } },
});

/**
 * The automatic margin takes up the free space and pushes the slot to the end.
 */
export const headerEnd = style({
  display: 'flex',
  alignItems: 'center',
  marginInlineStart: 'auto',
});

/** Keeps the page from jumping. */
export const panelToCome = style({ minHeight: 1000 });
