/*
 * Checks on one letter what findWritten keeps of a draft that came from a template, and whom
 * findAddressee finds in it.
 */
import { expect, it } from 'vitest';
import { findAddressee, findWritten } from './written-text.ts';

const template = `# Offer [Customer]

Dear [Name],

thank you for your interest.

## Terms

1. Pay within 30 days of delivery.

Kind regards,
Maya
Sales`;

it('finds what the user has written, in one piece and without what the template says in its own way', () => {
  const prices = '| Item | Price |\n| --- | --- |\n| Crane | €1,200 |';
  const own = `We met on Tuesday. You need 12 pumps:\n\n${prices}\n\n1. We start at 8:00.\n2. Bring a hat.`;
  const draft = template
    .replace('[Name]', 'Ms Brandt')
    .replace('thank you', `${own}\n\nthank you`)
    .replace('30 days', '14 days');
  expect(findWritten(draft, template, [])).toBe(own);
  // Blank lines now part the name from the closing, yet what follows is still short lines without
  // a full stop, so they count as the signature and are left out.
  const typed = draft.replace('regards,\nMaya\n', 'regards,\n\nOliver\n\n');
  expect(findWritten(typed, template, [])).toBe(own);
  expect(findAddressee(draft)).toBe('Ms Brandt');
  expect(findAddressee(template)).toBeUndefined();
  expect(
    findWritten(`# Trip\n\n## Plan\n\n- By train.\n\n## Cost\n\n${prices}`, template, [
      '- By train.',
    ]),
  ).toBe(`## Cost\n\n${prices}`);
});
