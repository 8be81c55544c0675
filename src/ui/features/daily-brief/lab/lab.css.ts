/*
 * Styles shared by the panes of the prompt lab: their layout, the blocks of copyable text and the
 * latency waterfall. Bare numbers are pixels.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The minimum height keeps the modal from collapsing when a pane has little to show, such as a
 * loading line.
 */
export const pane = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  minHeight: 320,
  padding: '16px 0',
  fontSize: Type.Size['Text Small'],
});

export const row = style({ display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 8 });

export const prompt = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  padding: 12,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
});

export const name = style([nameText, { margin: 0 }]);

export const detail = style(detailText);

export const error = style({ margin: 0, color: Color['Alert Base'] });

/**
 * `pre-wrap` keeps the line breaks of the text but wraps long lines. Texts taller than the maximum
 * height scroll inside their block.
 */
export const code = style({
  maxHeight: 260,
  margin: 0,
  padding: 8,
  overflow: 'auto',
  borderRadius: Radius.Medium,
  background: Color['Background Subtle'],
  fontFamily: Type.Family.Monospace,
  fontSize: Type.Size['Text XSmall'],
  whiteSpace: 'pre-wrap',
});

/**
 * An empty inline element ignores width and height, hence `inline-block`.
 */
export const dot = style({
  display: 'inline-block',
  width: 8,
  height: 8,
  marginInlineEnd: 6,
  borderRadius: Radius.Circular,
  background: Color['Success Base'],
});

export const figures = style(tabularFigures);

/**
 * A fixed share for the column gives the bars, whose widths are percentages of their cell, room to
 * be compared.
 */
export const waterfall = style({ width: '40%' });

/**
 * The width comes from an inline style. The colour depends on `data-step`, so a step with a new
 * value needs a selector here, or its bar is invisible.
 */
export const bar = style({
  height: 10,
  borderRadius: Radius.XSmall,
  selectors: {
    '&[data-step="network"]': { background: Color['Selection Base'] },
    '&[data-step="parse"]': { background: Color['Warning Base'] },
  },
});
