import { capitalize } from '#runtime/text/capitalize.ts';
import { isGeneral } from '../../assistant/read-question.ts';
import { wordsOf } from '../../assistant/words.ts';
import { findQueryParts, type Period } from '../../search/query-parts.ts';
import { type Project, projects } from '../../workspace/projects.ts';

/** What can be told of projects. */
export type Aspect =
  'risks' | 'tasks' | 'decisions' | 'people' | 'goal' | 'customers' | 'costs' | 'videos' | 'news';

export interface Task {
  text: string;
  /** The projects that the text names. */
  projects: readonly Project[];
  /** "All projects except Atlas" */
  leftOut?: readonly Project[];
  aspects: readonly Aspect[];
  period?: Period;
  /** Every project of the company, not only those that the user works on. */
  isForAll: boolean;
  /** The words that name something else, or ask for somebody's: only a search can tell of it. */
  specific: string;
}

/** The name of a project counts before all other words: "Harbor Buoy 2" is no question about harbours. */
export function readTask(wish: string, timeZone?: string): Task {
  const text = toOrder(wish);
  const named = projects.filter((project) => patternOf(project).test(text));
  const [wanted = ''] = text.split(exception, 1);
  const leftOut = named.filter((project) => !patternOf(project).test(wanted));
  const rest = named
    .reduce(
      (left, project) => left.replace(patternOf(project), ' '),
      leftOut.length > 0 ? text.replace(exception, ' ') : text,
    )
    // Who gets it, when and what for, is no subject.
    .replace(purpose, ' ');
  const {
    author,
    rest: untimed,
    ...parts
  } = findQueryParts(rest.replace(/\bsince last (?=\w+day\b)/gi, 'since '), timeZone);
  const period = parts.period && sinceLastTime(parts.period);
  const found = aspects.filter(({ pattern }) => pattern.test(untimed));
  const others = found.reduce((left, { pattern }) => {
    return left.replace(new RegExp(pattern, 'gi'), ' ');
  }, untimed);
  const isTelling = (word: string) => !isGeneral(word) && !orders.has(word);
  const specific = others.split(/\s+/).filter((word) => [...wordsOf(word)].some(isTelling));
  const aspectNames = found.map(({ name }) => name);
  return {
    text,
    projects: named.filter((project) => !leftOut.includes(project)),
    ...(leftOut.length > 0 && { leftOut }),
    // "New risks" are risks.
    aspects: aspectNames.length > 1 ? aspectNames.filter((name) => name !== 'news') : aspectNames,
    ...(period && { period }),
    isForAll: /\b(?:all|every|each|our|company|new (?:hire|colleague|joiner|starter)s?)\b/i.test(
      rest,
    ),
    specific: author ? text : specific.join(' ').replace(/[.,;:!?]+$/, ''),
  };
}

/** What runs every Monday and tells what has changed "since Monday" tells of a week, not of this morning. */
function sinceLastTime(period: Period): Period {
  const isToday = Date.now() - period.start < dayMs;
  return isToday && /^since (?!today|yesterday)\w+day$/i.test(period.name)
    ? { ...period, start: period.start - 7 * dayMs }
    : period;
}

const dayMs = 24 * 60 * 60_000;

const readers =
  '(?:for|to) (?:the |my |our )?(?:\\w+ )?(?:team|board|boss|manager|management|director|colleagues?|investors|finance|accounting)\\b';
/** At the end of what is to be written. */
export const forReaders = new RegExp(` ${readers}(?=[.!]?$)`, 'i');
const purpose = new RegExp(
  `,? so (?:that )?(?:I|we|they|my|our|the) [^.]+|\\b${readers}|\\b(?:before|for) (?:our|my|the) [^,.]{0,40}\\bmeeting\\b|\\bbefore I [^,.]+|\\b(?:sort|group|order)(?:ed)? by \\w+|\\bwith (?:(?:,| and)? ?(?:the |their )?(?:owners?|status|dates?|names?|quotes|links|sources)\\b)+`,
  'gi',
);

const exception = /\b(?:except(?: for)?|excluding|but not|other than|apart from)\b/i;

/** "I want an agent that lists my tasks": what the agent is to be told. */
export function toOrder(wish: string): string {
  const order = wish
    .trim()
    .replace(
      /^(?:(?:hi|hello|hey|please|can you|could you|helps? (?:me|us)(?: to)?|i (?:want|need) you to)\b[\s,]*)+/i,
      '',
    )
    .replace(
      /^(?:(?:(?:i (?:want|need|would like)|i[’']d like|create|build|make|give)(?: me)? )?(?:an? )?(?:agent|assistant|bot|helper)(?: that| which| who| to| for)?|that|which)(?: can| will| should)? /i,
      '',
    )
    .replace(/^\p{L}+(?= )/u, (verb) => {
      const stem = [/ies$/, /es$/, /s$/]
        .map((ending) => verb.replace(ending, ending.source === 'ies$' ? 'y' : ''))
        .find((one) => one !== verb && verbs.has(one.toLowerCase()));
      return stem ?? verb;
    });
  return capitalize(order);
}

/** "You are my assistant for Atlas." says who does it, not what. Empty when nothing else is said. */
export function withoutRole(text: string): string {
  return text
    .replace(/^(?:you are|you[’']re|act as|your role is) [^.:\n]{1,100}(?:[.:\n]+\s*|$)/i, '')
    .replace(/^\s*(?:\d+[.)]|[a-h]\)|[-*•])\s+/, '');
}

/** With which people begin to tell an agent what it is to do. */
export const verbs: ReadonlySet<string> = new Set(
  (
    'analyse analyze answer ask brief build check collect compare compile create draft explain find flag follow gather ' +
    'get give help highlight keep list look make monitor notify plan prepare read remind report research review scan ' +
    'search send show sort suggest summarise summarize tell track turn warn watch write'
  ).split(' '),
);

/** Words that say how to tell something, not what. */
const orders = wordsOf(
  `${[...verbs].join(' ')} biggest brief briefing coming current digest due each company every everyone important
  helper jira key list log main meeting meetings mentions newsletter radar tracker
  mine open overview own page people per project projects put question questions short since still sum table team teams
  together top track whether daily weekly monthly`,
);

const aspects: readonly { name: Aspect; pattern: RegExp }[] = [
  {
    name: 'risks',
    pattern:
      /\b(?:risks?|risky|dangers?|problems?|delay\w*|late|threats?|concerns?|blockers?|blocked|obstacles?|go(?:es|ing)? wrong|off track)\b/i,
  },
  {
    name: 'tasks',
    pattern:
      /\b(?:tasks?|to-?dos?|action (?:items?|points?)|next steps?|deadlines?|overdue|(?:jira )?(?:issues?|tickets?)|open points?|(?:left|still|things) to do|what(?:[’']s| is) left)\b/i,
  },
  { name: 'decisions', pattern: /\b(?:decisions?|decided?|agreed|agreements?)\b/i },
  {
    name: 'people',
    pattern:
      /\b(?:who (?:does what|leads?|is (?:responsible|in charge|on|working on)|works on|to ask)|responsible|(?:new|find the) (?:hires?|colleagues?|joiners?|starters?)|onboard\w*)\b/i,
  },
  {
    name: 'videos',
    pattern: /\b(?:korrin(?: videos?)?|videos?|recordings?)(?: comments?)?\b/i,
  },
  {
    name: 'costs',
    pattern:
      /\b(?:costs?|(?:over)?spen[dt]\w*|over budget|expenses?|how much (?:of )?(?:the |our )?\s*(?:is|was|has been) (?:left|used))\b/i,
  },
  {
    name: 'customers',
    pattern:
      /\b(?:customers?|clients?|support (?:questions?|requests?|tickets?)|feedback|complain\w*|complaints?)\b/i,
  },
  { name: 'goal', pattern: /\b(?:goals?|purpose|(?<!\bwho is )working on|what for)\b/i },
  {
    name: 'news',
    pattern:
      /\b(?:news?|chang\w+|updates?|status|progress|stands?|doing|digest|happen\w*|summar\w+|recap|reports?|latest|going on|did|done|finish(?:ed)?|discuss\w*|notes?|messages?|slack|week|day|month)\b/i,
  },
];

/** What people call the projects besides their names. */
const nicknames: Readonly<Record<string, string>> = {
  'harbor-buoy': 'harbou?r buoys?(?: 2)?|buoys?',
  tidewatch: 'tidewatch',
  'customer-northern': 'northern(?: utilities)?|rollout',
  'atlas-pricing': 'atlas|pricing|new prices',
  'beacon-mobile': 'beacon|mobile alerts',
  'security-certification': 'certification|(?:security )?audit',
  'pine-street': 'pine street|(?:office |the )move|new office',
  'river-partners': 'river partners?|partner program(?:me)?',
  budget: '(?:team )?budgets?',
};

function patternOf({ name, channel }: Project): RegExp {
  const names = `${name}|#?${channel}|${nicknames[channel] ?? name}`;
  return new RegExp(`(?<![\\p{L}\\d])(?:${names})(?![\\p{L}\\d])`, 'giu');
}
