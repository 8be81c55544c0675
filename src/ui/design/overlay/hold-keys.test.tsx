/*
 * Presses keys while an opener still has the focus, then lets something else take it, and checks
 * that the keys act there and not on the opener.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { holdKeys } from './hold-keys.ts';

// A link follows Enter but not the space, so "{Enter} " clicks it once; a button would count two.
it.each([
  { keys: 'Ab c', to: 'textbox', text: 'Ab c', clicks: 0 },
  { keys: '{Enter}', to: 'button', text: '', clicks: 1 },
  { keys: ' ', to: 'button', text: '', clicks: 1 },
  { keys: '{Enter} ', to: 'link', text: '', clicks: 1 },
])('gives "$keys" to the $to that gets the focus later', async ({ keys, to, text, clicks }) => {
  // Preventing the default keeps the link from changing the address of the test page.
  const onClick = vi.fn((event: { preventDefault: () => void }) => event.preventDefault());
  const onOpenerClick = vi.fn();
  await renderInTheme(
    <>
      <button type="button" onClick={onOpenerClick}>
        Opener
      </button>
      <input />
      <button type="button" onClick={onClick}>
        Send
      </button>
      {/* biome-ignore lint/a11y/useValidAnchor: only whether it is followed counts */}
      <a href="#sent" onClick={onClick}>
        Sent
      </a>
    </>,
  );
  // The last button is "Send"; the first is the opener.
  const find = (role: string) => page.getByRole(role).last().element() as HTMLElement;
  page.getByRole('button', { name: 'Opener' }).element().focus();
  const arrival = Promise.withResolvers<void>();
  // Listening starts before the call returns, so the first key is already held.
  const given = holdKeys(arrival.promise);
  await userEvent.keyboard(keys);
  arrival.resolve();
  find(to).focus();
  await given;
  expect(find('textbox')).toHaveValue(text);
  expect(onClick).toHaveBeenCalledTimes(clicks);
  expect(onOpenerClick).not.toHaveBeenCalled();
});
