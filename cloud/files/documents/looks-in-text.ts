/* What a text means by its looks, for who gets the text alone. */

/** Lies over the letter before it. */
const stroke = '\u0336';

/** Words that don't count any more must not look like all others. */
export const strike = (text: string) => text.replace(/\S/gu, `$&${stroke}`);

export const withoutStruck = (text: string) => text.replaceAll(/\S\u0336/gu, '');

const raised = toMap('0123456789+-−=()n', '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁻⁼⁽⁾ⁿ');
const lowered = toMap('0123456789+-−=()', '₀₁₂₃₄₅₆₇₈₉₊₋₋₌₍₎');

function toMap(signs: string, others: string): ReadonlyMap<string, string> {
  const found = Array.from(others);
  return new Map(Array.from(signs, (sign, place) => [sign, found[place] ?? sign]));
}

/** "10" and a raised "6" are no 106. Words, such as the "th" of a day, stay as they are. */
export function moveSigns(text: string, to: 'sup' | 'sub'): string {
  const signs = to === 'sup' ? raised : lowered;
  const moved = Array.from(text, (sign) => signs.get(sign));
  return moved.includes(undefined) ? text : moved.join('');
}
