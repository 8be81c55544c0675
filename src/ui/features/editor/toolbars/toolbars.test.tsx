/*
 * Drives the whole editor pane in a browser and checks what the toolbars do to the draft, the
 * assistant callbacks, the log and the clipboard. Product logging and the clipboard are replaced
 * by fakes that push into two arrays shared by all tests. Each test opens a pane, selects text
 * with real mouse and keyboard input, presses buttons by name and reads the markdown last written.
 * Most checks poll, because the pane writes and the bars appear some time after the input.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ComposeAnalyticsContextProvider } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { ComposeEditorPane, type ComposeEditorPaneProps } from '../entry.ts';

const others = startTestProcess();
const events: QepEvent[] = [];
others.provide('product-logging', {
  async reportQepEvent(event) {
    events.push(event);
    return event;
  },
});
/**
 * Never emptied: the copy test expects exactly one entry, so a further test that copies would have
 * to clear it.
 */
const copied: string[][] = [];
others.provide('platform-actions', {
  async copyToClipboard(...content) {
    copied.push(content as string[]);
  },
});

/**
 * Later changes lie over the first properties but not over each other, so each call of change has
 * to name all that differs. Until the pane writes for the first time, written gives undefined.
 */
async function openPane(draft: string, properties: Partial<ComposeEditorPaneProps> = {}) {
  const setMarkdownContent = vi.fn();
  const pane = (changes: Partial<ComposeEditorPaneProps>) => (
    <ComposeAnalyticsContextProvider>
      <ComposeEditorPane
        currentSessionID="session"
        markdownDraft={draft}
        setMarkdownContent={setMarkdownContent}
        isWaitingForResponse={false}
        openLibrary={() => {}}
        {...properties}
        {...changes}
      />
    </ComposeAnalyticsContextProvider>
  );
  const screen = await renderInTheme(pane({}));
  const written = () => setMarkdownContent.mock.lastCall?.[0];
  return {
    screen,
    written,
    change: (changes: Partial<ComposeEditorPaneProps>) => screen.rerender(pane(changes)),
  };
}
const press = (name: string) => userEvent.click(page.getByRole('button', { name, exact: true }));

test('headings, lists and formats come and go by the same button', async () => {
  const { screen, written } = await openPane('## Plan');
  await userEvent.click(screen.getByText('Plan'));
  // Pressing the format that the block already has turns it back into a paragraph.
  await press('Format Heading 2');
  await expect.poll(written).toBe('Plan');
  await press('Format Heading 1');
  await expect.poll(written).toBe('# Plan');
  await press('Format List');
  await expect.poll(written).toBe('- Plan');
  await press('Format List');
  await userEvent.tripleClick(screen.getByText('Plan'));
  await press('Format Bold');
  await press('Format Underline');
  await expect.poll(written).toBe('**<u>Plan</u>**');
});

test('blank lines between selected ones become no items and headings', async () => {
  const { screen, written } = await openPane('One');
  await userEvent.click(screen.getByText('One'));
  // The two Enters leave an empty paragraph between "One" and "Two", and Control+A takes it into
  // the selection.
  await userEvent.keyboard('{End}{Enter}{Enter}Two{Control>}a{/Control}');
  await press('Format List');
  await expect.poll(written).toBe('- One\n- Two');
});

test('a table comes with three rows and two columns, and none into another one', async () => {
  const { screen, written } = await openPane('Plan');
  await userEvent.click(screen.getByText('Plan'));
  await press('Insert Table');
  await expect.poll(written).toBe(`Plan\n\n${Array(3).fill('| &nbsp; |  |').join('\n')}`);
  // Puts the caret into a cell, where getBlockFormatOptions leaves out the table.
  await userEvent.click(screen.getByRole('cell').first());
  await expect.element(page.getByRole('button', { name: 'Insert Table' })).not.toBeInTheDocument();
});

test('a link gets its address from a field; one that runs something is refused', async () => {
  const { screen, written } = await openPane('plan');
  const link = async (address: string) => {
    await userEvent.tripleClick(screen.getByText('plan'));
    await press('Create Link');
    const field = page.getByRole('textbox', { name: 'Enter URL Link' });
    // Ends what an input method has begun, not the address.
    const composing = { key: 'Enter', isComposing: true, bubbles: true, cancelable: true };
    // If this Enter were taken for the end of the address, the field would close and the fill
    // below would find nothing.
    field.element().dispatchEvent(new KeyboardEvent('keydown', composing));
    await userEvent.fill(field, address);
    await userEvent.keyboard('{Enter}');
    await expect.element(field).not.toBeInTheDocument();
  };
  await link('javascript:alert(1)');
  // Undefined means that nothing was written at all, not merely that the draft stayed the same.
  expect(written()).toBeUndefined();
  await link('example.com/plan');
  await expect.poll(written).toBe('[plan](https://example.com/plan)');
  // An empty address takes the link away and leaves its text.
  await link('');
  await expect.poll(written).toBe('plan');
});

test('the assistant changes the selected part, or hears of it with the next message', async () => {
  // Selections in the tests above have logged menu events as well, which would spoil the count at
  // the end.
  events.length = 0;
  const postUserMessage = vi.fn();
  const setInputContext = vi.fn();
  const { screen } = await openPane('One sentence.', { postUserMessage, setInputContext });
  await userEvent.tripleClick(screen.getByText('One sentence.'));
  await press('Make longer');
  // The pattern wants the instruction first and the sentence at the very end; [\s\S]* also spans
  // line breaks between them.
  expect(postUserMessage).toHaveBeenCalledWith(
    expect.objectContaining({
      text: 'Make selection longer',
      rawPromptText: expect.stringMatching(/making it longer[\s\S]*One sentence\.$/),
      actionContext: { type: 'compose_selection_edit', selectedText: 'One sentence.' },
    }),
  );
  await press('Prompt');
  // Still the one call from "Make longer": "Prompt" only sets the context for the next message.
  expect(postUserMessage).toHaveBeenCalledTimes(1);
  const selection = { draft: 'One sentence.', before: '', selected: 'One sentence.', after: '' };
  expect(setInputContext).toHaveBeenCalledWith({
    type: 'selection',
    selectedText: 'One sentence.',
    selection,
  });
  const shown = events.filter(({ object }) => object === 'text_selection_menu');
  // One event for two actions, since pressing the first button left the selection and its bar in
  // place.
  expect(shown).toHaveLength(1);
});

test('Tab leads from selected words of a list to the bar for them, and puts several items inwards', async () => {
  const { screen, written } = await openPane('- a\n- b\n- c');
  await userEvent.click(screen.getByText('c', { exact: true }));
  // Selects the single letter "c", so the selection stays within one item and Tab moves to the
  // bar.
  await userEvent.keyboard('{End}{Shift>}{ArrowLeft}{/Shift}');
  const rewrite = page.getByRole('button', { name: 'Rewrite' });
  await expect.element(rewrite).toBeVisible();
  await userEvent.keyboard('{Tab}');
  await expect.element(rewrite).toHaveFocus();
  // Shift stays down for both keys: Shift+Tab returns to the text, and Shift+ArrowUp extends the
  // selection into "b". With two items selected, Tab indents them instead of leaving the text.
  await userEvent.keyboard('{Shift>}{Tab}{ArrowUp}{/Shift}{Tab}');
  await expect.poll(written).toBe('- a\n    - b\n    - c');
});

test('the bar at a selection beside the window’s edge leaves free what is left of the draft', async () => {
  const { screen } = await openPane('Plan');
  // Pushes the pane to the right, so a bar that simply followed the word would run out of the
  // window.
  screen.container.style.marginLeft = '80vw';
  await userEvent.dblClick(screen.getByText('Plan'));
  const bold = page.getByRole('button', { name: 'Format Bold' });
  await expect.element(bold).toBeVisible();
  const bar = () => bold.element().closest('[role="toolbar"]')?.getBoundingClientRect().right;
  // The bar should end 8 pixels before the window's edge; a precision of 0 digits allows less than
  // half a pixel of difference.
  await expect.poll(bar).toBeCloseTo(innerWidth - 8, 0);
});

test('nothing can be changed while the assistant writes', async () => {
  const { screen } = await openPane('Plan', { isStreaming: true, isWaitingForResponse: true });
  await expect.element(screen.getByRole('status')).toHaveTextContent('Drafting');
  await userEvent.tripleClick(screen.getByText('Plan'));
  await expect.element(screen.getByRole('button', { name: 'Undo' })).toBeDisabled();
  // query gives null for a missing button, where element would throw.
  expect(page.getByRole('button', { name: 'Format Bold' }).query()).toBeNull();
});

test('formats are offered again after an answer that came while the user was in the text', async () => {
  const { screen, change } = await openPane('Plan');
  await userEvent.click(screen.getByText('Plan'));
  const formats = page.getByRole('button', { name: 'Format Heading 1' });
  await expect.element(formats).toBeVisible();
  await change({ isStreaming: true });
  await expect.poll(() => formats.query()).toBeNull();
  // The user clicks nowhere in between, so the formats must come back from the focus that the text
  // still has.
  await change({ isStreaming: false });
  await expect.element(formats).toBeVisible();
});

test('a copy has the formats for those who know them, and no widths', async () => {
  const list = '- one `x`\n    - [x] deep';
  await openPane(
    `# Plan\n\n~~old~~ <u>~~both~~</u>\n\n${list}\n\n\`\`\`js\nlet a;\n\tb;\n\`\`\`\n\n| {w=80}**a** | {w=90}b |`,
  );
  await press('Copy');
  await expect.poll(() => copied).toHaveLength(1);
  const [[text, html] = []] = copied;
  expect(text).toBe(
    `# Plan\n\n~~old~~ <u>~~both~~</u>\n\n${list}\n\n\`\`\`js\nlet a;\n\tb;\n\`\`\`\n\n| **a** | b |\n| --- | --- |`,
  );
  // Parsed rather than compared as a string, so the checks concern structure and not the exact way
  // the HTML is written.
  const copy = new DOMParser().parseFromString(html ?? '', 'text/html');
  expect([...copy.querySelectorAll('s')].map((struck) => struck.textContent)).toEqual([
    'old',
    'both',
  ]);
  expect(copy.querySelector('u')?.textContent).toBe('both');
  // One outer item, because the deeper list has to sit inside it and not beside it.
  expect(copy.querySelectorAll('body > ul > li')).toHaveLength(1);
  expect(copy.querySelector('li > code')?.textContent).toBe('x');
  // The checkbox of a task becomes a character, which survives where form fields don't.
  expect(copy.querySelector('li li')?.textContent).toBe('☑ deep');
  expect(copy.querySelector('table strong')?.textContent).toBe('a');
  expect(copy.querySelector('pre')?.innerHTML).toBe('<code>let a;\n\tb;</code>');
  expect(copy.querySelector('button, [class], [style]')).toBeNull();
});
