import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { AssistantMessage, ConversationMessage } from '#chat-model/conversation.ts';
import type { FlairEnvelope } from '#chat-model/flair.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { ConversationMessageList, DocumentIcon, MarkdownResponse, ShortResponse } from './entry.ts';
import { readPlainMarkdown } from './markdown/plain-markdown.ts';

const main = startTestProcess();
const opened: string[] = [];
const copied: unknown[][] = [];
const reported: QepEvent[] = [];
main.provide('product-logging', {
  reportQepEvent: async (event) => void reported.push(event),
});
main.provide('result-actions', {
  openResult: async ({ url }) => void opened.push(url),
});
main.provide('platform-actions', {
  openURL: async (url) => void opened.push(url),
  copyToClipboard: async (...texts) => void copied.push(texts),
});
beforeEach(() => {
  opened.length = 0;
  copied.length = 0;
  reported.length = 0;
});

setCloudOrigin('https://cloud.example');

const plan = { uuid: 'plan', index: '1', title: 'The plan', url: 'https://example.com/plan' };
const notes = { uuid: 'notes', index: '2', title: 'Notes', url: 'https://example.com/notes' };

const render = (element: ReactNode) =>
  renderInTheme(
    <MemoryRouter>
      <QueryClientProvider client={queryClient}>{element}</QueryClientProvider>
    </MemoryRouter>,
  );

const answer = (value: Partial<AssistantMessage>, id = 'a'): ConversationMessage => ({
  id,
  status: 'success',
  messageType: { case: 'assistantMessage', value: { text: '', cited: [], context: [], ...value } },
});

it('what users do with sources counts like what they do with found things', async () => {
  const text = 'It is ready [2].';
  await render(
    <ConversationMessageList
      messages={[answer({ text, cited: [plan, notes] })]}
      handlers={{ conversationId: 'chat' }}
    />,
  );
  const told = () =>
    reported.map(({ action, properties }) => [
      action,
      properties?.resultUuid,
      properties?.actionSurfaceComponent,
    ]);
  // Which of them the browser sees first is its own business.
  await expect
    .poll(() => told().toSorted())
    .toEqual([
      ['shown', 'notes', 'llm_refs'],
      ['shown', 'plan', 'llm_refs'],
    ]);
  reported.length = 0;
  await page.getByRole('button', { name: 'Notes' }).first().click();
  await expect.poll(told).toEqual([['open', 'notes', 'citation']]);
  const properties = { conversationId: 'chat', resultPosition: 1, resultCount: 2 };
  expect(reported).toMatchObject([{ object: 'vesk_search_result', properties }]);
});

it('screen readers hear an answer that is whole at once, but no old one', async () => {
  const said = () => document.querySelector('[aria-live="polite"]:not([role])')?.textContent;
  const old = answer({ text: 'It was ready.' }, 'old');
  const { rerender } = await render(
    <ConversationMessageList messages={[old]} progressComponent="Thinking" />,
  );
  await rerender(
    <MemoryRouter>
      <QueryClientProvider client={queryClient}>
        <ConversationMessageList messages={[old, answer({ text: 'It is ready.' }, 'new')]} />
      </QueryClientProvider>
    </MemoryRouter>,
  );
  await expect.poll(said).toBe('It is ready.');
});

it('who has the rest of the sources shown goes on at the first of them', async () => {
  const cited = ['One', 'Two', 'Three', 'Four', 'Five'].map((title) => ({
    uuid: title,
    title,
    url: `https://example.com/${title}`,
  }));
  await render(<ConversationMessageList messages={[answer({ text: 'It is ready.', cited })]} />);
  await page.getByRole('button', { name: '+2 more' }).click();
  await expect.element(page.getByRole('button', { name: 'Four' }).first()).toHaveFocus();
});

it('an answer that took a while tells what was read for it, each document once', async () => {
  const step = { step: 1, message: '', description: '', agentId: '', terminal: false };
  const progressUpdates = [
    { ...step, context: [plan] },
    { ...step, context: [plan, notes] },
  ];
  const text = 'It is ready.';
  await render(
    <ConversationMessageList
      messages={[answer({ text, thoughtDurationMs: 3000, progressUpdates })]}
    />,
  );
  await page.getByRole('button', { name: 'Thought for 3 seconds' }).click();
  await page.getByRole('link', { name: 'The plan' }).click();
  await expect.poll(() => opened).toEqual([plan.url]);
});

it('documents without an app show their site or the kind of their file', async () => {
  const nobody = { connectorType: 0, connectorName: '', displayName: '' };
  const drawn = async (document: SourceDocument) => {
    const { container, unmount } = await render(<DocumentIcon document={document} size={16} />);
    const { innerHTML } = container;
    await unmount();
    return innerHTML;
  };
  const file = await drawn({ title: 'Plan.pdf', url: '', connectorInfo: nobody });
  expect(file).toBe(await drawn({ title: 'Other.pdf' }));
  expect(file).not.toBe(await drawn({ title: 'Plan.xlsx' }));
  expect(file).not.toBe(
    await drawn({ title: 'Plan.pdf', connectorInfo: { connectorName: 'jira' } }),
  );
  expect(await drawn({ ...plan, connectorInfo: nobody })).toContain(
    encodeURIComponent('https://example.com'),
  );
});

it('code gets its colours when it is finished', async () => {
  const text = '```js\nconst a = 1;\n```';
  const screen = await render(<MarkdownResponse text={text} isStreaming />);
  const pieces = () =>
    [...screen.container.querySelectorAll('pre span[class]')].map((it) => it.textContent);
  expect(pieces()).toEqual([]);
  await screen.rerender(<MarkdownResponse text={text} />);
  await expect.poll(pieces).toEqual(expect.arrayContaining(['const', '1', ';']));
  expect(screen.container.querySelector('pre')).toHaveTextContent('const a = 1;');
});

it('marks in the text name their sources; what isn’t one stays text', async () => {
  const text =
    'It is **ready** [1][2]. See [the notes](https://example.com/notes), [3] and `[1]`. ' +
    '[Bad](javascript:alert(1)) <b onclick="x">raw</b> ![picture](https://example.com/p.png)';
  const screen = await render(<MarkdownResponse text={text} cited={[plan, notes]} />);
  const tags = page.getByRole('button').elements();
  expect(tags.map((it) => it.textContent)).toEqual(['The plan+1', 'Notes']);
  expect(screen.container.querySelector('code')?.textContent).toBe('[1]');
  expect(screen.container.textContent).toContain('[3]');
  // Neither foreign markup nor addresses that run something.
  expect(screen.container.querySelector('b, img[src$=".png"]')).toBeNull();
  const links = [...screen.container.querySelectorAll('a')].map((it) => it.href);
  expect(links).toEqual(['https://example.com/p.png']);
  await page.getByRole('button', { name: /^The plan/ }).click();
  await expect.poll(() => opened).toEqual([plan.url]);
});

it('a copied answer has its words without the marks', async () => {
  const text = 'It is **ready** [1], [2]. Go on, [1] it says.';
  const message = answer({ text, cited: [plan, notes] });
  await render(<ConversationMessageList messages={[message]} />);
  await page.getByRole('button', { name: 'Copy answer' }).click();
  await expect.poll(() => copied).toHaveLength(1);
  const [[plain, rich] = []] = copied;
  expect(plain).toBe('It is **ready**. Go on, it says.');
  expect(String(rich).replace(/<[^>]+>/g, '')).toBe('It is ready. Go on, it says.');
  expect(rich).toContain('<strong>ready</strong>');
  expect(rich).not.toContain('The plan');
});

it('figures are shown and copied as the assistant has written them', async () => {
  const name = 'Bill \u202efdp.exe';
  const sums = 'It takes 5~10 days, at most 20~30: 30*12*5 = 1800 and 2**3 + 2**4 = 24.';
  const text = `${name} says 20 euros.\n\n${sums}\n\n7. Seventh\n\n- [x] Done\n\n| Sum |\n| --: |\n| 1.5 [1] |`;
  await render(<ConversationMessageList messages={[answer({ text, cited: [plan] })]} />);
  await expect.element(page.getByText(sums)).toBeVisible();
  // A name can't turn the figures after it around.
  await expect.element(page.getByText('Bill fdp.exe says 20 euros.')).toBeVisible();
  await page.getByRole('button', { name: 'Copy answer' }).click();
  await expect.poll(() => copied).toHaveLength(1);
  const rich = String(copied[0]?.[1]).replaceAll(/<\/?(?:div|span|label)>|\n/g, '');
  expect(rich).toContain(
    `<p>${sums}</p><ol start="7"><li>Seventh</li></ol><ul><li>☑ Done</li></ul>`,
  );
  expect(rich).toContain('<td align="right">1.5</td>');
});

it.each([
  ['y = a*b, z = a*c; (a+b)*c*d', 'y = a*b, z = a*c; (a+b)*c*d'],
  ['Call __init__ with **care**', 'Call __init__ with care'],
  [
    String.raw`C:\Users\.ssh, **\\files\_old\#3**, C:\Program Files (x86)\_a or C:\\b, \*`,
    String.raw`C:\Users\.ssh, \\files\_old\#3, C:\Program Files (x86)\_a or C:\b, *`,
  ],
  ['In `C:\\.a` and Hyper**T**ext', 'In C:\\.a and HyperText'],
])('%s keeps its signs', async (text, shown) => {
  const { container } = await render(<MarkdownResponse text={text} />);
  expect(container.textContent).toBe(shown);
});

it('bold words are bold beside Japanese letters, which have no spaces', async () => {
  const text = '**売上（2025年）**は**利益（2025年）**より**「大」**きい';
  const { container } = await render(<MarkdownResponse text={text} />);
  expect(container.querySelector('p')?.innerHTML).toBe(
    '<strong>売上（2025年）</strong>は<strong>利益（2025年）</strong>より<strong>「大」</strong>きい',
  );
});

it('powers and footnotes stay apart from their figures, also in copies for plain texts', async () => {
  const text =
    'It takes 10<sup>−3</sup> x<sup>n+1</sup> 5[^1] litres of H<sub>2</sub>O.\n\n[^1]: Or six';
  await render(<ConversationMessageList messages={[answer({ text })]} />);
  const [sentence] = document.querySelectorAll('article p');
  const { plain, rich } = copyBetween(sentence, sentence);
  expect(plain).toBe('It takes 10⁻³ x^(n+1) 5¹ litres of H₂O.');
  expect(rich).toContain('10<sup>−3</sup> x');
});

it('items keep the numbers that they have, unless those come twice', async () => {
  const text = '2. Liability\n5. Fees\n\nAnd:\n\n1. One\n1. Two';
  await render(<ConversationMessageList messages={[answer({ text })]} />);
  const numbers = [...document.querySelectorAll('li')].map((item) => item.getAttribute('value'));
  expect(numbers).toEqual([null, '5', null, null]);
  const [, fees] = document.querySelectorAll('li');
  expect(copyBetween(fees, fees).plain).toBe('Fees');
  expect(copyBetween(document.querySelector('ol') ?? undefined, fees).plain).toBe(
    '2. Liability\n5. Fees',
  );
  await page.getByRole('button', { name: 'Copy answer' }).click();
  await expect.poll(() => copied[0]?.[1]).toContain('<li value="5">Fees</li>');
});

it('cells have their lines, and footnotes their words alone', async () => {
  const text = '| Pier |\n| --- |\n| Closed<br>in March[^1] |\n\n[^1]: For repairs';
  const { container } = await render(<MarkdownResponse text={text} />);
  expect(container.querySelectorAll('td br')).toHaveLength(1);
  expect(container.querySelector('li')?.textContent?.trim()).toBe('For repairs');
});

it('an attached file shows the cited passage; a copied part of an answer has only its sentences', async () => {
  const body = `${'Opening words. '.repeat(40)}The pier (Dept.  of works) closes for 12.5 weeks, i.e. 4 tides, for repairs. More.`;
  const file = { title: 'Pier.txt', uuid: 'pier', index: '1', body, transient: true };
  const text = 'Repairs close the pier for 12.5 weeks, i.e. 4 tides [1]. Le reste : ouvert !';
  await render(<ConversationMessageList messages={[answer({ text, cited: [file] })]} />);
  await page.getByRole('article').getByRole('button', { name: 'Pier.txt' }).first().click();
  await expect
    .element(page.getByText(/^The pier .Dept. {2}of works. closes for 12.5/))
    .toBeVisible();
  await userEvent.keyboard('{Escape}');

  const [sentences] = document.querySelectorAll('article p');
  const { plain } = copyBetween(sentences, sentences);
  expect(plain).toBe('Repairs close the pier for 12.5 weeks, i.e. 4 tides. Le reste : ouvert !');
});

/** As the keyboard does it. */
function copyBetween(first: Element | undefined, last: Element | undefined) {
  const copy = { plain: '', rich: '' };
  if (!first || !last) return copy;
  const range = new Range();
  range.setStart(first, 0);
  range.setEnd(last, last.childNodes.length);
  window.getSelection()?.removeAllRanges();
  window.getSelection()?.addRange(range);
  const note = ({ clipboardData }: ClipboardEvent) => {
    copy.plain = clipboardData?.getData('text/plain') ?? '';
    copy.rich = clipboardData?.getData('text/html') ?? '';
  };
  window.addEventListener('copy', note, { once: true });
  document.execCommand('copy');
  return copy;
}

it('copied rows, items and code stay what they are, and have no colours', async () => {
  const text = [
    '| Pier | Q1 | Q2 |\n| --- | --- | --- |\n| North [1] | 12 | 15 |\n| South | 7 | 8 |',
    '3. Three\n4. Four',
    '```\na:\n  b\n```',
  ];
  const message = answer({ text: text.join('\n\n'), cited: [plan] });
  const { container } = await render(<ConversationMessageList messages={[message]} />);
  await page.getByText('Four').click();
  const cells = container.querySelectorAll('td');
  const rows = copyBetween(cells[0], cells[5]);
  expect(rows.plain).toBe('North\t12\t15\nSouth\t7\t8');
  expect(rows.rich).toContain('<tr><td>South</td><td>7</td><td>8</td></tr></tbody></table>');
  const [, item] = container.querySelectorAll('ol li');
  const code = container.querySelector('pre code') ?? undefined;
  const others = copyBetween(item, code);
  expect(others.rich).toMatch(/<ol start="4">\s*<li>Four<\/li>/);
  expect(others.rich).not.toContain('style');
  expect(copyBetween(code, code).rich).toContain('<pre><code>a:\n  b\n</code></pre>');
});

it('every word of an answer with sources stays, on the screen and in copies', async () => {
  const component = {
    '.tag': 'chart' as const,
    title: 'Sales',
    chart_type: { '.tag': 'pie' as const },
    data: { '.tag': 'pie_data' as const, slices: [{ name: 'North', value: 7 }] },
  };
  const flair = [{ envelope_id: 'c', payload_or_empty: { '.tag': 'payload' as const, component } }];
  const text = `A List<String> [1], see [our schedule](${plan.url}). Read \`argv[1]\`:\n\n\`\`\`\nb[1]\n\`\`\``;
  const screen = await render(
    <ConversationMessageList messages={[answer({ text, cited: [plan], flair })]} />,
  );
  await expect.poll(() => screen.container.textContent).toContain('List<String>');
  await page.getByRole('button', { name: 'Copy answer' }).click();
  await expect.poll(() => copied).toHaveLength(1);
  const [[plain, rich] = []] = copied.map((texts) => texts.map(String));
  expect(plain).toBe(
    `${text.replace(' [1],', ',')}\n\nSales\n\n|  |  |\n| --- | --- |\n| North | 7 |`,
  );
  expect(rich).toContain(`<a href="${plan.url}">our schedule</a>`);
  expect(rich).toContain('argv[1]');
  expect(rich?.match(/<td>North<\/td><td>7<\/td>/g)).toHaveLength(1);
});

it('a copied answer has what was found, wherever it stands and however much of it is hidden', async () => {
  const component = {
    '.tag': 'search_results' as const,
    search_results: [plan, ...Array.from({ length: 6 }, () => notes)].map((one, index) => ({
      ...one,
      uuid: String(index),
    })),
  };
  const flair = ['placed', 'below'].map((envelope_id) => ({
    envelope_id,
    payload_or_empty: { '.tag': 'payload' as const, component },
  }));
  const text = 'I found this:[[flair:results|placed]]';
  await render(<ConversationMessageList messages={[answer({ text, flair })]} />);
  await page.getByRole('button', { name: 'Copy answer' }).click();
  await expect.poll(() => copied).toHaveLength(1);
  const [[plain, rich] = []] = copied.map((texts) => texts.map(String));
  expect(plain).toMatch(
    /^I found this:\n\n- \[The plan\]\(https:\/\/example\.com\/plan\)\n- \[Notes\]/,
  );
  expect(plain?.split('\n- ')).toHaveLength(15);
  expect(rich?.split('<a href="https://example.com/notes">Notes</a>')).toHaveLength(13);
  expect(rich?.split('The plan')).toHaveLength(3);
});

it('a copied answer names its pictures, and where they come from', async () => {
  const images = [{ image_url: 'https://example.com/a.png', search_result: plan }];
  const component = { '.tag': 'image_set', title: 'Pictures', images } as never;
  const payload = { '.tag': 'payload' as const, component };
  const flair = [{ envelope_id: 'e', payload_or_empty: payload }];
  await render(<ConversationMessageList messages={[answer({ text: 'These:', flair })]} />);
  await page.getByRole('button', { name: 'Copy answer' }).click();
  await expect.poll(() => copied[0]?.[0]).toBe(`These:\n\n- [The plan](${plan.url})`);
});

const prompt = (state: string, result = ''): FlairEnvelope => ({
  envelope_id: 'e',
  type_uri: 'flair.component.confirm_prompt.v1',
  payload_or_empty: {
    '.tag': 'payload',
    component: {
      '.tag': 'confirm_prompt',
      state: { '.tag': state },
      result_text: result,
      intent: { title: 'Post it', actions: [{ action_id: 'approve', label: 'Post' }] },
      display_attributes: [
        {
          label: 'Page',
          display_kind: { '.tag': 'html' },
          value_text: '<p style="color:red">Hi</p><script>parent.hacked = 1</script>',
        },
        { path: 'note', value_text: '' },
      ],
    },
  },
});

it('a card asks once, and a later answer changes it where it stands', async () => {
  const actOnCard = vi.fn(async () => {});
  const handlers = { actOnCard };
  const first = answer({ text: 'Shall I?', flair: [prompt('pending')] });
  const screen = await render(<ConversationMessageList messages={[first]} handlers={handlers} />);
  const frame = screen.container.querySelector('iframe');
  expect(frame?.getAttribute('sandbox')).toBe('');
  expect(frame?.srcdoc).toContain('<p>Hi</p>');
  expect(frame?.srcdoc).not.toContain('hacked');
  await expect.element(page.getByText('note')).toBeVisible();
  const post = page.getByRole('button', { name: 'Post' });
  await post.click();
  expect(actOnCard).toHaveBeenCalledExactlyOnceWith(
    {
      envelope_id: 'e',
      type_uri: 'flair.component.confirm_prompt.v1',
      action_id: 'approve',
      params: [],
    },
    undefined,
  );
  await expect.element(post).toBeDisabled();

  const show = (messages: ConversationMessage[], progress?: string) =>
    screen.rerender(
      <MemoryRouter>
        <QueryClientProvider client={queryClient}>
          <ConversationMessageList
            messages={messages}
            progressComponent={progress}
            handlers={handlers}
          />
        </QueryClientProvider>
      </MemoryRouter>,
    );
  // The answer has failed, so nothing has been done.
  await show([first], 'Working');
  await show([first, { ...answer({ text: 'No connection' }, 'error-1'), status: 'error' }]);
  await expect.element(post).toBeEnabled();

  const later = answer({ text: 'Done.', flair: [prompt('execute_success', 'It is posted.')] }, 'b');
  await show([first, later]);
  const articles = page.getByRole('article').elements();
  expect(articles.map((it) => it.textContent?.includes('It is posted.'))).toEqual([true, false]);
  expect(post.elements()).toEqual([]);
});

it('a secret answer goes out with the others, and isn’t shown', async () => {
  const actOnCard = vi.fn(async () => {});
  const questions = [
    { id: 'when', question: 'When?', options: [{ label: 'Today' }] },
    { id: 'code', question: 'Which code?', is_secret: true },
  ];
  const card: FlairEnvelope = {
    envelope_id: 'q',
    type_uri: 'flair.component.question_prompt.v1',
    payload_or_empty: { '.tag': 'payload', component: { '.tag': 'question_prompt', questions } },
  };
  const asked = answer({ flair: [card] });
  const { unmount } = await render(
    <ConversationMessageList messages={[asked]} handlers={{ actOnCard }} />,
  );
  await page.getByRole('button', { name: 'Today' }).click();
  const field = page.getByLabelText('Which code?');
  await expect.element(field).toHaveAttribute('type', 'password');
  await field.fill('1234');
  actOnCard.mockRejectedValueOnce(new Error('offline'));
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => actOnCard.mock.calls.length).toBe(1);
  await expect.element(field).toHaveValue('1234');
  await field.click();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => actOnCard.mock.calls.length).toBe(2);
  expect(actOnCard.mock.lastCall).toMatchObject([
    { params: [{ key: 'when' }, { key: 'code', value: { string_value: '1234' } }] },
    undefined,
  ]);
  const given = () => page.getByRole('article').first().element().textContent;
  await expect.poll(given).toContain('When?TodayWhich code?••••••');
  await unmount();

  // Whoever opens the chat later sees what was answered.
  const params = [
    { key: 'when', value: { '.tag': 'string_value' as const, string_value: 'Today' } },
    { key: 'code', value: { '.tag': 'string_value' as const, string_value: '' } },
  ];
  const value = { text: '', attachments: [], flairAction: { envelope_id: 'q', params } };
  const reply = { ...asked, id: 'r', messageType: { case: 'userMessage' as const, value } };
  await render(<ConversationMessageList messages={[asked, reply, answer({ text: 'Ok' }, 'b')]} />);
  await expect.poll(given).toContain('When?TodayWhich code?••••••');
});

it('an answer in JSON says its content, and its people lead to their documents', async () => {
  const people = { Ada: { email: 'ada@example.com', documents: [plan] }, Broken: null };
  const message = {
    ...answer({ text: '# The draft' }),
    jsonContent: { content: 'Whom do you mean?', people },
  };
  await render(<ConversationMessageList messages={[message]} />);
  expect(page.getByRole('article').element().textContent).toMatch(/^Whom do you mean\?.*Ada/);
  await page.getByRole('button', { name: 'Copy answer' }).click();
  await expect.poll(() => copied[0]?.[0]).toBe('Whom do you mean?');
  await page.getByRole('button', { name: /Ada/ }).click();
  await expect.element(page.getByText('The plan')).toBeVisible();
});

it('a card or a text that can’t be drawn shows its words, and the chat goes on', async () => {
  const component = { '.tag': 'image_set', images: [null] } as never;
  const broken: FlairEnvelope = {
    envelope_id: 'broken',
    payload_or_empty: { '.tag': 'payload', component },
    fallback: { text: 'What do you want?' },
  };
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await render(
    <ConversationMessageList
      messages={[
        answer({ text: 'Hello', flair: [broken] }),
        answer({ text: `${'>'.repeat(20_000)} quoted\n\nMore` }, 'b'),
      ]}
    />,
  );
  await expect.element(page.getByText('What do you want?')).toBeVisible();
  await expect.element(page.getByText('quoted', { exact: true })).toBeVisible();
  await expect.element(page.getByText('More')).toBeVisible();
  vi.restoreAllMocks();
});

it('a chart shows each of many values, and its table for screen readers takes no room', async () => {
  const days = Array.from({ length: 200 }, (_, index) => `Day ${index + 1}`);
  const component = {
    '.tag': 'chart',
    chart_type: { '.tag': 'series' },
    data: { '.tag': 'series_data', x_axis: days, series: [{ name: 'Visits', values: [7] }] },
  } as never;
  const chart: FlairEnvelope = { payload_or_empty: { '.tag': 'payload', component } };
  await render(<ConversationMessageList messages={[answer({ flair: [chart] })]} />);
  const figure = page.getByRole('figure').element();
  expect(figure.scrollHeight).toBeLessThan(600);
  const [column] = figure.querySelectorAll('svg [rx="3"]');
  expect(column?.getBoundingClientRect().width).toBeGreaterThan(0);
});

it.each([
  ['**Buoy**: It *floats*.', false],
  [
    '**Buoy**: It floats, R&D says (~5%).\nNext line. [#buoy](https://example.com/a_b?c=1&d=%20)',
    true,
  ],
  ['Today:\n\n- **One** of\ntwo\n- [Other](https://example.com)\n\nBye!', true],
  ['- a\n\n- b', false],
  ['**a:**b and 5 * 3', false],
  ['**a****b**', false],
  ['ask maya@example.com or www.example.com', false],
  ['see https://example.com', false],
  ['![A picture](https://example.com/p.png)', false],
  ['[1] and [Notes][1]\n\n[1]: https://example.com', false],
  ['Head\n---\n1. one\n2. two\n\n| a |\n| - |\n| b |', false],
  ['~~old~~ <b>x</b> &copy; a\\*b `code`  \nend', false],
])('a short text looks like any other: %j', async (text, isPlain) => {
  expect(readPlainMarkdown(text) !== undefined).toBe(isPlain);
  const { container } = await render(
    <>
      <ShortResponse text={text} className="short" />
      <MarkdownResponse text={text} className="whole" />
    </>,
  );
  const contentOf = (name: string) =>
    container
      .querySelector(`.${name}`)
      ?.innerHTML.replace(/<\/?div[^>]*>/g, '')
      .replace(/(?<=^|>)\n+|\n+(?=<)/g, '');
  await expect.poll(() => contentOf('short')).toBe(contentOf('whole'));
});
