/*
 * Checks which values fillPlaces writes into the places of a short letter, taken from the user's
 * words or from papers, and which places it must leave open rather than fill wrongly.
 */
import { expect, it } from 'vitest';
import { fillPlaces, tellOpenPlaces } from './fill-places.ts';

/**
 * EUR stands before its place already, so "300 euros" may only give 300.
 */
const letter = 'Dear [Client], EUR [Fee] by [Date].';

it('takes any sign in the name of a place, and no half of a value', () => {
  const draft = '[E-mail (work) / #1]';
  expect(fillPlaces(draft, 'E-mail (work) / #1: a@b.example')).toBe('a@b.example');
  // The value has 680 characters. It is too long to take, and must not be cut short.
  expect(fillPlaces('[Will]', '', [`Will: ${'All goes to her. '.repeat(40)}`])).toBe('[Will]');
});

// Questions, unknown values and "the number of the client" fill nothing, nor does "Brightwater
// analytics" give half a name.
it.each([
  [
    'Write to her, date 5 May 2027, the fee is EUR 480.50, thanks',
    /, EUR 480\.50 by 5 May 2027\.$/,
  ],
  [
    'The client is Ingrid von der Heide and the fee is 300 euros',
    /^Dear Ingrid von der Heide, EUR 300 /,
  ],
  ['Client: Dr. Anna Meyer, fee: 1,250.00. Be kind.', /^Dear Dr\. Anna Meyer, EUR 1,250\.00 by /],
  [
    'What is the fee? The date is not known. The number of the client is 12.',
    /^Dear \[Client\], EUR \[Fee\] by \[/,
  ],
  ['Écris à Anna, date 5 mai 2027, fee : 300', /, EUR 300 by 5 mai 2027\.$/],
  ['date 2027年5月5日', /by \[Date\]\.$/],
  ['The client is Brightwater analytics', /^Dear \[Client\]/],
])('writes what the user says into its places: %s', (said, expected) => {
  expect(fillPlaces(letter, said)).toMatch(expected);
});

it('takes facts from the papers of one case, and none where they belong to two', () => {
  const [one, other] = ['**Client:** Bo Berg\nFee: 300', 'Client: Al Dahl\nDate: 5 May'];
  const filled = fillPlaces(letter, '', [one]);
  expect(filled).toBe('Dear Bo Berg, EUR 300 by [Date].');
  expect(tellOpenPlaces(filled)).toContain(': Date.');
  // The user names another client than the first paper does, so its fee isn't used, whether it
  // comes alone or with the other.
  for (const papers of [[one, other], [one]]) {
    expect(fillPlaces(letter, 'The client is Al Dahl', papers)).toBe(
      'Dear Al Dahl, EUR [Fee] by [Date].',
    );
  }
});
