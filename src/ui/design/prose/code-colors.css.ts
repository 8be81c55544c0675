/*
 * Gives the kinds of code that a highlighter names a small set of shared colours: many kinds lead
 * to one style, such as `string`, `regex` and `inserted` to `text`. The keys matter as much as the
 * classes, because `splitCode` takes a class name for a kind just when it is a key here. A new
 * entry therefore changes how code is split, too.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Type } = designTokens;

const comment = style({ color: Color['Text Subtle'], fontStyle: 'italic' });
const quiet = style({ color: Color['Text Subtle'] });
const keyword = style({ color: Color['Accent Purple'] });
const text = style({ color: Color['Accent Green'] });
const value = style({ color: Color['Accent Orange'] });
const name = style({ color: Color['Accent Blue'] });
const removed = style({ color: Color['Accent Red'] });
/**
 * Shares its red with `removed`; the heavier weight tells the two apart.
 */
const important = style({
  color: Color['Accent Red'],
  fontWeight: Type.Weight['Monospace Strong'],
});

/** Kind of a piece of code, as highlighters name it, to its class. */
export const codeColors: Readonly<Record<string, string>> = {
  atrule: keyword,
  attr: name,
  'attr-name': name,
  'attr-value': text,
  boolean: value,
  builtin: name,
  cdata: comment,
  char: text,
  class: name,
  'class-name': name,
  comment,
  constant: value,
  deleted: removed,
  doctype: comment,
  entity: value,
  function: name,
  important,
  inserted: text,
  keyword,
  namespace: quiet,
  number: value,
  operator: quiet,
  prolog: comment,
  property: name,
  punctuation: quiet,
  regex: text,
  selector: text,
  string: text,
  symbol: value,
  tag: keyword,
  url: text,
  variable: value,
};
