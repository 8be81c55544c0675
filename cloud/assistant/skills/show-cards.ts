/*
 * Answers some questions with a card: a chart, pictures, a form or a request to confirm. A table
 * pairs patterns with functions that build a component and a text; showCards walks it in order and
 * takes the first card that has content and that the client can draw. toCard wraps the component
 * in an envelope with an id, a type URI and a fallback text. When the user presses a button,
 * answerAction finds that envelope in the history by its id and replies to it. The functions that
 * look for documents share one search, limited to the apps that are connected.
 */
import { randomUUID } from 'node:crypto';
import type { MessageInitShape } from '@bufbuild/protobuf';
import { capitalize } from '#runtime/text/capitalize.ts';
import {
  ActionStyle,
  ChartType,
  ConfirmPromptDisplayKind,
  ConfirmPromptState,
  type FlairPayloadSchema,
  ValueFormat,
  XAxisKind,
} from '#schemas/flair.ts';
import { type SearchResult, SearchResultSchema } from '#schemas/search-result.ts';
import { fromTaggedJson } from '#schemas/tagged-json.ts';
import { appCatalogue } from '../../apps/app-catalogue.ts';
import { Connections } from '../../apps/connections.ts';
import type { RequestContext } from '../../request-context.ts';
import { toHit } from '../../search/search-hit.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import { people } from '../../workspace/people.ts';
import { projects } from '../../workspace/projects.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { CardInit, Question, Skill } from '../answer.ts';
import { tellDay, tellHour } from '../tell-time.ts';
import { wordsOf } from '../words.ts';

/**
 * The schema gives a union of case and value pairs. Removing the empty case leaves the names from
 * which type URIs are made.
 */
type Component = NonNullable<MessageInitShape<typeof FlairPayloadSchema>['component']>;
type ComponentName = NonNullable<Component['case']>;

/**
 * The text serves twice: as the answer itself and as the fallback inside the card.
 */
interface Shown {
  text: string;
  component: Component;
}

/** Answers that say more as a picture, a table or a question than in words. */
export const showCards: Skill = (question, context) => {
  for (const { asks, show } of cards) {
    // "The picture", or a chart of "the figures", means what is attached.
    if (question.message.attachments.length > 0 && ofTeam.has(show)) continue;
    // The card is built only after the pattern matches, so searches do not run for rows that do
    // not apply.
    const shown = asks.test(question.text) && show(question, context);
    // A row without a result, or with a card unknown to the client, does not end the search: a
    // later row may still match. “Show me pictures of the harbor” can thus end as plain search
    // results when no picture is found.
    if (!shown || !canDraw(question, shown.component.case)) continue;
    return { text: shown.text, cards: [toCard(shown.component, shown.text)] };
  }
  return undefined;
};

/** The user has pressed a button of a card. */
export const answerAction: Skill = ({ message, history }) => {
  const action = message.flairAction;
  if (!action) return undefined;
  // An answered card is sent again under the same id, so the history can hold several with it. The
  // last one has the current state.
  const shown = history
    .flatMap(({ messageType }) =>
      messageType.case === 'assistantMessage' ? messageType.value.flair : [],
    )
    .findLast(({ envelopeId }) => envelopeId === action.envelopeId);
  const component = shown?.payloadOrEmpty.value?.component;
  if (component?.case !== 'confirmPrompt') {
    // Only a question prompt declares secret fields. For other cards the list is empty and nothing
    // is held back.
    const questions = component?.case === 'questionPrompt' ? component.value.questions : [];
    // Nobody wants to read the code of the door here, nor wherever the answer is copied to.
    const isOpen = (key: string) => !questions.some(({ id, isSecret }) => isSecret && id === key);
    // For the questions of askQuestions, “when” with the value “Today” is repeated as “when:
    // Today”, while the value of “code” is left out. If nothing remains, the reply says “that”.
    const answers = action.params
      .filter(({ key }) => isOpen(key))
      .map(({ key, value }) => `${key}: ${value.value ?? ''}`);
    return { text: `Thank you. I go on with ${answers.join(', ') || 'that'}.` };
  }
  // Whatever is not “approve” counts as a refusal, so a new button needs a case of its own here.
  const isApproved = action.actionId === 'approve';
  const state = isApproved ? ConfirmPromptState.EXECUTE_SUCCESS : ConfirmPromptState.DENIED;
  const text = isApproved ? 'The meeting is in your calendar.' : 'Then there is no meeting.';
  // The title, the parameters and the buttons are carried over from the card in the history; only
  // the state and the result text change.
  const value = { ...component.value, state, resultText: text };
  // With the same id it takes the place of the question.
  return {
    text,
    cards: [{ ...toCard({ case: 'confirmPrompt', value }, text), envelopeId: action.envelopeId }],
  };
};

/**
 * Order decides between rows that match the same question, so the broad “find” and “show me” stand
 * last. The patterns carry no g flag, which would make test remember its position from one
 * question to the next.
 */
const cards: readonly {
  asks: RegExp;
  show(question: Question, context: RequestContext): Shown | undefined;
}[] = [
  { asks: /\b(chart|graph|diagram|how many (tasks|issues))\b/i, show: showChart },
  { asks: /\b(photos?|pictures?|images?)\b/i, show: showImages },
  { asks: /\b(videos?|recordings?)\b/i, show: showRecording },
  { asks: /\bconnect\b/i, show: offerConnection },
  { asks: /\b(schedule|arrange|set up) (a |the )?meeting\b/i, show: askToConfirm },
  { asks: /\bwhat (does|do|is|are) .+ (mean|stand for)\b/i, show: explainTerms },
  { asks: /\b(who is|contact)\b/i, show: chooseAmongPeople },
  { asks: /\b(help me plan|plan (a|my|our) )/i, show: askForDetails },
  { asks: /\bask me\b/i, show: askQuestions },
  { asks: /\b(find|show me|list) /i, show: showResults },
];

/** What they show is the team's. */
const ofTeam = new Set([showChart, showImages, showRecording, showResults]);

/** Whether the client can show such a card. */
export function canDraw({ cardTypes }: Question, name: ComponentName | undefined): boolean {
  // The client lists type URIs, not names, so the name is converted before it is compared. A
  // component without a case cannot be drawn.
  return name !== undefined && cardTypes.includes(typeUriOf(name));
}

/**
 * Each call makes a new envelope id. To replace a card that is already shown, the caller
 * overwrites the id, as answerAction does. The cast relies on the component having its case set.
 */
export function toCard(component: Component, text: string): CardInit {
  return {
    envelopeId: randomUUID(),
    typeUri: typeUriOf(component.case as ComponentName),
    payloadOrEmpty: { case: 'payload', value: { component } },
    fallback: { text },
  };
}

/**
 * Turns the camel case of the schema into snake case: “confirmPrompt” becomes
 * “flair.component.confirm_prompt.v1”. Clients are matched by this exact string.
 */
function typeUriOf(name: ComponentName): string {
  const schemaName = name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
  return `flair.component.${schemaName}.v1`;
}

function showChart(): Shown {
  // Names and both series are mapped from the same list in the same order, because a value belongs
  // to a project only by its position.
  const names = projects.map(({ name }) => name);
  return {
    text: 'These are the tasks of each project:',
    component: {
      case: 'chart',
      value: {
        title: 'Tasks by project',
        chartType: ChartType.SERIES,
        xLabel: 'Project',
        yLabel: 'Tasks',
        data: {
          case: 'seriesData',
          value: {
            xAxis: names,
            xAxisKind: XAxisKind.CATEGORY,
            yFormat: ValueFormat.COUNT,
            series: [
              { name: 'Open', values: projects.map(({ tasks }) => tasks.length - 1) },
              { name: 'Done', values: projects.map(({ tasks }) => Math.floor(tasks.length / 4)) },
            ],
          },
        },
      },
    },
  };
}

function showImages({ text }: Question, context: RequestContext): Shown | undefined {
  // The word for the medium is removed from the query, since the file type filter already
  // expresses it and documents need not contain it.
  const found = find(text.replace(/\b(photos?|pictures?|images?)\b/gi, ''), 'image', context);
  const images = found.map((item) => ({
    imageUrl: `${context.origin}/previews/${item.id}`,
    altText: item.body,
    searchResult: toSearchResult(item, context),
  }));
  // An empty set would be a card without content; undefined lets the following rows try.
  if (images.length === 0) return undefined;
  const component = { case: 'imageSet', value: { title: 'Pictures', images } } as const;
  return { text: 'I found these pictures:', component };
}

function showRecording({ text }: Question, context: RequestContext): Shown | undefined {
  // The search returns up to eight items, but a video card holds one, so the first is taken.
  const [item] = find(text.replace(/\b(videos?|recordings?)\b/gi, ''), 'video', context);
  if (!item) return undefined;
  const value = { title: item.title, videoUrl: item.url };
  return { text: 'This is the recording:', component: { case: 'videoCard', value } };
}

function offerConnection({ text }: Question, context: RequestContext): Shown | undefined {
  const connected = new Connections(context).searchableTypes();
  // Looks for the first app in the catalogue whose display name occurs in the question, in
  // whatever case. The empty array lets the destructuring work when there is none.
  const [type, app] =
    Object.entries(appCatalogue).find(([, { displayName }]) =>
      text.toLowerCase().includes(displayName.toLowerCase()),
    ) ?? [];
  // An app that can already be searched needs no offer, and the question is left to the rows
  // below.
  if (!type || !app || connected.includes(type)) return undefined;
  return {
    text: `Connect ${app.displayName}, and I can look there too.`,
    component: { case: 'connectorCard', value: { connectorId: type } },
  };
}

function askToConfirm({ text, timeZone }: Question): Shown {
  // “Schedule a meeting about the budget.” gives the title “the budget”, without the full stop.
  // Without “about”, the title is “Meeting”.
  const [, title = 'Meeting'] = /\babout (.+?)[.?]?$/i.exec(text) ?? [];
  // Rounds up to the next full hour in UTC and adds a day: at 14:20 it proposes 15:00 tomorrow, at
  // exactly 14:00 it proposes 14:00 tomorrow. The same start goes into the parameters as an ISO
  // string and into the display as text in the user's time zone, so both must be derived from it.
  const start = new Date(Math.ceil(Date.now() / 3_600_000) * 3_600_000 + 24 * 3_600_000);
  const day = tellDay(start.getTime(), timeZone);
  return {
    text: 'Shall I put this into your calendar?',
    component: {
      case: 'confirmPrompt',
      value: {
        intent: {
          title: 'Create a meeting',
          description: 'Everybody who is invited gets an e-mail.',
          actions: [
            { actionId: 'approve', label: 'Create', style: ActionStyle.PRIMARY },
            { actionId: 'deny', label: 'Cancel', style: ActionStyle.SECONDARY },
          ],
        },
        actionParams: [
          { key: 'title', value: { case: 'stringValue', value: title } },
          { key: 'start', value: { case: 'stringValue', value: start.toISOString() } },
        ],
        state: ConfirmPromptState.PENDING,
        connectorId: 'googleCalendar',
        displayAttributes: [
          {
            path: 'title',
            label: 'Title',
            displayKind: ConfirmPromptDisplayKind.PLAIN_TEXT,
            valueText: title,
          },
          {
            path: 'start',
            label: 'Start',
            displayKind: ConfirmPromptDisplayKind.DATE_TIME,
            valueText: `${capitalize(day)}, ${tellHour(start.getTime(), timeZone)}`,
          },
        ],
      },
    },
  };
}

/**
 * The keys must be in lower case, because they are looked up in the lowercased question.
 */
const glossary: Readonly<Record<string, string>> = {
  turbidity: 'How cloudy water is, by the light that particles in it scatter.',
  salinity: 'How much salt is dissolved in water.',
  algae: 'Small plants that grow on everything that lies in water.',
  hydrology: 'The science of how water moves over and below the ground.',
};

function explainTerms({ text }: Question): Shown | undefined {
  // Terms come in the order of the glossary, not of the question. “What do salinity and turbidity
  // mean?” explains both, and the text names turbidity, which stands first in the glossary.
  const terms = Object.entries(glossary)
    .filter(([term]) => text.toLowerCase().includes(term))
    .map(([term, definition]) => ({ term, definition }));
  const [first] = terms;
  if (!first) return undefined;
  return {
    text: `You meet the word ${first.term} in the documents of Harbor Buoy 2.`,
    component: { case: 'glossaryAnnotation', value: { terms } },
  };
}

/**
 * Asks which person is meant when a name or a job title fits several.
 */
function chooseAmongPeople({ text }: Question, context: RequestContext): Shown | undefined {
  // Words of fewer than three letters are ignored. The match is null when there is none, hence the
  // empty array.
  const words = text.toLowerCase().match(/\p{L}{3,}/gu) ?? [];
  // Whole words are compared, so that a short name does not match inside a longer one.
  const found = people.filter(({ name, jobTitle }) =>
    words.some((word) => `${name} ${jobTitle}`.toLowerCase().split(' ').includes(word)),
  );
  // With a single match there is nothing to choose, and with none there is nobody to show.
  if (found.length < 2) return undefined;
  const workspace = new Workspace(context.store);
  const entries = found.slice(0, 5).map(({ name, email }) => {
    const filters = [{ filter: { '.tag': 'person_filter', email } }];
    // The limit also caps the total: a person with 12 items gets a total of 12 and three
    // documents, one with 50 gets a total of 20.
    const items = workspace.list({ filters, limit: 20 });
    const documents = items.slice(0, 3).map((item) => toSearchResult(item, context));
    return [
      name,
      { documents, totalCount: items.length, showingCount: documents.length, email },
    ] as const;
  });
  // The result is keyed by name, so it relies on each name occurring once among the people.
  const value = { searchTerm: text, originalQuery: text, people: Object.fromEntries(entries) };
  return { text: 'Whom do you mean?', component: { case: 'peopleDisambiguation', value } };
}

function askForDetails(): Shown {
  // The label is shown and its lowercase form is the value: “My team” is sent as “my team”.
  const options = (labels: readonly string[]) =>
    labels.map((label) => ({ label, value: label.toLowerCase() }));
  return {
    text: 'Two questions first:',
    component: {
      case: 'refinementCards',
      value: {
        cards: [
          {
            dimension: 'audience',
            displayType: 'single_select',
            priority: 1,
            actionType: 'refine',
            message: 'Who is it for?',
            optionsType: 'text',
            options: options(['My team', 'The whole company', 'Customers']),
          },
          {
            dimension: 'content',
            displayType: 'multi_select',
            priority: 2,
            actionType: 'refine',
            message: 'What belongs to it?',
            optionsType: 'text',
            options: options(['Goals', 'Dates', 'Costs', 'Risks']),
          },
        ],
      },
    },
  };
}

function askQuestions(): Shown {
  // The ids matter beyond this card: answerAction compares them with the keys of the submitted
  // parameters to find out which are secret.
  const questions = [
    {
      id: 'when',
      header: 'Time',
      question: 'When do you need it?',
      isOther: true,
      options: [{ label: 'Today' }, { label: 'This week', description: 'By Friday evening' }],
    },
    { id: 'code', header: 'Code', question: 'What is the code of the door?', isSecret: true },
  ];
  const value = { threadId: randomUUID(), turnId: randomUUID(), itemId: randomUUID(), questions };
  return { text: 'Tell me a little more:', component: { case: 'questionPrompt', value } };
}

function showResults({ text }: Question, context: RequestContext): Shown | undefined {
  // Searches for the words of the question instead of its full sentence, and without a file type.
  const found = find([...wordsOf(text)].join(' '), undefined, context);
  if (found.length === 0) return undefined;
  const searchResults = found.map((item) => toSearchResult(item, context));
  return { text: 'I found this:', component: { case: 'searchResults', value: { searchResults } } };
}

/**
 * Returns at most eight items, from connected apps only. Without a type the filter list is empty,
 * so files of every type can match.
 */
function find(query: string, type: string | undefined, context: RequestContext): WorkspaceItem[] {
  const filters = type ? [{ filter: { '.tag': 'file_type_filter', file_type: type } }] : [];
  const apps = new Connections(context).searchableTypes();
  const found = new Workspace(context.store).search(query, { filters, apps, limit: 8 });
  return found.map(({ item }) => item);
}

/**
 * Goes through the same hit format as the search, so cards and search results describe an item
 * alike.
 */
function toSearchResult(item: WorkspaceItem, context: RequestContext): SearchResult {
  return fromTaggedJson(SearchResultSchema, toHit(item, context));
}
