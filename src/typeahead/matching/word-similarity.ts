/**
 * How alike two words are, from 0 to 1. Words that begin alike count for more, since typing errors
 * rarely come at once. Letter case makes no difference.
 */
export function jaroWinkler(a: string, b: string): number {
  if (a === b) return 1;
  const first = a.toLowerCase();
  const second = b.toLowerCase();
  const similarity = jaro(first, second);
  let prefix = 0;
  while (prefix < 4 && prefix < first.length && first[prefix] === second[prefix]) prefix++;
  return similarity + prefix * 0.1 * (1 - similarity);
}

/** The share of letters that both words have at about the same place, less what changed places. */
function jaro(a: string, b: string): number {
  if (!a || !b) return 0;
  const reach = Math.floor(Math.max(a.length, b.length) / 2) - 1;
  const takenFromB = new Uint8Array(b.length);
  const matchedInA: number[] = [];
  for (let i = 0; i < a.length; i++) {
    const end = Math.min(i + reach + 1, b.length);
    for (let j = Math.max(0, i - reach); j < end; j++) {
      if (takenFromB[j] || a.charCodeAt(i) !== b.charCodeAt(j)) continue;
      takenFromB[j] = 1;
      matchedInA.push(a.charCodeAt(i));
      break;
    }
  }
  const matches = matchedInA.length;
  if (matches === 0) return 0;
  let outOfOrder = 0;
  let next = 0;
  for (let j = 0; j < b.length; j++) {
    if (takenFromB[j] && matchedInA[next++] !== b.charCodeAt(j)) outOfOrder++;
  }
  return (matches / a.length + matches / b.length + (matches - outOfOrder / 2) / matches) / 3;
}
