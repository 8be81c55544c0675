/** Words of questions that say nothing about their subject. */
const fillers = new Set(
  (
    'a about actually after all also am an and any anybody anyone anything are as ask asked at be ' +
    'because been before being but by can catch could did do does doing done ever everybody ' +
    'everything far find for from get give given go going had happen happened happening has have he ' +
    'hello help her here hey hi him his how i if in information into is it its just know last ' +
    'latest let like long look made make many may me mean mention mentioned might more most much ' +
    'must my need new next not now of on once one only or our out over past please post posted read ' +
    'recent recently said say saying says search send sent shall share shared she should show so some ' +
    'somebody someone something still talk tell than thank thanks that the their them then there ' +
    'these they thing things think this those thought to told too until up us very want wants was ' +
    'we were what when where which who whom whose why will with work worked working works would ' +
    'write writes written wrote yet you your'
  ).split(' '),
);

/** Other words for what people ask for, as documents put it. All are stems. */
const meanings = new Map(
  Object.entries({
    risk: ['concern', 'danger', 'problem', 'worri', 'worry', 'wrong'],
    lead: ['boss', 'charg', 'manag', 'own', 'owner', 'responsibl'],
    decid: ['decision'],
    sign: ['approv', 'signatur'],
    spend: ['cost', 'spent'],
    pric: ['cheap', 'expensiv'],
    budget: ['fund', 'money'],
  }).flatMap(([meaning, words]) => words.map((word) => [word, meaning])),
);

/**
 * What a text is about: its words without fillers, each as its stem, so that "prices" is the same as
 * "pricing".
 */
export function wordsOf(text: string): Set<string> {
  return new Set(tellingWords(text).map(stemOf));
}

/** The words without fillers, in small letters and without accents. */
export function tellingWords(text: string): string[] {
  const words = text
    .normalize('NFD')
    .replace(/\p{M}|[’']s\b/gu, '')
    .toLowerCase()
    // "A page of its own" belongs to nobody in charge.
    .replace(/\b(?:its|their|our|my|your|his|her) own\b/g, '')
    // "How many vacation days" is about the vacation, not about whatever takes some days.
    .replace(/\b(how many (?:[a-z]+ )?)(?:days|weeks|months|years|hours|minutes)\b/g, '$1')
    // "Days of leave" have nothing to do with what leaves.
    .replace(/\b(annual|of|on|paid|parental|sick) leave\b/g, '$1 vacation')
    // "A14" is the name of something, and has nothing to do with fourteen.
    .match(/\p{L}{1,3}\d+|\p{L}{3,}|\d+/gu);
  return (words ?? []).filter((word) => !fillers.has(word));
}

export function stemOf(word: string): string {
  const stem = withoutEnding(word);
  return meanings.get(stem) ?? stem;
}

function withoutEnding(word: string): string {
  if (word.length < 4) return word;
  const endings = word.length < 6 ? /(?:es|s|e)$/ : /(?:ings?|ies|ed|es|s|e|y)$/;
  const stem = word.replace(endings, '');
  // "planning" is about a plan.
  return /ings?$|ed$/.test(word) ? stem.replace(/([^aeious\d])\1$/, '$1') : stem;
}

/** Whether a text with these words speaks of the stem: "audit" is near enough to "auditors". */
export function speaksOf(words: ReadonlySet<string>, stem: string): boolean {
  if (words.has(stem)) return true;
  // Numbers are near to no other.
  if (/\d/.test(stem)) return false;
  return [...words].some((word) => {
    const [short, long] = word.length < stem.length ? [word, stem] : [stem, word];
    // What rises is no risk.
    return short.length > 3 && long.length - short.length < short.length && long.startsWith(short);
  });
}

/** Rows of tables and headlines have no end of their own, and would run into what follows. */
export function endSentence(text: string): string {
  return /[.!?…”]$/.test(text) ? text : `${text}.`;
}
