/*
 * Checks text areas and text inputs in a real browser, because line heights, undo, form data and
 * focus come from native layout and editing. Most cases render a small form whose text lives in
 * React state, so that a change by typing and a change by the owner can both be tried. Heights are
 * compared with a formula for whole lines.
 */
import { Suspense, use, useState } from 'react';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { TextArea, type TextAreaProps } from './text-area.tsx';
import { TextInput } from './text-input.tsx';
import type { TextInputHandle } from './text-input-element.tsx';

/**
 * A locator looks its element up at each use, so it can stand here before anything is rendered.
 * The measuring copy is hidden from the accessibility tree and does not match.
 */
const area = page.getByRole('textbox', { name: 'Note' });
const heightOf = () => area.element().getBoundingClientRect().height;

/** "Text Small" lines are 20 px high; borders and padding take 13 px. */
const heightFor = (lines: number) => lines * 20 + 13;

/**
 * The given properties come last, so a test can override any of the defaults. The button empties
 * the text without a change event on the text area.
 */
function Note(props: TextAreaProps) {
  const [text, setText] = useState('');
  return (
    <form aria-label="Form">
      <TextArea
        aria-label="Note"
        name="note"
        required
        value={text}
        onChange={(event) => setText(event.currentTarget.value)}
        {...props}
      />
      <button type="button" onClick={() => setText('')}>
        Send
      </button>
    </form>
  );
}

// With no properties the browser sizes the element where it supports field-sizing; the second case
// forces the measuring copy. Both have to reach the same heights.
it.each([
  ['by the browser', {}],
  ['by measuring', { _useFieldSizingWhenAvailable: false }],
])('grows with its text up to a limit, %s', async (_name, props) => {
  await renderInTheme(<Note maxRows={4} {...props} />);
  // A trailing line break already opens a second line, 2 * 20 + 13 = 53 px. Six lines stop at the
  // limit of four, 93 px.
  for (const [text, lines] of [
    ['one', 1],
    ['one\n', 2],
    ['1\n2\n3\n4\n5\n6', 4],
  ] as const) {
    await area.fill(text);
    await vi.waitFor(() => expect(heightOf()).toBeCloseTo(heightFor(lines), 0), 20_000);
  }
  // No change event reaches the text area here, so a measured height can only shrink because the
  // new value runs the layout effect again.
  await page.getByRole('button', { name: 'Send' }).click();
  await vi.waitFor(() => expect(heightOf()).toBeCloseTo(heightFor(1), 0), 20_000);
});

it('measures a text of several rows without showing the measure to a form', async () => {
  // More than one row rules out field-sizing, so the measuring copy is present even in a browser
  // that could do without it.
  await renderInTheme(<Note rows={3} />);
  expect(area.element()).not.toHaveClass('tvm-TextArea--field-sizing');
  await vi.waitFor(() => expect(heightOf()).toBeCloseTo(heightFor(3), 0), 20_000);
  await area.fill('text');
  const form = page.getByRole('form').element();
  if (!(form instanceof HTMLFormElement)) throw new Error('no form');
  // A copy that took over "required" or the name could fail the validation or add a second "note"
  // entry.
  expect(form.checkValidity()).toBe(true);
  expect([...new FormData(form)]).toEqual([['note', 'text']]);
});

it('takes back at once what was typed at once', async () => {
  await renderInTheme(<Note />);
  await area.click();
  await userEvent.keyboard('high tide');
  // One undo has to remove the whole phrase. It would go back in smaller steps if React's writes
  // to the default value reached the element.
  await userEvent.keyboard('{Control>}z{/Control}');
  await expect.element(area).toHaveValue('');
});

function NoteBesideMore({ more }: { more: Promise<string> }) {
  const [hasMore, setHasMore] = useState(false);
  return (
    <Suspense fallback={<p>Loading</p>}>
      <Note />
      {hasMore && <More text={more} />}
      <button type="button" onClick={() => setHasMore(true)}>
        More
      </button>
    </Suspense>
  );
}

const More = ({ text }: { text: Promise<string> }) => <p>{use(text)}</p>;

// While the promise is pending, the boundary hides the form that is already shown and later
// reveals it. React then runs the layout effects again, so the default value is redefined on the
// same element, which throws unless the property is configurable.
it('comes back when something beside it has loaded', async () => {
  const more = Promise.withResolvers<string>();
  await renderInTheme(<NoteBesideMore more={more.promise} />);
  await area.fill('high tide');
  await page.getByRole('button', { name: 'More' }).click();
  await expect.element(page.getByText('Loading')).toBeVisible();
  more.resolve('low tide');
  await expect.element(page.getByText('low tide')).toBeVisible();
  await expect.element(area).toHaveValue('high tide');
});

it('hands its owner the input', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const name: { current: TextInputHandle | null } = { current: null };
  const email: { current: TextInputHandle | null } = { current: null };
  await renderInTheme(
    <TextInput.Container data-testid="frame">
      <TextInput.Accessory>icon</TextInput.Accessory>
      <TextInput.Input aria-label="Name" ref={name} />
      <TextInput.Input aria-label="Email" type="email" ref={email} />
    </TextInput.Container>,
  );
  // The icon takes no focus itself, so the frame passes the press to the first input it contains,
  // "Name" and not "Email".
  await page.getByText('icon').click();
  await expect.element(page.getByRole('textbox', { name: 'Name' })).toHaveFocus();

  if (!name.current || !email.current) throw new Error('no handle');
  name.current.value = 'Ada';
  expect(warn).toHaveBeenCalledOnce();
  name.current.setSelectionRange(1, 2);
  expect([name.current.value, name.current.selectionStart]).toEqual(['Ada', 1]);
  // An email input has no selection, and the browser would throw here if the handle passed the
  // call on.
  email.current.setSelectionRange(0, 0);
  expect(email.current.selectionStart).toBeUndefined();
  warn.mockRestore();
});
