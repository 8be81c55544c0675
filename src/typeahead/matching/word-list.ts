import { isMistypedWord, isOfWordlessScript } from './fuzzy-words.ts';

/** The words of a list of texts, in alphabetical order, each with the places where it stands. */
export class WordList {
  readonly #words: readonly string[];
  readonly #places: readonly (readonly number[])[];

  constructor(placesByWord: ReadonlyMap<string, readonly number[]>) {
    this.#words = [...placesByWord.keys()].sort();
    this.#places = this.#words.map((word) => placesByWord.get(word) ?? []);
  }

  /**
   * Calls back with the places of each word that begins with or nearly is the typed one, or has it in it where
   * a language puts no blanks between words.
   */
  find(typed: string, callback: (places: readonly number[]) => void): void {
    if (isOfWordlessScript(typed)) {
      this.#words.forEach((word, index) => {
        if (word.includes(typed) || isMistypedWord(typed, word))
          callback(this.#places[index] ?? []);
      });
      return;
    }
    const [firstLetter = ''] = typed;
    for (let index = this.#firstFrom(firstLetter); index < this.#words.length; index++) {
      const word = this.#words[index] ?? '';
      if (!word.startsWith(firstLetter)) return;
      if (word.startsWith(typed) || isMistypedWord(typed, word))
        callback(this.#places[index] ?? []);
    }
  }

  /** Where the first word stands that doesn't come before the given text. */
  #firstFrom(text: string): number {
    let low = 0;
    let high = this.#words.length;
    while (low < high) {
      const middle = (low + high) >> 1;
      if ((this.#words[middle] ?? '') < text) low = middle + 1;
      else high = middle;
    }
    return low;
  }
}
