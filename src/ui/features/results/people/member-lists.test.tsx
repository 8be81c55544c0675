/*
 * Checks that the row of faces and the list of guests both account for people they don't show one
 * by one. Generated people have predictable names and addresses, so expected values can be written
 * out or built again with `people`.
 */
import { useRef } from 'react';
import { expect, it, vi } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { ShownPerson } from '../shown-result.ts';
import { GuestFacepileOverlay } from './guest-facepile-overlay.tsx';
import { MemberFacepile } from './member-facepile.tsx';

const people = (count: number): ShownPerson[] =>
  Array.from({ length: count }, (_, index) => ({
    displayName: `Guest ${index}`,
    email: `${index}@example.com`,
  }));

it.each([
  [3, ['Guest 0', 'Guest 1', 'Guest 2']],
  [8, ['Guest 0', 'Guest 1', 'Guest 2', '5 others']],
  [250, ['Guest 0', 'Guest 1', 'Guest 2', '247 others']],
])('of %i people three faces show, and how many there are beside them', async (count, names) => {
  const onAvatarClick = vi.fn();
  const screen = await renderInTheme(
    <MemberFacepile members={people(count)} onAvatarClick={onAvatarClick} />,
  );
  const faces = screen.getByRole('button');
  // Accessible labels, not the visible text: beyond three people the last button speaks for the
  // rest.
  expect(faces.elements().map((face) => face.getAttribute('aria-label'))).toEqual(names);
  await faces.last().click();
  // With 3 people the last button is a face and passes its person; otherwise it stands for the
  // rest and passes no argument at all.
  expect(onAvatarClick).toHaveBeenCalledWith(...(count === 3 ? [people(3)[2]] : []));
  const number = faces.last().element().querySelector('[data-initials]');
  // 250 less 3 faces leaves 247, over the limit of 99, so the face is shortened while its label
  // keeps the exact number.
  if (count === 250) expect(number?.getAttribute('data-initials')).toBe('99+');
});

function Guests({ onLeave }: { onLeave: () => void }) {
  const ref = useRef<HTMLDivElement>(null);
  return (
    <>
      <div ref={ref}>Review</div>
      <GuestFacepileOverlay
        show
        avatarCount={12}
        avatars={people(10)}
        triggerRef={ref}
        onPointerLeave={onLeave}
      />
    </>
  );
}

it('the list of guests counts those that it has no names for', async () => {
  const onLeave = vi.fn();
  const screen = await renderInTheme(<Guests onLeave={onLeave} />);
  await expect.element(screen.getByText('12 guests')).toBeVisible();
  const rows = screen.getByRole('listitem').elements();
  // Ten known guests and one row for the rest make 11. That row's text is "+2" directly followed
  // by "2 others".
  expect([rows.length, rows.at(-1)?.textContent]).toEqual([11, '+22 others']);
  await screen.getByText('Review').click();
  // Leaving with the pointer and clicking outside share one handler, so the exact number of calls
  // isn't fixed.
  await expect.poll(() => onLeave.mock.calls.length).toBeGreaterThan(0);
});
