/*
 * Styles the cards of the brief and their parts with the design tokens. Components steer the rules
 * by attributes instead of extra classes: data-view="grid" on an ancestor rearranges nested parts,
 * while data-is-clamped, data-is-expanded, data-is-over and data-direction act on the element that
 * bears them. Renaming such an attribute in a component switches its rule off here without any
 * error. Styles that build on others, such as state on end or trend on row, must come after them,
 * since the module runs from top to bottom.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';
import { dimmedInDark } from '#ui/design/tokens/surfaces.ts';

const { Color, Radius, Type } = designTokens;

/** In card view all cards of the row have one height, so that it stays where it is. */
export const cardHeight = 288;

/**
 * The border-box keeps padding and border within the full height of grid view, where longer
 * content scrolls inside the card instead of stretching it. Without the minimum width of 0, a long
 * unbroken line could push the card wider than its column.
 */
export const card = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  boxSizing: 'border-box',
  minWidth: 0,
  padding: '12px 16px 14px',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  selectors: { '&[data-view="grid"]': { height: '100%', overflowY: 'auto' } },
});

export const head = style({ display: 'flex', alignItems: 'center', gap: 8, minHeight: 24 });

export const icon = style({
  display: 'inline-flex',
  flexShrink: 0,
  color: Color['Text Subtle'],
});

/**
 * Takes the free width of its line, so whatever follows moves to the end.
 */
export const label = style([detailText, cutText, { flex: 1 }]);

export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
  textWrap: 'pretty',
});

/**
 * The clamp works only with the box display, the orientation and the hidden overflow together.
 * Hidden overflow also takes away the automatic minimum height of a flex item, so without
 * flexShrink 0 a full card would squeeze the text to less than its three lines.
 */
export const summary = style({
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textWrap: 'pretty',
  selectors: {
    '&[data-is-clamped="true"]': {
      display: '-webkit-box',
      WebkitBoxOrient: 'vertical',
      WebkitLineClamp: 3,
      overflow: 'hidden',
      flexShrink: 0,
    },
  },
});

/** Rows reach beyond the texts above, so that their words stand below each other. */
export const rows = style({
  display: 'flex',
  flexDirection: 'column',
  margin: '0 -8px',
  padding: 0,
  listStyle: 'none',
  selectors: { '&[data-is-expanded="false"]': { maxHeight: 190, overflow: 'hidden' } },
});

/**
 * The selector 'a&' matches links only, so a row drawn as another element doesn't react to the
 * pointer. The focus ring is drawn inwards because a folded list hides its overflow and would cut
 * off a ring on the outside.
 */
export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  minHeight: 36,
  boxSizing: 'border-box',
  padding: '6px 8px',
  borderRadius: Radius.Medium,
  color: Color['Text Base'],
  textDecoration: 'none',
  outline: 'none',
  selectors: {
    'a&:hover': { background: Color['Opacity Surface'] },
    '&:focus-visible': { ...focusRing, outlineOffset: '-2px' },
  },
});

/**
 * The minimum width of 0 lets the column get narrower than its longest line, which the cut texts
 * inside need in order to be cut at all.
 */
export const texts = style({ display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0 });

export const text = style([
  cutText,
  {
    flex: 1,
    color: Color['Text Base'],
    fontSize: Type.Size['Text Small'],
    lineHeight: Type.Lineheight['Text Small'],
  },
]);

/**
 * Used for links and for plain text, such as the label of a metric; only a link is underlined on
 * hover.
 */
export const name = style([
  nameText,
  cutText,
  {
    color: Color['Text Base'],
    textDecoration: 'none',
    selectors: {
      'a&:hover': { textDecoration: 'underline' },
      '&:focus-visible': focusRing,
    },
  },
]);

export const detail = style([detailText, cutText]);

export const cut = style(cutText);

export const quiet = style({ flexShrink: 0, color: Color['Text Subtle'] });

/**
 * The auto margin takes up the free room before the element and so moves it to the end of the
 * line, in either writing direction.
 */
export const end = style({ flexShrink: 0, marginInlineStart: 'auto' });

/** In card view it stands below the words, which need the room. */
export const state = style([
  end,
  {
    selectors: {
      '[data-view="grid"] &': {
        flexBasis: 'calc(100% - 30px)',
        justifyContent: 'flex-start',
        marginInlineStart: 30,
        paddingInline: 0,
      },
    },
  },
]);

/**
 * Wrapping lets a child with the state style, which asks for nearly the full width in card view,
 * drop to a line of its own.
 */
export const conversation = style([
  row,
  { selectors: { '[data-view="grid"] &': { flexWrap: 'wrap', rowGap: 2 } } },
]);

export const badges = style({ display: 'flex', flexWrap: 'wrap', gap: 6 });

/**
 * Starts 8px outside the text column, as the rows do.
 */
export const seeAll = style({ alignSelf: 'flex-start', marginInlineStart: -8 });

/** The app that a task stands in. */
export const origin = style([
  detailText,
  {
    display: 'inline-flex',
    alignItems: 'center',
    gap: 6,
    flexShrink: 0,
    maxWidth: 140,
    minWidth: 0,
    selectors: { '[data-view="grid"] &': { maxWidth: 84 } },
  },
]);

export const metrics = style({ display: 'grid', gap: 4, margin: 0 });

export const metric = style({ display: 'flex', gap: 8, justifyContent: 'space-between' });

/**
 * Digits of one width line up from row to row. The margin of 0 undoes what browsers give a dd, and
 * since the figure doesn't shrink, a long label gives way first.
 */
export const figure = style([detailText, tabularFigures, { flexShrink: 0, margin: 0 }]);

/**
 * Takes everything from row, so a change there shows here too. On a list item the hover rule for
 * links doesn't match.
 */
export const trend = style([row]);

/**
 * The glyph points up by itself, so "up" needs a colour and no turn. A quarter turn clockwise
 * makes "neutral" point right, and a half turn makes "down".
 */
export const arrow = style({
  flexShrink: 0,
  color: Color['Text Subtle'],
  selectors: {
    '&[data-direction="up"]': { color: Color['Success Base'] },
    '&[data-direction="down"]': { transform: 'rotate(180deg)' },
    '&[data-direction="neutral"]': { transform: 'rotate(90deg)' },
  },
});

/**
 * The auto margin pushes the footer to the lower edge when the card is higher than its content.
 */
export const footer = style([
  detailText,
  { display: 'flex', alignItems: 'center', gap: 6, marginTop: 'auto' },
]);

/**
 * Fills the width and stops growing at 140px; a taller picture is cropped, not squashed.
 */
export const picture = style({
  ...dimmedInDark,
  width: '100%',
  maxHeight: 140,
  borderRadius: Radius.Medium,
  objectFit: 'cover',
});

/**
 * Has the padding of row, so meetings and links start at the same inset. Fading a past meeting
 * leaves its link usable.
 */
export const meeting = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  padding: '6px 8px',
  selectors: { '&[data-is-over="true"]': { opacity: 0.7 } },
});

/** Where a meeting stands in the day. */
export const place = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  lineHeight: '18px',
  letterSpacing: '0.04em',
});

export const meetingTitle = style({ display: 'flex', alignItems: 'center', gap: 8, minWidth: 0 });

/**
 * Wraps where the card is narrow. Figures of one width keep the line from shifting as the
 * countdown changes.
 */
export const meta = style([
  detailText,
  tabularFigures,
  { display: 'flex', flexWrap: 'wrap', alignItems: 'center', columnGap: 10, marginTop: 2 },
]);

export const attendees = style({ display: 'inline-flex', alignItems: 'center', gap: 4 });

export const countdown = style({ color: Color['Text Base'], fontWeight: Type.Weight.Strong });

export const faces = style({ display: 'flex', flexWrap: 'wrap', gap: 6 });

/**
 * Faded until hovered, chosen or reached by keyboard. The mark of the chosen face is a shadow 2px
 * wide and the focus ring an outline 3px away, so both can be seen at once.
 */
export const face = style({
  display: 'inline-flex',
  borderRadius: Radius.Circular,
  opacity: 0.55,
  outline: 'none',
  selectors: {
    '&:hover, &[aria-pressed="true"]': { opacity: 1 },
    '&[aria-pressed="true"]': { boxShadow: `0 0 0 2px ${Color['Selection Base']}` },
    '&:focus-visible': { ...focusRing, outlineOffset: '3px', opacity: 1 },
  },
});

export const documents = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 6,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

/**
 * Together the two widths keep a long title within the card: the item may shrink, and its text is
 * cut instead of running over the edge.
 */
export const documentItem = style({ display: 'flex', minWidth: 0, maxWidth: '100%' });

/**
 * With border-box the 28px include the border, which leaves 26px inside.
 */
export const document = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 6,
  minWidth: 0,
  height: 28,
  boxSizing: 'border-box',
  padding: '0 10px',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Medium,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  textDecoration: 'none',
  selectors: {
    'a&:hover': { background: Color['Opacity Surface'] },
    '&:focus-visible': focusRing,
  },
});

// Around a card

/** Holds a card and what belongs to it. */
export const cardWithFeedback = style({
  position: 'relative',
  height: '100%',
  // A tour that dims the page dims the controls as well.
  isolation: 'isolate',
});

/** On the lower edge of the card, where it hides no words. */
export const feedback = style({
  position: 'absolute',
  insetInlineEnd: 12,
  bottom: -14,
  zIndex: 1,
  padding: '0 2px 0 8px',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Medium,
  background: Color['Background Raised'],
  opacity: 0,
  selectors: {
    [`${cardWithFeedback}:is(:hover, :focus-within, :has([aria-pressed="true"])) &`]: {
      opacity: 1,
    },
  },
});

/**
 * Keeps the indentation of the JSON but breaks long lines, and scrolls within itself once the text
 * exceeds the maximum height.
 */
export const json = style({
  maxHeight: 360,
  margin: 0,
  padding: 12,
  overflow: 'auto',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
  fontFamily: Type.Family.Monospace,
  fontSize: Type.Size['Text XSmall'],
  whiteSpace: 'pre-wrap',
});
