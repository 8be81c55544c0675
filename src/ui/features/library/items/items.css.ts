/*
 * Styles the cards of the library and a single opened item, with vanilla-extract. Both kinds of
 * card build on one base class, and the selected look hangs on the data-is-selected attribute that
 * the component sets. An opened item is a column in which the header and footer keep their height
 * while the desk between them takes the rest and scrolls. Classes that others refer to or build on
 * have to be defined above them.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { deskSurface, paperSurface } from '#ui/design/tokens/surfaces.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/**
 * Both frames are inset shadows and not borders, so going from 1px to 2px on selection moves
 * nothing in the card.
 */
const selectedFrame = `inset 0 0 0 2px ${Color['Selection Base']}`;
const quietFrame = `inset 0 0 0 1px ${Color['Border Subtle']}`;

/**
 * The outline is removed here, so each card must show keyboard focus itself: the tone card on its
 * own box, the template card on its thumbnail, which looks up to this class for hover, selection
 * and focus.
 */
const card = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  minWidth: 0,
  textAlign: 'start',
  cursor: 'pointer',
  outline: 'none',
});

/**
 * TemplateCard also depends on contentVisibility: it renders its Markdown only after the browser's
 * contentvisibilityautostatechange event, so without this line the miniatures would stay empty.
 * The 182px stand in for the content's height until it has been drawn once; the thumbnail with its
 * margin takes 136 of them and the byline 22, which leaves 24 for the name.
 */
export const templateCard = style([
  card,
  {
    // Long libraries draw only what is in view.
    contentVisibility: 'auto',
    containIntrinsicHeight: 'auto 182px',
    // Room for the ring, which the containment would cut off.
    margin: -3,
    padding: 3,
  },
]);

/** A desk, with a sheet of paper that goes on below its edge. */
export const thumbnail = style({
  position: 'relative',
  boxSizing: 'border-box',
  width: '100%',
  height: 128,
  marginBottom: 8,
  padding: '14px 18px 0',
  overflow: 'hidden',
  borderRadius: Radius.Large,
  background: deskSurface,
  // Above the sheet.
  '::after': {
    content: '""',
    position: 'absolute',
    inset: 0,
    borderRadius: 'inherit',
    boxShadow: quietFrame,
  },
  selectors: {
    [`${card}:hover &`]: { background: Color['Opacity Surface - State 1'] },
    [`${card}[data-is-selected="true"] &::after`]: { boxShadow: selectedFrame },
    [`${card}:focus-visible &`]: focusRing,
  },
});

/** The text is far too small to be read: it shows the shape of the document. */
export const miniature = style({
  overflow: 'clip',
  height: 200,
  padding: '10px 12px',
  borderRadius: '4px 4px 0 0',
  background: paperSurface,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, 0 2px 6px rgb(0 0 0 / 0.06)`,
  color: Color['Text Subtle'],
  fontSize: 6.5,
  lineHeight: '9.5px',
  overflowWrap: 'anywhere',
});
/**
 * The tags inside come from Markdown and carry no classes, and style() can only target its own
 * element. So they are reached with globalStyle, and this prefix keeps those rules within the
 * miniature.
 */
const miniatureBlock = (selector: string) => `${miniature} ${selector}`;
globalStyle(miniatureBlock(':is(h1, h2, h3)'), {
  color: Color['Text Base'],
  fontWeight: Type.Weight.Strong,
});
globalStyle(miniatureBlock('h1'), { margin: '0 0 4px', fontSize: 9.5, lineHeight: '12px' });
globalStyle(miniatureBlock('h2'), { margin: '5px 0 1px', fontSize: 7.5, lineHeight: '10px' });
// Serves h4 to h6 too, which the card renders as h3. The size is that of the running text, so
// weight, colour and margin set these headings apart.
globalStyle(miniatureBlock('h3'), { margin: '4px 0 1px', fontSize: 6.5, lineHeight: '9.5px' });
globalStyle(miniatureBlock('p'), { margin: '0 0 3px' });
globalStyle(miniatureBlock(':is(ul, ol)'), { margin: 0, paddingInlineStart: 11 });
globalStyle(miniatureBlock('table'), { marginBottom: 3, borderCollapse: 'collapse' });
// Cells would inherit "anywhere" from the miniature, which lets a column shrink to the width of
// one character. Weight and alignment undo what browsers give to th.
globalStyle(miniatureBlock(':is(th, td)'), {
  padding: '0 4px',
  border: `0.5px solid ${Color['Border Base']}`,
  overflowWrap: 'normal',
  fontWeight: 'inherit',
  textAlign: 'start',
});

/**
 * Positioned against the thumbnail. The z-index lifts it above the frame in ::after, which would
 * otherwise be painted later and so on top.
 */
export const check = style({
  position: 'absolute',
  zIndex: 1,
  top: 8,
  insetInlineEnd: 8,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 20,
  height: 20,
  borderRadius: Radius.Circular,
  background: Color['Selection Base'],
  color: Color['Selection On Base'],
});

/**
 * The clamp works only together with this display, orientation and hidden overflow. A third line
 * is cut and the second ends in an ellipsis.
 */
const twoLines = style({
  display: '-webkit-box',
  overflow: 'hidden',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
  overflowWrap: 'anywhere',
});

export const name = style([
  twoLines,
  {
    color: Color['Text Base'],
    fontSize: Type.Size['Text Medium'],
    lineHeight: Type.Lineheight['Label Medium'],
  },
]);

export const byline = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  marginTop: 2,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
});

export const access = style({ display: 'flex', color: Color['Text Subtle'] });

/**
 * With little text the card is still 108px high, padding included, and space-between sends its
 * last child to the bottom edge.
 */
export const toneCard = style([
  card,
  {
    justifyContent: 'space-between',
    boxSizing: 'border-box',
    minHeight: 108,
    padding: '12px 14px 10px',
    borderRadius: Radius.Large,
    boxShadow: quietFrame,
    selectors: {
      '&:hover': { background: Color['Opacity Surface'] },
      '&[data-is-selected="true"]': { boxShadow: selectedFrame },
      '&:focus-visible': focusRing,
    },
  },
]);

export const sound = style([
  twoLines,
  {
    marginTop: 4,
    color: Color['Text Subtle'],
    fontSize: Type.Size['Text Small'],
    lineHeight: Type.Lineheight['Text Small'],
  },
]);

// One item, opened

export const details = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
  outline: 'none',
});

export const information = style({ flexShrink: 0, padding: '14px 24px 14px' });

/** The button's sign stands on the edge of the text. */
export const back = style({ selectors: { '&&': { marginInlineStart: -8, marginBottom: 6 } } });

export const title = style([
  twoLines,
  {
    margin: 0,
    paddingInlineEnd: 32,
    color: Color['Text Base'],
    fontSize: Type.Size['Title Small'],
    fontWeight: Type.Weight.Strong,
    lineHeight: '24px',
  },
]);

export const description = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Overrides the gap and top margin of byline, which works because byline is defined earlier and
 * its rules therefore come first in the style sheet.
 */
export const facts = style([byline, { flexWrap: 'wrap', gap: 8, marginTop: 6 }]);
export const fact = style({ display: 'flex', alignItems: 'center', gap: 6 });

// Puts a dot before each fact that follows another, so three facts get two dots and a single one
// gets none. The inner quotes belong to the CSS value.
globalStyle(`${fact} + ${fact}::before`, { content: '"·"', marginInlineEnd: 2 });

export const sampleBar = style({
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 8,
  padding: '0 24px 12px',
});
/** Gives way to what stands before it. */
export const sampleChoice = style({
  flex: '1 1 120px',
  minWidth: 0,
  maxWidth: 220,
  marginInlineStart: 'auto',
});

/** A document on the desk. */
export const desk = style({
  position: 'relative',
  flex: 1,
  minHeight: 0,
  margin: '0 24px',
  overflow: 'auto',
  borderRadius: Radius.XLarge,
  background: deskSurface,
  boxShadow: quietFrame,
});

/**
 * The 48px are 24 on either side. In height, the 24px taken off make up for the top margin: on a
 * desk 500px high a short document is 476px and ends at the lower edge without scrolling, while a
 * longer one grows and scrolls.
 */
export const paper = style({
  boxSizing: 'border-box',
  width: 'calc(100% - 48px)',
  maxWidth: 600,
  minHeight: 'calc(100% - 24px)',
  margin: '24px auto 0',
  padding: '32px 48px',
  borderRadius: `${Radius.Medium} ${Radius.Medium} 0 0`,
  background: paperSurface,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  '@media': { '(max-width: 800px)': { padding: '24px 20px' } },
});

/** The name under which the parts of a document are marked that are to be filled in. */
export const placeholders = 'vesk-placeholders';
// Paper registers its ranges in CSS.highlights under the same name, so the marks need no extra
// elements in text that an editor manages. Highlights accept few properties, chiefly colours and
// text decoration; padding or font weight would have no effect.
globalStyle(`::highlight(${placeholders})`, {
  backgroundColor: Color['Opacity Surface - State 1'],
  color: Color['Text Subtle'],
});

export const noPreview = style({ color: Color['Text Subtle'] });

export const footer = style({
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  flexWrap: 'wrap',
  gap: 8,
  padding: '14px 24px 18px',
});

/** Deleting stands apart from what does no harm. */
export const spring = style({ flex: 1 });
/**
 * The doubled class outweighs single-class rules of Button whatever the order of the style sheets.
 */
export const deletion = style({ selectors: { '&&': { marginInlineStart: -8 } } });
