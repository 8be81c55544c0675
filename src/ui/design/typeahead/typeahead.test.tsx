/*
 * Runs the typeahead in a real browser and checks what keyboard, typing and pointer do to focus,
 * selection and the open state. Most tests render one small form, whose spies record selections,
 * toggles and submits, and then drive it through shared locators. Closing is awaited rather than
 * read at once, since the rows may outlast the change of state. Separate cases cover placement
 * near the window edge, accessibility and the announced count.
 */
import axe from 'axe-core';
import { type FormEvent, useState } from 'react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Typeahead } from './typeahead.ts';
import type { TypeaheadContainerProps } from './typeahead-container.tsx';
import type { TypeaheadWrapperProps } from './typeahead-wrapper.tsx';
import { useFoundAnnounced } from './use-found-announced.ts';

const onSelection = vi.fn();
const onToggle = vi.fn();
/**
 * Prevents the default so that a submit cannot navigate the test page away.
 */
const onSubmit = vi.fn((event: FormEvent) => event.preventDefault());
// Clears the recorded calls only; the implementation of `onSubmit` stays in place.
beforeEach(() => vi.clearAllMocks());

/**
 * The order matters: with two initial results, Ada and Grace show at once, and Hedy and Katherine
 * wait behind the button.
 */
const people = ['Ada', 'Grace', 'Hedy', 'Katherine'];

/**
 * Wrapper props are spread after the defaults, so a test can replace the callbacks too. The query
 * is compared as typed with lower-case names, so tests must type in lower case. Harbour is not
 * filtered and remains for any query. A choice leaves the query alone, and only the value reaches
 * the spy. The outside button is kept out of the tab order, so that the first Tab lands on the
 * input.
 */
function Example({
  container,
  disabled = [],
  ...wrapper
}: Partial<TypeaheadWrapperProps> & {
  container?: TypeaheadContainerProps;
  disabled?: readonly string[];
}) {
  const [query, setQuery] = useState('');
  return (
    <form onSubmit={onSubmit}>
      <button type="button" tabIndex={-1}>
        Outside
      </button>
      <Typeahead.Wrapper
        onSelection={(value) => onSelection(value)}
        onToggle={onToggle}
        {...wrapper}
      >
        {({ getTriggerProps, getContentProps }) => (
          <>
            <input
              aria-label="Name"
              {...getTriggerProps({
                value: query,
                onChange: (event) => setQuery(event.currentTarget.value),
              })}
            />
            <Typeahead.Container {...getContentProps({ 'aria-label': 'Results' })} {...container}>
              <Typeahead.Results
                title="People"
                results={people.filter((name) => name.toLowerCase().startsWith(query))}
                initialResults={2}
                showMoreButtonText="More"
                renderRow={(name) => (
                  <Typeahead.Row
                    key={name}
                    value={name}
                    withTitle={name}
                    withSubtitle="Engineer"
                    disabled={disabled.includes(name)}
                  />
                )}
              />
              <Typeahead.Results
                results={['Harbour']}
                renderRow={(name) => <Typeahead.Row value={name}>{name}</Typeahead.Row>}
              />
            </Typeahead.Container>
          </>
        )}
      </Typeahead.Wrapper>
    </form>
  );
}

/**
 * Locators look the element up on each use, so they can be made before anything is rendered.
 */
const input = page.getByRole('combobox', { name: 'Name' });
/**
 * Matches part of the name, because a row is also named by its subtitle and section, as in "Ada
 * Engineer, People".
 */
const row = (name: string) => page.getByRole('option', { name, exact: false });
const more = page.getByRole('button', { name: 'More' });

/**
 * Waits for the state and then for the rows to leave the document. When the query already filters
 * Ada out, the first check alone decides.
 */
async function isClosed() {
  await expect.element(input).toHaveAttribute('aria-expanded', 'false');
  await vi.waitFor(() => expect(row('Ada').query()).toBeNull(), 20_000);
}

describe('by keyboard', () => {
  it('walks through all sections and back to the input', async () => {
    await renderInTheme(<Example openMenuOnFocus={false} />);
    await userEvent.keyboard('{Tab}');
    await expect.element(input).toHaveFocus();
    await userEvent.keyboard('{ArrowDown}');
    await expect.element(row('Ada')).toHaveFocus();
    // The button counts as a stop between the sections, and the step after the last row wraps
    // round to the first.
    for (const next of [row('Grace'), more, row('Harbour'), row('Ada')]) {
      await userEvent.keyboard('{ArrowDown}');
      await expect.element(next).toHaveFocus();
    }
    await userEvent.keyboard('{Escape}');
    await expect.element(input).toHaveFocus();
    await isClosed();
    // From the closed input, the up arrow opens the list at its end, as the down arrow opens it at
    // its start.
    await userEvent.keyboard('{ArrowUp}');
    await expect.element(row('Harbour')).toHaveFocus();
    await userEvent.keyboard('{Tab}');
    await expect.element(input).toHaveFocus();
    await isClosed();
  });

  it.each(['{Enter}', ' '])('chooses with %j and stays closed', async (key) => {
    await renderInTheme(<Example />);
    await userEvent.keyboard('{Tab}');
    await expect.element(row('Ada')).toBeVisible();
    await userEvent.keyboard('{ArrowDown}');
    await expect.element(row('Ada')).toHaveFocus();
    await userEvent.keyboard(key);
    await expect.element(input).toHaveFocus();
    await isClosed();
    expect(onSelection.mock.calls).toEqual([['Ada']]);
    // Exactly two toggles: focus returns to the input after the choice, and that must not open the
    // list again.
    expect(onToggle.mock.calls).toEqual([[{ isOpen: true }], [{ isOpen: false }]]);
  });

  // Ada is disabled, so the mark falls on Grace, the first row that can be chosen. Arrow keys
  // still reach Ada; the mark goes away while focus is in the list and comes back with a click on
  // the input.
  it('picks the marked row with Enter in the input, without sending the form', async () => {
    await renderInTheme(<Example shouldHighlightFirstRow disabled={['Ada']} />);
    await input.fill('');
    await input.click();
    await expect.element(row('Grace')).toHaveClass('tvm-Typeahead-row--highlight');
    await userEvent.keyboard('{ArrowDown}');
    await expect.element(row('Ada')).toHaveFocus();
    await expect.element(row('Grace')).not.toHaveClass('tvm-Typeahead-row--highlight');
    await userEvent.keyboard('{Enter}');
    // Enter on a disabled row chooses nothing.
    expect(onSelection).not.toHaveBeenCalled();
    await input.click();
    await expect.element(row('Grace')).toHaveClass('tvm-Typeahead-row--highlight');
    await userEvent.keyboard('{Enter}');
    await isClosed();
    expect(onSelection.mock.calls).toEqual([['Grace']]);
    // Enter in a form's only text field submits it by default, so the choice has to suppress that.
    expect(onSubmit).not.toHaveBeenCalled();
  });

  it('shows more, and goes on at the first new row', async () => {
    await renderInTheme(<Example />);
    await userEvent.keyboard('{Tab}{ArrowUp}');
    await expect.element(row('Harbour')).toHaveFocus();
    await userEvent.keyboard('{ArrowUp}');
    await expect.element(more).toHaveFocus();
    await userEvent.keyboard('{Enter}');
    // Hedy is third, the first name past the initial two; focus moves there from the button.
    await expect.element(row('Hedy')).toHaveFocus();
    await userEvent.keyboard('{ArrowDown}');
    await expect.element(row('Katherine')).toHaveFocus();
    expect(onSelection).not.toHaveBeenCalled();
  });
});

describe('while the user writes', () => {
  it('opens, narrows and leaves the caret where it is', async () => {
    await renderInTheme(<Example openMenuOnFocus={false} />);
    await userEvent.keyboard('{Tab}');
    await isClosed();
    await userEvent.keyboard('gr');
    await expect.element(row('Grace')).toBeVisible();
    // Read without waiting, which works because Grace being visible shows that the list is already
    // open.
    expect(row('Ada').query()).toBeNull();
    await expect.element(input).toHaveFocus();
    await expect.element(input).toHaveValue('gr');
    // One toggle for two letters: the second narrows a list that is already open.
    expect(onToggle.mock.calls).toEqual([[{ isOpen: true }]]);
  });

  // Neither a letter nor the down arrow may open it. After the slash the query is "a/", which no
  // person matches, so the test looks for Harbour instead.
  it('opens an inline list only by its key', async () => {
    const onCustomOpenKeyTrigger = vi.fn();
    const inlineProps = {
      customOpenKey: { keys: ['@', '/'] },
      customCloseKey: { key: ' ' },
      onCustomOpenKeyTrigger,
    };
    await renderInTheme(<Example openMenuOnFocus={false} inlineProps={inlineProps} />);
    await userEvent.keyboard('{Tab}a{ArrowDown}');
    await isClosed();
    await userEvent.keyboard('/');
    await expect.element(row('Harbour')).toBeVisible();
    expect(onCustomOpenKeyTrigger).toHaveBeenCalledOnce();
    await userEvent.keyboard(' ');
    await isClosed();
  });
});

describe('by pointer', () => {
  it('chooses a row, and closes on a click outside but not inside', async () => {
    await renderInTheme(<Example />);
    await input.click();
    // Presses on a section title and on the button count as inside and leave the list open.
    await page.getByText('People', { exact: true }).click();
    await more.click();
    await expect.element(row('Katherine')).toBeVisible();
    await row('Hedy').click();
    await isClosed();
    await expect.element(input).toHaveFocus();
    expect(onSelection.mock.calls).toEqual([['Hedy']]);

    await userEvent.keyboard('{ArrowDown}');
    await expect.element(row('Ada')).toHaveFocus();
    await page.getByRole('button', { name: 'Outside' }).click();
    await isClosed();
  });

  it('stays open after a choice where it should', async () => {
    await renderInTheme(<Example closeOnSelection={false} />);
    await input.click();
    await row('Ada').click();
    await row('Grace').click();
    expect(onSelection.mock.calls).toEqual([['Ada'], ['Grace']]);
    // The arrow goes on from Grace, the row chosen last, and so reaches the button rather than
    // Ada.
    await userEvent.keyboard('{ArrowDown}');
    await expect.element(more).toHaveFocus();
  });
});

// Sixty rows cannot fit in the 20 pixels below the field, so the panel has to go above it. The
// first row must lie within the window and wholly above the input, which also shows that the list
// starts unscrolled.
it('shows long results above a field at the lower edge of the window', async () => {
  const results = Array.from({ length: 60 }, (_, place) => `Person ${place}`);
  await renderInTheme(
    <div style={{ position: 'fixed', bottom: 20 }}>
      <Typeahead.Wrapper>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <input aria-label="Name" {...getTriggerProps()} />
            <Typeahead.Container {...getContentProps()}>
              <Typeahead.Results
                results={results}
                renderRow={(name) => <Typeahead.Row key={name} value={name} withTitle={name} />}
              />
            </Typeahead.Container>
          </>
        )}
      </Typeahead.Wrapper>
    </div>,
  );
  await input.click();
  const first = row('Person 0').first();
  // Measured repeatedly, since the position may settle only after the panel appears.
  await vi.waitFor(() => {
    const { top, bottom } = first.element().getBoundingClientRect();
    expect(top).toBeGreaterThanOrEqual(0);
    expect(bottom).toBeLessThan(input.element().getBoundingClientRect().top);
  }, 20_000);
});

it('shows what it waits for in place of rows, and is described to assistive technology', async () => {
  async function isAccessible() {
    // The region rule wants content inside landmarks, which a component rendered alone does not
    // have.
    const { violations } = await axe.run(document.body, {
      resultTypes: ['violations'],
      rules: { region: { enabled: false } },
    });
    // Reduced to rule and markup, so that a failure prints the offending element.
    expect(violations.map(({ id, nodes }) => `${id} ${nodes[0]?.html}`)).toEqual([]);
  }

  const { rerender } = await renderInTheme(<Example container={{ loading: true }} />);
  await input.click();
  await expect.element(page.getByRole('progressbar')).toBeVisible();
  expect(row('Ada').query()).toBeNull();
  await isAccessible();
  const prompt = <Typeahead.EmptyPrompt placeholderText="Search people" />;
  // Rerendering keeps the component's state, so the list stays open from the earlier click.
  await rerender(<Example container={{ isEmptyQuery: true, emptyPrompt: prompt }} />);
  await expect.element(page.getByText('Search people')).toBeVisible();
  await isAccessible();
  await rerender(<Example />);
  await expect.element(row('Ada Engineer, People')).toBeVisible();
  await expect.element(more).toBeVisible();
  await isAccessible();
});

/**
 * Renders nothing, so the hook can be tested without a list.
 */
function Found({ query, count }: { query: string; count: number | undefined }) {
  useFoundAnnounced(query, count);
  return null;
}

it('says how much was found once that is known', async () => {
  const said = () => document.querySelector('[aria-live="polite"]:not([role])')?.textContent;
  // An undefined count stands for a lookup under way and gives the hook nothing to say.
  const { rerender } = await renderInTheme(<Found query="pl" count={undefined} />);
  await rerender(<Found query="pl" count={2} />);
  // The wait has to outlast the hook's pause of 500 ms before it speaks.
  await vi.waitFor(() => expect(said()).toBe('2 items'), 20_000);
  await rerender(<Found query="plx" count={0} />);
  await vi.waitFor(() => expect(said()).toContain('No results'), 20_000);
});
