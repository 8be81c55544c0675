/*
 * Asks a running assistant what people ask in a working day, and checks the text, the cited titles
 * and the draft of the last answer. The tests share one cloud, which is started before them and
 * closed after them. Their questions go through talkAs, which sends them one by one and hands the
 * conversation on from each answer to the next question. The tests of intoEnglish and of the
 * offered phrases call those functions directly, without a request.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { createClient } from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-node';
import { afterAll, beforeAll, expect, it } from 'vitest';
import {
  type ConversationStreamResponse,
  Conversations,
  type DocumentInfoSchema,
  type SearchParamsSchema,
} from '#schemas/conversation.ts';
import { connectAs, signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';
import { intoEnglish } from './into-english.ts';
import { phrases } from './languages/phrases.ts';
import { fromEnglish, offeredInEnglish } from './languages/translate.ts';

let cloud: Cloud;
let accessToken: string;
beforeAll(async () => {
  cloud = await startCloud();
  // The parentheses are needed: a statement that begins with a brace would be read as a block, not
  // as an assignment to the variable above.
  ({ accessToken } = await signIn(cloud));
});
afterAll(() => cloud.close());

/** Each question goes on with the chat, as people do. */
const talk = (...questions: readonly string[]) => talkAbout([], ...questions);

const talkAbout = (
  attachments: MessageInitShape<typeof DocumentInfoSchema>[],
  ...questions: readonly string[]
) => talkAs(accessToken, attachments, questions);

/**
 * Only the answer to the last question is returned. Those before it matter through what they leave
 * in the conversation: its id, its messages and perhaps a draft. The same attachments and search
 * parameters go with each question.
 */
async function talkAs(
  token: string,
  attachments: MessageInitShape<typeof DocumentInfoSchema>[],
  questions: readonly string[],
  searchParams?: MessageInitShape<typeof SearchParamsSchema>,
) {
  const authorization = `Bearer ${token}`;
  const baseUrl = `${cloud.origin}/web-grpc/2`;
  const client = createClient(
    Conversations,
    createGrpcWebTransport({ baseUrl, httpVersion: '1.1' }),
  );
  let last: ConversationStreamResponse | undefined;
  for (const text of questions) {
    // Before the first question there is no answer yet, so both are undefined and the request
    // starts a new conversation.
    const { conversationId, messages: history } = last ?? {};
    const markdownContent = last?.draft?.content;
    // Once an answer has brought a draft, the next question goes to the agent "write" along with
    // the text of that draft. This is how a wish such as another tone reaches the draft.
    const agentIds = markdownContent ? ['write'] : [];
    // JSON.stringify leaves out what is undefined, so without a draft this is "{}".
    const agentPayload = JSON.stringify({ markdownContent });
    const userMessage = { text, agentIds, attachments, agentPayload };
    const request = { conversationId, history, userMessage, searchParams };
    const answers = client.getConversationResponse(request, { headers: { authorization } });
    // Each snapshot replaces the one before, so the last one of the stream counts. A stream
    // without any would leave the answer to the previous question here.
    for await (const snapshot of answers) last = snapshot;
  }
  const type = last?.messages.at(-1)?.messageType;
  // Any other kind of message gives an empty text and no sources, so that a test fails at its
  // comparison and not at a missing field.
  const { text = '', cited = [] } = type?.case === 'assistantMessage' ? type.value : {};
  return { text, cited: cited.map(({ title }) => title), draft: last?.draft?.content };
}

// The questions of a row are asked in one chat, in their order; text and cited are about the last
// answer.
it.each<[questions: string[], text: RegExp, cited: string | undefined]>([
  [
    ['What did Maya say about the launch?'],
    /^Maya .+ wrote:[\s\S]+“The launch is on/,
    'Maya Lindqvist',
  ],
  [
    ['Summarize Harbor Buoy 2 for the board'],
    /^\*\*Harbor Buoy 2\*\*: Ship a buoy/,
    'Harbor Buoy 2: plan',
  ],
  [
    ['Who owns the budget?', 'Where is that from?'],
    /- Company budget: plan \[1\]/,
    'Company budget: plan',
  ],
  [['Who owns the budget?'], /^Oliver Ashworth leads/, 'Company budget: plan'],
  [['Who owns the budget?', 'How much is it?'], /^The draft .+ €6\.4 million/, undefined],
  [['What is new in Atlas?', 'What are the risks?'], /Small customers|invoices/, undefined],
  [
    ['What is new about the antenna?', 'And who leads Atlas pricing?'],
    /^Oliver Ashworth/,
    undefined,
  ],
  [
    ['What could go wrong with Harbor Buoy 2?'],
    /^This could go wrong with Harbor Buoy 2:\n\n- The probe has a single supplier/,
    'Harbor Buoy 2: plan',
  ],
  // Who says its name says nothing of the antenna.
  [['Why did the antenna of Harbor Buoy 2 move?'], /^The antenna moved[^\n]+$/, 'Ethan Brooks'],
  [['What did Mei say about Harbor Buoy 2?'], /“Battery life in the cold chamber/, undefined],
  [['harbr boy batery'], /^I looked for “harbor buoy battery”/, undefined],
  [['What did Kenji write in Slack about the dam?'], /in #customer-northern: “Two/, 'Kenji Mori'],
  [
    ['When is my next meeting about pricing?'],
    /^\*\*Atlas pricing decision\*\* /,
    'Atlas pricing decision',
  ],
  [['Who is Kenji Mori?'], /Field Engineer/, 'Northern Utilities rollout: plan'],
  [['Summarize my week'], /\*\*Tidewatch dashboard\*\*: /, undefined],
  [['What needs my attention today?'], /^This waits for you:[\s\S]+On your list: /, undefined],
  [['Prepare me for my next meeting'], /\*\*To talk about\*\*/, undefined],
  [
    [
      'Prepare me for “Atlas pricing decision”\n\nTitle: "Atlas pricing decision"\nAttendees:\n- the team',
    ],
    /^Atlas pricing decision, /,
    undefined,
  ],
  [['Me mettre au courant'], /\*\*Tidewatch dashboard\*\*: /, undefined],
  [['Tell me about quantum computing'], /^I found nothing about “quantum computing”/, undefined],
])('%j is answered from what is found', async (questions, text, cited) => {
  const answer = await talk(...questions);
  expect(answer.text).toMatch(text);
  // A row with undefined leaves the sources unchecked. It doesn't say that there are none.
  if (cited) expect(answer.cited).toContain(cited);
});

it.each([
  [
    'elise.gagnon',
    'Qu’est-ce qui demande mon attention aujourd’hui?',
    /^Voici ce qui vous attend\s:/,
  ],
  [
    'elise.gagnon',
    'Cherchez les décisions passées sur nos prix',
    /^Voici ce qui a été décidé pour Atlas pricing\s:[\s\S]+keep their price/,
  ],
  ['elise.gagnon', 'What needs my attention today?', /^This waits for you:/],
  // How many are left depends on the hour.
  [
    'elise.gagnon',
    'Quelles réunions ai-je aujourd’hui ?',
    /^(?:Voici ce que contient votre calendrier|Vous n’avez plus|\*\*).*aujourd’hui/,
  ],
  ['elise.gagnon', 'Où en est la bouée?', /^\*\*Harbor Buoy 2\*\*/],
  [
    'elise.gagnon',
    'Qu’est-ce qu’Oliver a dit sur le budget ?',
    /^Oliver Ashworth a écrit\s:\n\n- .+ par courriel\s: «/,
  ],
  ['haruka.ishida', '来週の会議を教えて', /^予定表の内容（来週）：/],
  ['haruka.ishida', '私のタスクは何ですか', /^残っているタスク/],
  ['haruka.ishida', '予算の担当は誰？', /^Oliver Ashworthさんが Company budget の責任者です/],
  ['haruka.ishida', 'Atlas pricing は誰が担当していますか？', /^Oliver Ashworth/],
  ['haruka.ishida', '現在の目標の概要を教えてください', /^プロジェクトの目的：/],
  [
    'haruka.ishida',
    '次の会議に関係する文書はどれですか？',
    /^次の会議「Tidewatch design critique」（.+ \d+:\d+）に関係する文書：\n\n- \*\*Tidewatch dashboard: plan/,
  ],
])(
  '%s asks what Vesk offers, and is answered in the same language: %s',
  async (user, question, text) => {
    // This token hides the shared one, so that the user of the row asks. The meetings and tasks in
    // the answer are then those of that person.
    const { accessToken } = await signIn(cloud, `${user}@brightwater.example`);
    expect((await talkAs(accessToken, [], [question])).text).toMatch(text);
  },
);

// The English keeps what can be looked up and may drop the rest: "mardi à 10 h 30" becomes "on
// Tuesday" without the hour, and the reason for an e-mail is lost. What has no pattern of its own
// may end as bare words, such as "sensors pricing". A negated wish must begin with "Never", so
// that it isn't taken for the wish itself.
it.each([
  ['Est-ce que j’ai une réunion cet après-midi ?', 'What meetings do I have today?'],
  ['Suis-je libre mardi à 10 h 30 ?', 'Am I free on Tuesday?'],
  ['Écris un courriel à Daniel au sujet d’Atlas', 'Write an e-mail to Daniel about Atlas'],
  ['Qu’est-ce qui a changé depuis lundi ?', 'What happened since Monday?'],
  ['今日の午後、会議はある？', 'What meetings do I have today?'],
  ['明後日の午後3時は空いてる？', 'Am I free the day after tomorrow?'],
  ['マヤさんとの次の会議はいつ？', 'When is my next meeting with Maya?'],
  ['Atlasについてダニエルさんにメールを書いて', 'Write an e-mail to Daniel about Atlas'],
  ['予算はいくらですか', 'How much is budget?'],
  ['来週の金曜日の予定は？', 'What meetings do I have next week?'],
  ['来週の月曜日に予定はありますか？', 'What meetings do I have next week?'],
  ['１月５日（火）の午後は空いていますか？', 'Am I free on January 5?'],
  ['取引先へのお礼の手紙を書いてください', 'Write an e-mail'],
  ['先週決まったことをまとめて', 'What was decided last week?'],
  ['Et le 1er février?', 'What meetings do I have on February 1?'],
  ['Résume la dernière réunion', 'List the takeaways of my last meeting'],
  ['Est-ce que le budget a été approuvé?', 'What was decided about budget?'],
  ['明日は誰と会議がありますか？', 'What meetings do I have tomorrow?'],
  ['ダニエルさんのメールアドレスを教えて', 'Who is Daniel?'],
  ['1月7日の会議の準備をして', 'Prepare me for my meeting on January 7'],
  ['Ajoute que la réunion a lieu mardi', 'Add that la réunion a lieu mardi'],
  ['Remplace Daniel par Maya', 'Replace Daniel with Maya'],
  ['火曜日に会いましょうと追加して', 'Add that 火曜日に会いましょう'],
  ['予算についてダニエルさんに手紙を書いて', 'Write an e-mail to Daniel about budget'],
  ['Prépare ma prochaine réunion', 'Prepare me for my next meeting'],
  ['Écris une lettre d’excuses aux clients au sujet d’Atlas', 'Write an e-mail about Atlas'],
  ['センサーの価格', 'sensors pricing'],
  ['Écris un courriel à Haruka pour reporter la réunion de demain', 'Write an e-mail to Haruka'],
  ['Quelles tâches Haruka doit-elle faire?', 'What is Haruka working on?'],
  ['Qu’a dit Maya sur Atlas hier?', 'What did Maya say about Atlas yesterday?'],
  ['Annule la réunion de demain', 'Cancel my meeting'],
  ['エリーズさんに納品が遅れると伝えるメールを書いて', 'Write an e-mail to Élise'],
  ['チームのタスクを教えて', 'What are the tasks of the team?'],
  ['Atlas以外のリスクは？', 'What are the risks of my projects except Atlas?'],
  ['Écris un courriel formel à Oliver sur le budget', 'Write an e-mail to Oliver about budget'],
  ['Crée un dossier Réunions', 'Create a folder called "Réunions"'],
  ['リスクについての段落を追加して', 'Add a paragraph about risks'],
  ['このフォルダーを片付けないでください', 'Never'],
  ['Ne résume pas ce dossier', 'Never résume pas ce dossier'],
  ['このフォルダーを整理して、a.mdはそのままにして', 'Tidy up this folder except a.md'],
  ['Rangez ce dossier, mais laissez a.md', 'Tidy up this folder except, mais laissez a.md'],
  ['明日の会議を延期して', 'Cancel my meeting'],
  // Nothing in it could be looked up.
  ['1月5日のことを', '1月5日のことを'],
])('%s', (question, english) => {
  // The comparison is exact, also for the last row, where the question must come back unchanged.
  expect(intoEnglish(question)).toBe(english);
});

// The sentence has 44 characters, so 4,000 of them make a text of 176,000, full of days and hours
// that could each begin a match.
it('a long text in another language is no riddle', { timeout: 20_000 }, () => {
  // Without a limit, this takes minutes.
  const report = 'La réunion de lundi et mardi à 9 h et 10 h, '.repeat(4000);
  // Only the beginning is checked: it must still be French.
  expect(intoEnglish(report)).toMatch(/^La /);
});

it('a meeting is found by its day and by who comes', async () => {
  // Another day than today, whose meetings may be over.
  const day = new Date().getUTCDay() === 2 ? 'Thursday' : 'Tuesday';
  // The question names an hour, but the heading of the answer names just the day.
  const { text } = await talk(`Am I free on ${day} at 10:30?`);
  expect(text).toMatch(new RegExp(`^This is in your calendar on ${day}:`));
  // Three weeks ahead, then moved to the Wednesday of that week: a Saturday (6) goes back three
  // days, a Sunday (0) goes on by three. The date is therefore 18 to 24 days away, near enough to
  // be understood without its year.
  const date = new Date(Date.now() + 21 * 24 * 60 * 60_000);
  // No weekend.
  date.setUTCDate(date.getUTCDate() + 3 - date.getUTCDay());
  // The date was moved in UTC and has to be named in UTC. In the zone of a machine further west,
  // it could be the day before.
  const named = new Intl.DateTimeFormat('en', { month: 'long', day: 'numeric', timeZone: 'UTC' });
  const onDate = `on ${named.format(date)}`;
  const atDate = await talk(`Am I free ${onDate}?`);
  expect(atDate.text).toMatch(new RegExp(`^This is in your calendar ${onDate}:`));
  const { text: prepared } = await talk(`Prepare me for my meeting on ${day}`);
  // The sample calendar needs a fitting meeting on both days that the test may choose, or it fails
  // on some days of the week only.
  expect(prepared).toMatch(day === 'Tuesday' ? /^Tidewatch/ : /^Atlas pricing/);
  // The dot matches no line break and there is no "m" flag, so the whole answer has to be one
  // line: a single meeting with its source.
  expect((await talk('When is my next meeting with Oliver?')).text).toMatch(/^\*\*.+ \[1\]$/);
  // She has a customer call, and none with Callum.
  expect((await talk('When is my meeting with Callum?')).text).toMatch(/^There is no such meeting/);
  expect((await talk('Cancel tomorrow’s meeting')).text).toMatch(/^I can’t do that/);
});

it('what the assistant offers to ask next is understood in each language', () => {
  expect(fromEnglish('Who leads it?', 'ja')).toBe('責任者は誰ですか？');
  for (const [english] of phrases) {
    // One name stands in for each placeholder, and has to survive the way into the other language
    // and back.
    const said = english.replace(/\{\w+\}/g, 'Atlas');
    for (const language of ['fr', 'ja'] as const) {
      // Two different phrases can't share a translation in one language: the way back would give
      // the same English for both, and one of them would fail here.
      expect(offeredInEnglish(fromEnglish(said, language))).toBe(said);
    }
  }
});

it('a folder stands for the files in it, also for those that were just put there', async () => {
  const client = await connectAs(cloud);
  await client.callRoute('filesUpload', {
    path: '/Tides/2027/Farrow Point.txt',
    contents: 'High water comes at noon.',
    mode: { '.tag': 'overwrite' },
  });
  // The id of the folder is sent, not that of the file. The title in the answer shows that the
  // file was found through it.
  const { result } = await client.callRoute('filesGetMetadata', { path: '/Tides' });
  const answer = await talkAbout([{ uuid: result.id ?? '' }], 'When does high water come?');
  expect(answer).toMatchObject({
    text: 'High water comes at noon. [1]',
    cited: ['Farrow Point.txt'],
  });
});

it('files of earlier questions are no hindrance to ask about something else', async () => {
  const tides = { uuid: 'tides', title: 'tides.txt', body: 'The station measures hourly.' };
  const measuring = ['How often does the station measure?', 'Who leads Atlas pricing?'];
  // The second question names something else and finds nothing in the file, so the file is set
  // aside and the plan is cited.
  expect((await talkAbout([tides], ...measuring)).cited).toEqual(['Atlas pricing: plan']);
  // The file comes along with the third question again, so setting it aside for one question must
  // not lose it for the next.
  const back = await talkAbout([tides], ...measuring, 'How often does the station measure?');
  expect(back.cited).toEqual(['tides.txt']);
});

it('who narrows the search is answered from nothing else', async () => {
  const offer = { uuid: 'offer', title: 'offer.txt', body: 'The price for Acme is 4711 euros.' };
  const [price, lead] = ['What is the price for Acme?', 'Who leads Atlas pricing?'];
  // The question about the price goes first each time, so the offer is already a file of an
  // earlier question when the last one is asked.
  const ask = (target: 'noSearch' | 'webSearch', files: (typeof offer)[], question: string) =>
    talkAs(accessToken, files, [price, question], { searchTarget: { case: target, value: {} } });
  expect(await ask('noSearch', [offer], price)).toMatchObject({ cited: ['offer.txt'] });
  // The same question cites the plan of Atlas pricing in the test above. With "noSearch", the
  // files at hand stay the only sources, even if they don't help.
  expect(await ask('noSearch', [offer], lead)).toMatchObject({
    text: expect.stringContaining('Your sources say nothing'),
    cited: [],
  });
  // Without files, neither target leaves anything to answer from, so the answer names the setting
  // to change.
  for (const target of ['noSearch', 'webSearch'] as const) {
    const { text, cited } = await ask(target, [], lead);
    // Text and sources are compared as a pair, so that a failure shows both.
    expect([text, cited]).toEqual([expect.stringMatching(/choose “All content”/i), []]);
  }
  // Beside a draft, too.
  const letter = 'Write a letter about the price for Acme';
  // Without "as const", the case would be of type string and not fit the search parameters.
  const narrowed = { searchTarget: { case: 'noSearch', value: {} } } as const;
  const { text } = await talkAs(accessToken, [offer], [letter, lead], narrowed);
  expect(text).toContain('Your sources say nothing');
});

// A line answers as it stands, without its list sign. A row of a table needs the head of its
// column to be understood, hence "Price" in the last answer.
it.each([
  ['Small: €49\nLarge: €249', 'Large: €249. [1]'],
  ['- **Small**: 49 EUR\n- **Large**: 249 EUR', '**Large**: 249 EUR. [1]'],
  ['| Plan | Price |\n| --- | ---: |\n| Small | €49 |\n| Large | €249 |', 'Large: Price €249. [1]'],
])(
  'a price list that came with an earlier question answers before all others: %j',
  async (list, text) => {
    const prices = { uuid: 'prices', title: 'Prices.md', body: `# Price list\n\n${list}` };
    // "Summarize it" makes the list a file of an earlier question. The next question has no word
    // that refers back to it, so the list stays only because the answer is found in it.
    const answer = await talkAbout([prices], 'Summarize it', 'How much is the Large plan?');
    expect(answer).toMatchObject({ text, cited: ['Prices.md'] });
  },
);

it('spreadsheets are read as people make them: with a title, notes, gaps and a total below', async () => {
  // The total follows a blank line and still belongs to the columns above. "Goals" begins another
  // table, whose first column has no name.
  const body = [
    'Results\nQuarterly report\n\nRegion,2025,2026,Comment\nNorth,0012000,-5,late\nSouth,,300',
    'Total,1200,295',
    'Goals\n,Units\nNorth,77',
  ].join('\n\n');
  const report = { uuid: 'report', title: 'report.xlsx', body };
  const { text } = await talkAbout([report], 'What about North?');
  // Cells are given as they were written: 0012000 keeps its zeros.
  expect(text).toContain('North: 2025 0012000, 2026 -5, Comment late');
  // North has a row in both tables, and each is read with the columns of its own table.
  expect(text).toContain('North: Units 77');
  expect((await talkAbout([report], 'What is the total?')).text).toBe(
    'Total: 2025 1200, 2026 295. [1]',
  );
});

// Cells of Word files are parted by tabs. "Owner" and "Ann Lee" are no head for the row below, so
// 1200 stands without a name. In the PDF only spaces part the words, so the line is quoted whole.
// Neither "incl." nor "U.S." may end a sentence.
it.each([
  [
    'report.docx',
    'Sales\n\nRegion\tUnits\tPlan\nNorth\t1200\t-5',
    'North: Units 1200, Plan -5. [1]',
  ],
  ['report.docx', 'Owner\tAnn Lee\nNorth\t1200', 'North: 1200. [1]'],
  ['report.md', 'North **excluded** VAT.', 'North **excluded** VAT. [1]'],
  [
    'report.md',
    'North pays €5 (incl. 20% VAT) in the U.S. market.',
    'North pays €5 (incl. 20% VAT) in the U.S. market. [1]',
  ],
  ['report.pdf', 'Region Units Plan\nNorth 1200 -5%\nSouth 3 4', 'North 1200 -5%. [1]'],
])('tables and short lines of documents answer, too: %s %j', async (title, body, text) => {
  const answer = await talkAbout([{ uuid: 'report', title, body }], 'What about North?');
  expect(answer.text).toBe(text);
});

it('a table of thousands of rows that all fit holds nobody up', { timeout: 20_000 }, async () => {
  const rows = Array.from({ length: 20_000 }, (_, row) => `A${row};${row / 2} €`);
  const body = ['Order;Sum', ...rows].join('\n');
  const orders = { uuid: 'orders', title: 'orders.csv', body };
  // Order A9136 has the sum 4568 (9136 / 2), and A14568 ends in the same digits. Neither may
  // answer in place of A4568, whose sum is 4568 / 2 = 2284.
  const { text } = await talkAbout([orders], 'What about order A4568?');
  // Another one costs as much as the number of this one.
  expect(text).toBe('A4568: Sum 2284 €. [1]');
});

it('words that only begin alike mean different things', async () => {
  // "Rise" and "risks" share their first three letters, so a loose match would bring up the first
  // sentence. The right one doesn't have the word at all: it is found by the heading above it.
  const body = 'Costs did not rise.\n\n## Risks\n\nThe supplier may be late.';
  const report = { uuid: 'report', title: 'report.md', body };
  const { text } = await talkAbout([report], 'What are the risks?');
  expect(text).toBe('The supplier may be late. [1]');
});

it('a summary is of what is named', async () => {
  const { draft } = await talk('Write a summary of the company budget as a document');
  // A document begins with a heading, while the e-mail in the next test begins with its subject in
  // bold and a greeting.
  expect(draft).toMatch(/^# The company budget\n[\s\S]+€6\.4 million/);
});

it('a draft gets another tone, and keeps what it says', async () => {
  const wish = 'Write an e-mail to Oliver about the budget';
  const { draft = '' } = await talk(wish);
  expect(draft).toMatch(/^\*\*The budget\*\*\n\nHello Oliver,[\s\S]+€6\.4 million[\s\S]+Maya$/);
  const analytical = await talk(wish, 'Rewrite to be more analytical');
  // This tone makes list items and sets the amount in bold. Both have to go again for the neutral
  // draft below.
  expect(analytical.draft).toMatch(/\n- .+\*\*€6\.4 million\*\*/);
  const plain = await talk(wish, 'Rewrite to be more analytical', 'Rewrite to be more neutral');
  expect(plain.draft).toBe(draft);
  const tones = ['analytical', 'persuasive', 'narrative', 'instructional', 'neutral'];
  // Each rewrite starts from the text that the one before has left, with "neutral" at the end. A
  // tone that loses or rewords something for good therefore shows in the last comparison.
  const back = await talk(wish, ...tones.map((tone) => `Rewrite to be more ${tone}`));
  expect(back.draft).toBe(draft);
});
