/*
 * Asks the assistant what the start page offers and checks the replies against patterns. The table
 * of answers pairs text keys with patterns; the tests look a key up in English, French or Japanese
 * and send that text in a talk. Other tests follow the offers below answers, or ask as somebody
 * who lacks the app with the answer. They share one variable for the sample company: each test
 * opens its own, and afterEach closes it. Where the day matters, the clock is set before the
 * company is opened.
 */
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import english from '#i18n/languages/en.ts';
import french from '#i18n/languages/fr-CA.ts';
import japanese from '#i18n/languages/ja.ts';
import { QuerySuggestionsRequestSchema } from '#schemas/conversation.ts';
import { Connections } from '../apps/connections.ts';
import { suggestQuestions } from './suggest-questions.ts';
import { openSampleCompany, Talk } from './testing/talk.ts';

/**
 * Where both a key and the same key with “_text” at its end exist, Sent keeps only the longer one.
 * The table of answers is a Record over Sent without the stack names, so a new offer that has no
 * pattern there fails the type check.
 */
type Text = Extract<keyof typeof english, `smart_prompt_${string}`>;
/** Of some offers only the label is shown, and another text is sent. */
type Sent = { [Key in Text]: `${Key}_text` extends Text ? never : Key }[Text];
/** These are names for new stacks. */
type StackName = `smart_prompt_${
  | 'articles'
  | 'customer_documents'
  | 'essential_files'
  | 'event'
  | 'new_colleague'
  | 'whole_project'}_text`;

/** What belongs to an answer, by the offer on the start page. Without an entry here nothing is offered. */
const answers: Readonly<Record<Exclude<Sent, StackName>, RegExp>> = {
  smart_prompt_abilities: /^I look things up/,
  smart_prompt_attention: /^This waits for you:[\s\S]+On your list:/,
  smart_prompt_budget: /€310,000 of its €420,000/,
  smart_prompt_busiest_discussion: /^Most was written in #[\s\S]+today\)/,
  smart_prompt_changed_documents: /^These documents have changed lately:/,
  smart_prompt_customer_wishes: /^Two customers asked for/,
  smart_prompt_customers: /customers/,
  smart_prompt_decisions_of_discussions: /^This was decided in your projects:/,
  smart_prompt_decisions_of_meeting: /^This came out of “.+\*\*Decided\*\*/s,
  smart_prompt_documents_for_meeting: /^These documents belong to your next meeting, “/,
  smart_prompt_documents_to_read: /^These documents belong to your next meeting, “/,
  smart_prompt_finished_tasks: /^Your team has finished this:/,
  smart_prompt_goals_of_projects: /^This is what your projects are for:/,
  smart_prompt_invitation_text: /^Here is an outline/,
  smart_prompt_latest_document: /^The latest document is “.+ \[1\]/s,
  smart_prompt_latest_presentation: /^These are the latest presentations .+kickoff/s,
  smart_prompt_longest_discussion: /^Most was written in #/,
  smart_prompt_meeting_agenda: /^This could be the agenda of “.+Who does what/s,
  smart_prompt_messages_waiting: /^These messages wait for your answer:\n\n- “Question about/,
  smart_prompt_missed_meetings: /^This was said in the last meetings/,
  smart_prompt_most_important_project: /^\*\*Tidewatch dashboard\*\*/,
  smart_prompt_moved_deadline_text: /^Here is an outline/,
  smart_prompt_new_proposal_text: /^Here is an outline/,
  smart_prompt_next_meeting: /^[^\n]+, [^\n]+ at \d+:\d+.+To talk about/s,
  smart_prompt_next_steps: /^This comes next in your projects:/,
  smart_prompt_next_task: /^You have 2 open tasks:/,
  smart_prompt_notes_of_meeting_text: /^These are the notes of “/,
  smart_prompt_oldest_tasks: /^Nobody has touched these open tasks/,
  smart_prompt_open_points_of_meeting: /^This is still open from “/,
  smart_prompt_open_tasks: /^These tasks are open in your projects:.+in progress/s,
  smart_prompt_people_of_meetings: /people are in your.+- \*\*\p{L}+ \p{L}+\*\*, \p{L}+/su,
  smart_prompt_plans: /^These are the plans of your projects:/,
  smart_prompt_price_documents: /keep their price until/,
  smart_prompt_progress_of_projects: /\*\*: 1 of 4 tasks done/,
  smart_prompt_project_changes: /^This is new in your projects since Monday:/,
  smart_prompt_project_experts: /^These have written most about Tidewatch dashboard:/,
  smart_prompt_project_plan_text: /^Here is an outline/,
  smart_prompt_project_risks: /^This could hold up your projects:/,
  smart_prompt_promised_tasks: /^You have 2 open tasks:/,
  smart_prompt_recordings: /^This was said in the last meetings/,
  smart_prompt_takeaways_of_meeting: /^This came out of “/,
  smart_prompt_team_update_text: /^Here is an update on your projects/,
  smart_prompt_topics_of_meetings: /^This was said in the last meetings/,
  smart_prompt_what_blocks_tasks: /^This could hold up your projects:/,
  smart_prompt_what_happened_while_away: /^This is new in your projects this week:/,
  smart_prompt_what_happened_yesterday: /^This is new in your projects yesterday:/,
  smart_prompt_work_of_colleagues: /^Your colleagues work on this:/,
};
/**
 * Object.entries gives the keys back as plain strings; the cast restores their type, so that they
 * can index the texts of a language.
 */
const offers = Object.entries(answers) as [Sent, RegExp][];

/** Each day of the week has other meetings and news. A morning, so that something of the day is left. */
const days = ['2027-01-04T08:00Z', '2027-01-07T08:00Z', '2027-01-09T08:00Z'];

let company: Awaited<ReturnType<typeof openSampleCompany>>;
// Only Date is faked, so real timers still run while a test awaits something. The faked time
// stands still until a test moves it.
beforeEach(() => vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => {
  company.close();
  vi.useRealTimers();
});

/**
 * The key doesn't choose the question; it only decides whether the talk is in writing mode, by its
 * ending. Tests that bring their own text pass “_text” or an empty string for that. Each call
 * starts a new talk, so no question sees an earlier one.
 */
const ask = (person: string, text: string, key: string) =>
  new Talk(company.contextOf(`account-${person}`)).ask(
    text,
    key.endsWith('_text') ? ['write'] : [],
  );

it.each(days)('what the start page offers is answered to the point on %s', async (day) => {
  vi.setSystemTime(day);
  company = await openSampleCompany();
  // Mismatches are collected instead of failing at the first one, so a single run shows each wrong
  // offer with its question and the text that came back.
  const wrong = offers.flatMap(([key, expected]) => {
    const { text } = ask('maya-lindqvist', english[key], key);
    return expected.test(text) ? [] : { asked: english[key], text };
  });
  expect(wrong).toEqual([]);
});

it('the same questions get the same answers in other languages, in their words', async () => {
  vi.setSystemTime(days[0] ?? '');
  company = await openSampleCompany();
  const wrong = offers.flatMap(([key]) =>
    [french, japanese].flatMap((texts) => {
      // French and Japanese are each compared with English, asked by the same person at the same
      // time. The text has to differ from the English one; where there is a draft, that has to
      // differ too, which catches a translated introduction above an English draft.
      const { text, draft, cited } = ask('maya-lindqvist', texts[key], key);
      const inEnglish = ask('maya-lindqvist', english[key], key);
      const isSame = cited?.join() === inEnglish.cited?.join();
      // Answers that only quote begin with a quote.
      const isSaid = text !== inEnglish.text && (!draft || draft !== inEnglish.draft);
      return isSame && isSaid ? [] : { asked: texts[key], text };
    }),
  );
  expect(wrong).toEqual([]);
});

it.each([
  'maya-lindqvist',
  'elise-gagnon',
  'haruka-ishida',
  'yara-mansour',
  // Has connected nothing.
  'imani-clarke',
])(
  'whatever is offered to %s has an answer, also what is offered below answers',
  async (person) => {
    vi.setSystemTime(days[1] ?? '');
    company = await openSampleCompany();
    const context = company.contextOf(`account-${person}`);
    // Shared by the whole walk: a text that several answers offer is asked once, and answers that
    // offer each other can't send the walk round in circles.
    const asked = new Set<string>();
    const refused: object[] = [];
    // Starting with 2 levels, this asks the offer itself, then its follow-ups, then theirs, and
    // stops there. A refusal and an empty text both count as no answer.
    const follow = (talk: Talk, text: string, levels: number) => {
      if (asked.has(text)) return;
      asked.add(text);
      const answer = talk.ask(text);
      if (answer.isRefusal || !answer.text) refused.push({ text, answer: answer.text });
      if (levels === 0) return;
      for (const next of answer.followUps ?? []) follow(talk.fork(), next, levels - 1);
    };
    const request = create(QuerySuggestionsRequestSchema);
    for (const { text = '' } of await suggestQuestions(request, context)) {
      follow(new Talk(context), text, 2);
    }
    // Without this, a start page that offers nothing would pass, because the list of refusals
    // would be empty too.
    expect(asked.size).toBeGreaterThan(10);
    expect(refused).toEqual([]);
  },
);

it('who has connected nothing is answered from the files of the team', async () => {
  vi.setSystemTime(days[0] ?? '');
  company = await openSampleCompany();
  // The filter keeps the keys whose answer is a refusal, so a failure names exactly the offers
  // that went wrong.
  const refused = [
    'smart_prompt_abilities',
    'smart_prompt_goals_of_projects',
    'smart_prompt_decisions_of_discussions',
    'smart_prompt_next_steps',
    'smart_prompt_changed_documents',
    'smart_prompt_recordings',
    'smart_prompt_price_documents',
  ].filter((key) => ask('imani-clarke', english[key as Sent], key).isRefusal);
  expect(refused).toEqual([]);
});

it('who has no calendar gets an outline for the notes of a meeting, not those of a meeting of others', async () => {
  vi.setSystemTime(days[0] ?? '');
  company = await openSampleCompany();
  const { draft } = ask('imani-clarke', english.smart_prompt_notes_of_meeting_text, '_text');
  // The placeholder in the heading, where the title of a real meeting would stand, shows that this
  // is an outline.
  expect(draft).toMatch(/^# \[Meeting\]: notes/);
  const inFrench = ask('imani-clarke', french.smart_prompt_notes_of_meeting_text, '_text');
  expect(inFrench.draft).toMatch(/^# \[Réunion\].+Décidé.+\[Nom\]/s);
});

it.each([
  [
    'Who knows most about batteries?',
    /^These have written most about batteries:\n\n- \p{L}+ \p{L}+, /u,
  ],
  [
    'À qui demander pour la certification ?',
    /^Voici qui a le plus écrit sur .+\n\n- Samuel Adeyemi, /,
  ],
  ['価格に一番詳しい人は誰ですか？', /最も多く書いた人：\n\n- Oliver Ashworthさん、/],
])('who looks for somebody to ask is told names: %s', async (text, expected) => {
  // No day is set here, so the clock stands at the time of the run, and the expected names have to
  // hold on any date.
  company = await openSampleCompany();
  expect(ask('imani-clarke', text, '').text).toMatch(expected);
});

it('a shorter draft stays in its language, with what is to be filled in', async () => {
  company = await openSampleCompany();
  // Both requests go through one talk, because the second only says “shorten” and needs the draft
  // of the first.
  const talk = new Talk(company.contextOf('account-elise-gagnon'));
  talk.ask(french.smart_prompt_moved_deadline_text, ['write']);
  const { draft } = talk.ask('Raccourcir', ['write']);
  // The bracketed date has to survive the shortening, as the user still has to fill it in, and so
  // does the French closing.
  expect(draft).toMatch(/\[nouvelle date\].+Merci de votre patience\.\s+Cordialement/s);
});

it('nobody hears that nothing is new when documents have changed', async () => {
  // This day is a Saturday, and the person who asks has connected no apps.
  vi.setSystemTime(days[2] ?? '');
  company = await openSampleCompany();
  const { text } = ask('imani-clarke', english.smart_prompt_project_changes, '');
  expect(text).toMatch(/^These documents have changed lately:/);
});

it('who lacks the app with the answer is offered it, instead of words about something else', async () => {
  vi.setSystemTime(days[0] ?? '');
  company = await openSampleCompany();
  const questions = {
    'Who leads Harbor Buoy 2?': 'notion',
    'What are the risks of Harbor Buoy 2?': 'notion',
    // Nobody can tell whether something waits who can't see it.
    'What needs my attention today?': 'gmail',
    'What should I work on next?': 'jira',
  };
  for (const [question, app] of Object.entries(questions)) {
    expect(ask('imani-clarke', question, '').missingApps).toContain(app);
    // The same question from somebody who has the apps must not ask for any, so the offer depends
    // on the person and not on the wording.
    expect(ask('maya-lindqvist', question, '').missingApps).toBeUndefined();
  }
  new Connections(company.contextOf('account-imani-clarke')).add('gmail');
  // Moves the clock past the first sync of the new app, during which offerApps would only say that
  // it is still reading. After that jira alone is missing, so the text speaks of tasks and of one
  // app.
  vi.setSystemTime(Date.now() + 60_000);
  const answer = ask('imani-clarke', 'What needs my attention today?', '');
  expect(answer).toMatchObject({
    text: expect.stringMatching(/Your tasks are in an app/),
    missingApps: ['jira'],
  });
});

it.each([
  ['imani-clarke', 'is now connected', /^I am reading/, /^[^\n]+, [^\n]+ at \d+:\d+/],
  ['simon-achterberg', 'est maintenant connecté', /^I am reading/, /^[^\n]+, [^\n]+ at \d+:\d+/],
])(
  'whoever connects the calendar that an answer asks for gets that answer: %s',
  async (person, told, soon, then) => {
    vi.setSystemTime(days[0] ?? '');
    company = await openSampleCompany();
    const context = company.contextOf(`account-${person}`);
    // Cards are added only if canDraw allows it for the question, so this talk names the connector
    // card as a component.
    const talk = new Talk(context, ['flair.component.connector_card.v1']);
    const wanted = english.smart_prompt_next_meeting;
    const { cards = [] } = talk.ask(wanted);
    expect(cards.map(({ fallback }) => fallback?.text)).toEqual([
      'Google Calendar',
      'Outlook Calendar',
    ]);
    new Connections(context).add('outlook_calendar');
    // The report is swapped for the question asked before it, which is why the follow-up is that
    // question and not the report.
    expect(talk.ask(`Outlook Calendar ${told}`)).toMatchObject({
      text: expect.stringMatching(soon),
      followUps: [wanted],
    });
    vi.setSystemTime(Date.now() + 10_000);
    // By now the history also holds the first report. It is skipped, so the meeting question is
    // answered at last, even where the report is in French and the question was in English.
    expect(talk.ask(`Outlook Calendar ${told}`).text).toMatch(then);
  },
);
