/*
 * Renders one text that never grows beside one that does, and checks what reaches a polite live
 * region.
 */
import { useRef } from 'react';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useSpokenWhenWhole } from './use-spoken-when-whole.ts';

function Growing({ text, isGrowing }: { text: string; isGrowing: boolean }) {
  const textRef = useRef<HTMLParagraphElement>(null);
  useSpokenWhenWhole(textRef, isGrowing);
  return <p ref={textRef}>{text}</p>;
}

it('says a text that has grown once, and an old one never', async () => {
  // The paragraphs themselves match too, but stand in no such region, so only announcements are
  // left.
  const said = () =>
    page
      .getByText(/tide/)
      .elements()
      .filter((element) => element.closest('[aria-live="polite"]'))
      .map(({ textContent }) => textContent);
  const { rerender } = await renderInTheme(
    <>
      <Growing text="Old tide" isGrowing={false} />
      <Growing text="The tide" isGrowing />
    </>,
  );
  // The text is announced at the change from true to false; the second false changes no dependency
  // of the effect, so nothing is said again.
  for (const isGrowing of [true, false, false]) {
    await rerender(
      <>
        <Growing text="Old tide" isGrowing={false} />
        <Growing text="The tide is out" isGrowing={isGrowing} />
      </>,
    );
  }
  await expect.poll(said).toEqual(['The tide is out']);
});
