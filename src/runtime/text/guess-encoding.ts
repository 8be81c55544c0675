import chardet from 'chardet';

/** How a text is written that isn't in UTF-8 and doesn't say it: as programs of many countries once did. */
export function guessEncoding(bytes: Uint8Array): string {
  const first = bytes.findIndex((byte) => byte >= 0x80 || byte === 0);
  // From an even place, as letters may take two bytes.
  const start = Math.max(0, first - (first % 2) - guessedBytes / 2);
  const sample = bytes.subarray(start, start + guessedBytes);
  const western = new TextDecoder('windows-1252').decode(sample);
  const best = hasOnlySigns(western) ? 'windows-1252' : findLikeliest(sample);
  if (!/^(?:windows-1252|ISO-8859-1)$/.test(best)) return best;
  // Icelandic has "þ" and "ð" where Turkish has "ş" and "ğ", but never without these.
  if (/[þð]/i.test(western) && !/[áéíóúæ]/i.test(western)) return 'windows-1254';
  // Of western texts only those from before the euro have this sign, and nobody used it.
  const isLatin9 = western.includes('¤') && !sample.some((byte) => byte >= 0x80 && byte < 0xa0);
  return isLatin9 ? 'iso-8859-15' : best;
}

/** Those around the first letter that isn't an English one tell enough. */
const guessedBytes = 2 ** 16;

/** Measures and prices, "3 × 4 m" and "5 m²", are in no language. Letters that aren't English ones mostly meet others. */
const hasOnlySigns = (text: string) =>
  !text.includes('\0') && !/[^\p{ASCII}]{2}|(?![µØªº])[^\P{L}\p{ASCII}]/u.test(text);

/**
 * Percent, for what the library doesn't name at all. It gives 10 to each encoding of the far east for any few letters.
 */
const leastLikely: ReadonlyMap<string, number> = new Map([
  ['windows-1252', 12],
  ['windows-1250', 9],
  ['windows-1251', 9],
]);

/**
 * The library counts how often letters of each language meet, which short texts such as tables don't tell: "Spó³ka" is
 * Swedish to it. Nobody writes so, which tells more.
 */
function findLikeliest(sample: Uint8Array): string {
  const likely = new Map(leastLikely);
  for (const { name, confidence } of chardet.analyse(sample)) {
    if (confidence >= 10) likely.set(name, Math.max(confidence, likely.get(name) ?? 0));
  }
  let best = { name: 'windows-1252', likelihood: Number.NEGATIVE_INFINITY };
  for (const [name, percent] of likely) {
    const likelihood = percent - oddityIn(sample, name);
    if (likelihood > best.likelihood) best = { name, likelihood };
  }
  return best.name === 'ISO-8859-2' && isFromWindows(sample) ? 'windows-1250' : best.name;
}

/**
 * Both encodings of the east of Europe have most letters in the same places, but one has "ą" where the other has "š",
 * which meets other letters.
 */
const isFromWindows = (sample: Uint8Array) =>
  !/[čěřů]/i.test(new TextDecoder('windows-1250').decode(sample)) &&
  oddityIn(sample, 'windows-1250') <= oddityIn(sample, 'ISO-8859-2');

/** What is never written so, and how much it tells. */
const oddities: readonly (readonly [RegExp, number])[] = [
  // No characters at all.
  [/[\ufffd\u0080-\u009f\ue000-\uf8ff]/g, 5],
  // Signs before and within words.
  [/[¹²³¼½¾¤¥¦¨¬¯±´¶†‡ˆ‰˜£§ƒ\u00ad](?=\p{L})/gu, 2],
  [/(?<=\p{L})[•„“‹›¿¡—©®«»×÷](?=\p{L})/gu, 2],
  // Accents without letters: the west has "½" and "²" there.
  [/[˝˛˘˙ˇ¸]/g, 2],
  // And "±5", "£5", "Ø 5" and "µm" here.
  [/(?<!\p{L})(?:[ąŁŘ](?=\s?\d)|ľm(?!\p{L}))/gu, 4],
  // Words in two scripts, or with capital letters within.
  [
    /\p{Script=Latin}(?=(?!\p{Script=Latin})\p{L})|(?!\p{Script=Latin})\p{L}(?=\p{Script=Latin})/gu,
    2,
  ],
  [/\p{Ll}(?=(?![A-Z])\p{Lu})|(?![a-z])\p{Ll}(?=\p{Lu})/gu, 2],
  // Half as wide as others, from the time of typewriters.
  [/[\uff61-\uff9f]/g, 1],
];

/** Percent of the letters that aren't English ones. */
function oddityIn(sample: Uint8Array, encoding: string): number {
  try {
    const text = new TextDecoder(encoding).decode(sample);
    const letters = text.match(/[^\p{ASCII}]/gu)?.length ?? 1;
    const count = oddities.reduce(
      (sum, [pattern, weight]) => sum + weight * (text.match(pattern)?.length ?? 0),
      0,
    );
    return (100 * count) / letters;
  } catch {
    // The library knows more of them than this system.
    return Number.POSITIVE_INFINITY;
  }
}
