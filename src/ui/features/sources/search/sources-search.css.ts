/*
 * Styles of the search for sources: the field, the rows, their placeholders, the folder's heading
 * and the message for an empty list.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const search = style({ display: 'flex', gap: 8, flexShrink: 0 });

/**
 * Without the zero minimum a flex item won't shrink below the width of its content.
 */
export const field = style({ flex: 1, minWidth: 0 });

export const apps = style({ display: 'flex', gap: 4 });

/**
 * The doubled `&` raises the specificity, so these rules win over those of a single class,
 * whatever the order of the stylesheets.
 */
export const row = style({
  selectors: { '&&': { display: 'flex', alignItems: 'center', gap: 12, height: 48 } },
});

/**
 * Has the height and gap of `row`, so the list doesn't jump when results replace the placeholders.
 */
export const loading = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 48,
  padding: '0 12px',
});

export const loadingTexts = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  gap: 8,
});

export const folder = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  padding: '4px 12px 4px 4px',
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
});

export const folderName = style({
  overflow: 'hidden',
  color: Color['Text Base'],
  fontWeight: Type.Weight.Strong,
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const nothing = style({
  padding: '16px 12px',
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  textAlign: 'center',
});

export const sign = style({ display: 'flex', padding: 6, color: Color['Text Subtle'] });
