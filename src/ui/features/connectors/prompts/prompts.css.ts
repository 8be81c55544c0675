/*
 * Holds the styles of the connect dialogs: first the centred prompts with their facts and preview
 * boxes, then the forms with their labelled fields. Colours, type sizes and the large radius come
 * from the design tokens. Plain numbers for lengths, such as a gap of 14, become pixels, while
 * flex and flexShrink stay without a unit.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const prompt = style({
  display: 'flex',
  flexDirection: 'column',
  padding: '36px 32px 28px',
});

export const title = style({ margin: '20px 0 0', textAlign: 'center' });

export const subtitle = style({
  margin: '6px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  textAlign: 'center',
  textWrap: 'balance',
});

export const facts = style({ display: 'flex', flexDirection: 'column', margin: '20px 0 24px' });

/**
 * The selector matches a fact that directly follows another, so three facts get two dividing lines
 * and none above the first.
 */
export const fact = style({
  display: 'flex',
  gap: 14,
  padding: '12px 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  selectors: { '& + &': { borderTop: `1px solid ${Color['Border Subtle']}` } },
});

/**
 * Keeps the icon at its full size when the text beside it needs the room.
 */
export const factSign = style({ flexShrink: 0 });

export const factTitle = style({
  display: 'block',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

/** What the page of the app will look like. */
export const boxes = style({
  display: 'flex',
  flexDirection: 'column',
  margin: '20px 0 16px',
  borderRadius: Radius.XLarge,
  background: Color['Opacity Surface'],
  padding: '6px 16px',
});

/**
 * The fixed height keeps the rows equal whatever the shape of their logos.
 */
export const box = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 40,
  selectors: { '& + &': { borderTop: `1px solid ${Color['Border Subtle']}` } },
});

/** Stands for a text on a page that isn't ours. */
export const line = style({
  flex: 1,
  selectors: {
    '&::before': {
      content: '""',
      display: 'block',
      width: '60%',
      height: 8,
      borderRadius: 4,
      background: Color['Opacity Surface - State 2'],
    },
  },
});

export const secondary = style({ marginTop: 8 });

export const form = style({ display: 'flex', flexDirection: 'column', gap: 16, paddingTop: 16 });

export const formHead = style({ display: 'flex', alignItems: 'center', gap: 14 });

export const field = style({ display: 'flex', flexDirection: 'column', gap: 6 });

/**
 * Shared by the labels of fields and the notes above them, so a change here shows in both.
 */
export const label = style({
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label Small'],
});

/**
 * FormField sets data-tone to "alert" when its note is an error. The subtitle of FormDialog uses
 * this style as well, without a tone.
 */
export const hint = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  selectors: { '&[data-tone="alert"]': { color: Color['Alert Base'] } },
});

/**
 * The colour and size here are for the suffix, which is bare text in this row.
 */
export const suffixed = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
});

/**
 * Takes the width that the suffix leaves, or the whole row without one.
 */
export const input = style({ flex: 1 });

/**
 * Stretches between the two buttons of the footer and so pushes them to its ends.
 */
export const spacer = style({ flex: 1 });
