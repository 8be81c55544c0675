import type { Element, ElementContent, Root, Text } from 'hast';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { betweenSentences } from './between-sentences.ts';
import type { CitationKeys } from './citation-keys.ts';

/** What a mark in the text stands for, as attributes of the `cite` element that takes its place. */
export interface CitationMark {
  /** Places in the list of cited documents. */
  places: readonly number[];
  /** The keys that the text had, which tell the cited passage. */
  keys: readonly string[];
  /** The last word before the mark, which stays on one line with it. */
  wordBefore: string;
  /** The words of the link that stood there, for copies without the mark. */
  linkWords?: string;
  /** The sentence before the mark, as far as it stands in the same element. */
  claim?: string;
}

/** Letters. */
const longestClaim = 400;

export interface CitationOptions {
  cited: readonly SourceDocument[];
  keys: CitationKeys;
}

/**
 * For the parsed answer: "[x]" becomes a `cite` element where x names a cited document, and so does a
 * link to one. Marks that stand together become one. Code stays as it is.
 */
export function markCitations({ cited, keys }: CitationOptions) {
  const placeOfUrl = new Map(cited.flatMap(({ url }, place) => (url ? [[url, place]] : [])));
  return (root: Root) => {
    if (cited.length > 0) markWithin(root);
  };

  function markWithin(parent: Root | Element): void {
    const children: ElementContent[] = [];
    for (const child of parent.children) {
      if (child.type === 'text') children.push(...splitText(child));
      else if (child.type === 'element') children.push(markElement(child));
      // What looks like HTML, such as a type in angle brackets, is drawn as it is written.
      else if (child.type !== 'doctype') children.push(child);
    }
    parent.children = joinMarks(children);
  }

  function markElement(element: Element): Element {
    if (element.tagName === 'code' || element.tagName === 'pre') return element;
    const place =
      element.tagName === 'a' ? placeOfUrl.get(String(element.properties.href)) : undefined;
    if (place !== undefined) {
      return toMark({ places: [place], keys: [], wordBefore: '', linkWords: wordsOf(element) });
    }
    if (element.tagName !== 'a') markWithin(element);
    return element;
  }

  function splitText({ value }: Text): ElementContent[] {
    const pieces: ElementContent[] = [];
    let end = 0;
    for (const { 0: bracket, 1: key = '', index } of value.matchAll(/\[([^[\]\s]{1,64})\]/g)) {
      const place = keys.get(key);
      if (place === undefined) continue;
      const before = value.slice(end, index);
      // "[1], [2]" is one mark.
      const isSame = pieces.length > 0 && /^\s*[,;]\s*$/.test(before);
      if (!isSame) pieces.push({ type: 'text', value: before });
      pieces.push(toMark({ places: [place], keys: [key], wordBefore: '' }));
      end = index + bracket.length;
    }
    return [...pieces, { type: 'text', value: value.slice(end) }];
  }
}

/** Neighbours become one mark, behind the full stop and with the last word before it. */
function joinMarks(children: readonly ElementContent[]): ElementContent[] {
  const joined: ElementContent[] = [];
  for (const [index, child] of children.entries()) {
    if (child.type === 'text' && !child.value) continue;
    const mark = readMark(child);
    if (!mark) {
      joined.push(child);
      continue;
    }
    let last = joined.at(-1);
    const isSpace = last?.type === 'text' && !last.value.trim();
    const former = readMark(isSpace ? joined.at(-2) : last);
    if (former) {
      if (isSpace) joined.pop();
      const places = [...new Set([...former.places, ...mark.places])];
      joined[joined.length - 1] = toMark({
        ...former,
        places,
        keys: [...former.keys, ...mark.keys],
        linkWords: [former.linkWords, mark.linkWords].filter(Boolean).join(' '),
      });
      continue;
    }
    const next = children[index + 1];
    const stop =
      next?.type === 'text'
        ? (/^(?:[.,;:!?]+(?=\s|$)|[。、！？]+)/.exec(next.value)?.[0] ?? '')
        : '';
    if (stop && next?.type === 'text') next.value = next.value.slice(stop.length);
    let word = '';
    if (last?.type === 'text') {
      [word = ''] = /\S*\s*$/.exec(last.value) ?? [];
      last = { type: 'text', value: last.value.slice(0, last.value.length - word.length) };
      joined[joined.length - 1] = last;
    }
    const before = joined.map(wordsOf).join('') + word;
    const claim = before
      .trimEnd()
      .slice(-longestClaim)
      .split(betweenSentences)
      .filter(Boolean)
      .at(-1);
    joined.push(toMark({ ...mark, claim, wordBefore: word.trimEnd() + stop }));
  }
  return joined;
}

function wordsOf(node: ElementContent): string {
  if ('value' in node) return node.value;
  return node.children.map(wordsOf).join('');
}

function toMark({ places, keys, wordBefore, linkWords = '', claim = '' }: CitationMark): Element {
  const properties = {
    dataPlaces: places.join(' '),
    dataKeys: keys.join(' '),
    dataWord: wordBefore,
    dataLinkWords: linkWords,
    dataClaim: claim,
  };
  return { type: 'element', tagName: 'cite', properties, children: [] };
}

function readMark(node: ElementContent | undefined): CitationMark | undefined {
  if (node?.type !== 'element' || node.tagName !== 'cite') return undefined;
  return readCitationMark(node);
}

export function readCitationMark({ properties }: Pick<Element, 'properties'>): CitationMark {
  const listOf = (value: unknown) =>
    String(value ?? '')
      .split(' ')
      .filter(Boolean);
  return {
    places: listOf(properties.dataPlaces).map(Number),
    keys: listOf(properties.dataKeys),
    wordBefore: String(properties.dataWord ?? ''),
    linkWords: String(properties.dataLinkWords ?? ''),
    claim: String(properties.dataClaim ?? ''),
  };
}
