import { foldText } from './folded-text.ts';
import { searchableWords, tokenizeForMatch, withoutStopWords } from './fuzzy-words.ts';
import type { MatchCandidate, MatchOptions } from './two-stage-match.ts';
import { WordList } from './word-list.ts';

/** Stands between texts, so that no match reaches from one into the next. Nobody types it. */
const separator = '\u0000';

/**
 * A list that is searched with every key. It finds what `twoStageMatch` finds, but looks through one
 * long text instead of many short ones, and compares each word once however often it occurs.
 */
export class MatchIndex<Item> {
  readonly #items: readonly Item[];
  /** All texts without capitals and accents, each with a separator before it. */
  readonly #text: string;
  /** Where in that text the item's own begin. */
  readonly #starts: Uint32Array;
  /** Places of the items that match every query. */
  readonly #alwaysFound: readonly number[];
  #words: WordList | undefined;

  constructor(candidates: readonly MatchCandidate<Item>[]) {
    const parts: string[] = [];
    const alwaysFound: number[] = [];
    const starts = new Uint32Array(candidates.length);
    let length = 0;
    candidates.forEach(({ searchableStrings, shouldBypassTwoStageSearch }, place) => {
      starts[place] = length;
      for (const text of searchableStrings) {
        if (!text) continue;
        const part = separator + foldText(text);
        parts.push(part);
        length += part.length;
      }
      if (shouldBypassTwoStageSearch) alwaysFound.push(place);
    });
    this.#items = candidates.map(({ originalResult }) => originalResult);
    this.#text = parts.join('');
    this.#starts = starts;
    this.#alwaysFound = alwaysFound;
  }

  /** Like `twoStageMatch`. */
  match(query: string, options: MatchOptions = {}): Item[] {
    const { limit = Number.POSITIVE_INFINITY, isRecents, isPeopleSearch } = options;
    const typed = foldText(query);
    const found = new Set<number>();
    const isAtStart = isRecents || isPeopleSearch;
    const places = isAtStart
      ? this.#placesOf(separator + typed, Boolean(isRecents && typed))
      : this.#placesOf(typed || separator, false);
    addInOrder(found, places, this.#alwaysFound, limit);
    if (!isAtStart && found.size < limit) {
      for (const place of this.#placesOfWords(typed)) {
        found.add(place);
        if (found.size >= limit) break;
      }
    }
    return Array.from(found, (place) => this.#items[place] as Item);
  }

  /** Reads the words now, which takes a moment, so that no key has to wait for it. */
  prepare(): WordList {
    this.#words ??= this.#readWords();
    return this.#words;
  }

  /** The items whose text has the given one, each once. */
  *#placesOf(text: string, isPartOnly: boolean): Generator<number> {
    let position = this.#text.indexOf(text);
    for (let place = 0; position >= 0; ) {
      place = this.#placeAt(position, place);
      const end = position + text.length;
      const isWhole = end === this.#text.length || this.#text.startsWith(separator, end);
      if (isPartOnly && isWhole) {
        position = this.#text.indexOf(text, end);
        continue;
      }
      yield place;
      place++;
      position = place < this.#starts.length ? this.#text.indexOf(text, this.#starts[place]) : -1;
    }
  }

  /** Whose text stands at a position, looking from a place that isn't behind it. */
  #placeAt(position: number, from: number): number {
    let place = from;
    while ((this.#starts[place + 1] ?? Number.POSITIVE_INFINITY) <= position) place++;
    return place;
  }

  *#placesOfWords(query: string): Generator<number> {
    const typedWords = searchableWords(tokenizeForMatch(query));
    if (typedWords.length === 0) return;
    const isFound = new Uint8Array(this.#items.length);
    for (const typed of typedWords) {
      this.prepare().find(typed, (places) => {
        for (const place of places) isFound[place] = 1;
      });
    }
    for (let place = isFound.indexOf(1); place >= 0; place = isFound.indexOf(1, place + 1)) {
      yield place;
    }
  }

  #readWords(): WordList {
    const placesByWord = new Map<string, number[]>();
    this.#items.forEach((_, place) => {
      const text = this.#text.slice(this.#starts[place], this.#starts[place + 1]);
      for (const word of withoutStopWords(tokenizeForMatch(text))) {
        const places = placesByWord.get(word);
        if (!places) placesByWord.set(word, [place]);
        else if (places.at(-1) !== place) places.push(place);
      }
    });
    return new WordList(placesByWord);
  }
}

/** Adds what both lists have, in the order of both, until there are enough. */
function addInOrder(
  found: Set<number>,
  places: Iterable<number>,
  others: readonly number[],
  limit: number,
): void {
  let next = 0;
  for (const place of places) {
    while (next < others.length && (others[next] ?? 0) <= place) {
      if (found.size >= limit) return;
      found.add(others[next++] ?? 0);
    }
    if (found.size >= limit) return;
    found.add(place);
  }
  for (const other of others.slice(next)) {
    if (found.size >= limit) return;
    found.add(other);
  }
}
