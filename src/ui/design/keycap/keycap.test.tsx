/*
 * Checks what a key shows against what it says, for a single cap and for a group. A key with a
 * spoken label has a hidden description and no presentation role; a key without a label, or one
 * marked as presentation, has the role and no description.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Keycap, type KeycapProps } from './keycap.tsx';

// Two rows guard the lookup of signs: "Command" differs from the listed name by its capital, and
// "toString" is inherited by plain objects, so a bare index would find a function.
it.each<[KeycapProps, { seen: string; heard: string | null }]>([
  [{ symbol: 'command' }, { seen: '⌘', heard: null }],
  [{ symbol: 'Command' }, { seen: 'Command', heard: null }],
  [{ symbol: 'toString' }, { seen: 'toString', heard: null }],
  [
    { symbol: 'return', withAccessibleLabel: 'Return' },
    { seen: '⏎', heard: 'Return' },
  ],
  [
    { symbol: 'return', withAccessibleLabel: 'Return', role: 'presentation' },
    { seen: '⏎', heard: null },
  ],
])('with %j shows and says %j', async (props, { seen, heard }) => {
  await renderInTheme(<Keycap {...props} />);
  const described = page.getByTestId('tvmDisplayAndDescribeDescribe').query();
  expect(described?.textContent ?? null).toBe(heard);
  const face = page.getByTestId('tvmKeycapFace').element();
  // The face holds the sign and the description one after the other, so a labelled return key
  // reads "⏎Return" here.
  expect(face.textContent).toBe(seen + (heard ?? ''));
  expect(face.closest('kbd')?.getAttribute('role')).toBe(heard ? null : 'presentation');
});

it('joins keys by a text for the ear, or is silent altogether', async () => {
  const group = (role?: 'presentation') => (
    <Keycap.Group
      role={role}
      withAccessibleAdjacentLabel=" and "
      keycaps={['A', 'B', 'C'].map((key) => ({ symbol: key, withAccessibleLabel: key }))}
    />
  );
  const { container, rerender } = await renderInTheme(group());
  // Counts only the caps inside the group; the outer element can have the same role and must not
  // add to the number.
  const silentKeys = () => container.querySelectorAll('kbd kbd[role="presentation"]').length;
  expect(page.getByTestId('tvmKeycapGroupAccessibleLabel').elements()).toHaveLength(2);
  expect(silentKeys()).toBe(0);
  await rerender(group('presentation'));
  // The role of the group silences its keys even though each has a label.
  expect(silentKeys()).toBe(3);
});
