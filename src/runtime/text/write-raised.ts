/** What stands above or below the line, for texts without formats: 10³ would become 103. */
export function writeRaised(text: string, isRaised: boolean): string {
  const signs = [...'0123456789+-=()'];
  const raised = [...(isRaised ? '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁼⁽⁾' : '₀₁₂₃₄₅₆₇₈₉₊₋₌₍₎')];
  const written = [...text.replaceAll('−', '-')].map((sign) => raised[signs.indexOf(sign)]);
  if (written.every((sign) => sign !== undefined)) return written.join('');
  if (!isRaised) return text;
  // "x^n+1" would be one more than the power.
  return /[^\p{L}\p{N}]/u.test(text) ? `^(${text})` : `^${text}`;
}
