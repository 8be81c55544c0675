import { expect, it } from 'vitest';
import { decodeText } from './decode-text.ts';

// Tables have few words, and programs of each country wrote them in their own way.
it.each([
  ['Poland', 'Data;Opis\n31.01.2026;¯ó³æ i ³¹ka\n', 'Data;Opis\n31.01.2026;Żółć i łąka\n'],
  ['Japan', '\x93ú\x95t,\x8bà\x8az\n2026/04/01,"1,234"\n', '日付,金額\n2026/04/01,"1,234"\n'],
  ['Spain', 'Año;Tamaño\n2026;±5 µm ½\n', 'Año;Tamaño\n2026;±5 µm ½\n'],
  ['Turkey', 'Þiþli þubesi;ödeme\n'.repeat(9), 'Şişli şubesi;ödeme\n'.repeat(9)],
  ['France, before Windows', 'Prix: 12,50 ¤, payé', 'Prix: 12,50 €, payé'],
])('reads short tables from %s', (_, bytes, text) => {
  expect(decodeText(Buffer.from(bytes, 'latin1'))).toBe(text);
});
