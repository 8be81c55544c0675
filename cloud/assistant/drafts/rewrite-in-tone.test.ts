/*
 * Sends drafts through several tones in a row and checks that each takes back what the one before
 * has made of the prose, while links, prices and numbered terms stay.
 */
import { expect, it } from 'vitest';
import { findTone, rewriteInTone } from './rewrite-in-tone.ts';

function write(draft: string, voiceId: string): string {
  // With no text, only the id decides.
  const tone = findTone({ text: '', voiceId });
  if (!tone) throw new Error('No such tone');
  return rewriteInTone(draft, tone);
}

it('leaves addresses and price lists as they are, whatever tones follow each other', () => {
  const prices = '- **€1,200** per buoy\n- **€80** per cable';
  const terms = '[our terms](https://brightwater.example/terms-2026)';
  // Three sentences, as shorter paragraphs aren't made into lists.
  const prose = `We have 3 months. See ${terms}. Call us any day.`;
  const analytical = write(`${prose}\n\n${prices}`, 'preset_analytical');
  expect(analytical).toContain(`- We have **3 months**.\n- See ${terms}.`);
  // The prices keep their bold figures: two lines without full stops don't count as an analytical
  // list.
  expect(write(analytical, 'preset_neutral')).toBe(`${prose}\n\n${prices}`);
});

it('keeps numbered terms through all tones, and asks for news as people do', () => {
  const terms = '1. Prices are net.\n2. Pay within 14 days, or 7.\n3. Valid for 30 days.';
  const prose = 'We offer 12 pumps. They last for 9. Let us know.';
  const all = ['informal', 'instructional', 'analytical', 'narrative', 'neutral'];
  // Each tone gets the draft of the one before; drafts[0] is the original and drafts[1] the
  // informal one.
  const drafts = all.reduce<string[]>(
    (earlier, name) => [...earlier, write(earlier.at(-1) ?? '', `preset_${name}`)],
    [`${prose}\n\n${terms}`],
  );
  for (const draft of drafts) expect(draft).toContain(terms);
  expect(drafts[1]).toContain('Let us know.');
  expect(drafts.at(-1)).toBe(drafts[0]);
});
