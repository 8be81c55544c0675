/** Without accents, wide signs and the stop at its end. */
export function plainText(text: string): string {
  const whole = text
    .trim()
    .normalize('NFKC')
    .replaceAll('’', "'")
    .replace(/[\s.!。]+$/, '');
  // Japanese has marks that make another sign: "が" is no "か".
  return /[\u3040-\u30ff\u4e00-\u9fff]/.test(whole)
    ? whole
    : whole.normalize('NFD').replace(/\p{M}/gu, '');
}
