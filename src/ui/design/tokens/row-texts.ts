import { designTokens } from './design-tokens.ts';

const { Color, Type } = designTokens;

// For style modules: the texts of rows, cards and dialogs, which look alike wherever something is listed.

/** What a thing is called. */
export const nameText = {
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Small'],
  fontWeight: Type.Weight.Strong,
};

/** What explains it, below or beside the name. */
export const detailText = {
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: Type.Lineheight['Label Small'],
};

/** One line, which ends in dots where it has no room. */
export const cutText = {
  minWidth: 0,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
} as const;
