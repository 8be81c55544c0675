import { expect, it } from 'vitest';
import { findTone, rewriteInTone } from './rewrite-in-tone.ts';

it('leaves addresses and price lists as they are, whatever tones follow each other', () => {
  const prices = '- **€1,200** per buoy\n- **€80** per cable';
  const terms = '[our terms](https://brightwater.example/terms-2026)';
  const prose = `We have 3 months. See ${terms}. Call us any day.`;
  const write = (draft: string, voiceId: string) => {
    const tone = findTone({ text: '', voiceId });
    if (!tone) throw new Error('No such tone');
    return rewriteInTone(draft, tone);
  };
  const analytical = write(`${prose}\n\n${prices}`, 'preset_analytical');
  expect(analytical).toContain(`- We have **3 months**.\n- See ${terms}.`);
  expect(write(analytical, 'preset_neutral')).toBe(`${prose}\n\n${prices}`);
});
