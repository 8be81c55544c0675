/*
 * Lays out a list section and its header, with the label at one end and an action at the other.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/**
 * Lets the section shrink below its content's width inside a flex or grid parent.
 */
export const section = style({ minWidth: 0 });

export const sectionHeader = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  minHeight: 24,
  margin: '14px 0 4px',
  padding: '0 4px 0 12px',
});

export const sectionLabel = style({
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label Small'],
});
