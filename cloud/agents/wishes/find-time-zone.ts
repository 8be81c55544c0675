/*
 * Reads what stands behind a time in a wish and finds the time zone that it names. Codes and ids
 * such as "CET" and "Asia/Tokyo" are tried first, then a phrase that ends in "time", and behind an
 * hour also a bare name or a place after "in" or a bracket. Names are looked up in one map, made
 * from the zones that `Intl` knows and the table at the end. A result without a zone means that a
 * place seems to be named but isn't known; undefined means that none was found.
 */
import { appCatalogue } from '../../apps/app-catalogue.ts';
import { verbs } from './read-task.ts';

export interface NamedPlace {
  /** The words of the wish that say it, as far as they are no part of the task. */
  said: string;
  /** As the user calls it. */
  name: string;
  /** Undefined for a place that isn't known. */
  timeZone: string | undefined;
}

/**
 * Whose clocks are meant by what stands behind a time: "London time", "in New York", "CET" or "Asia/Tokyo".
 *
 * @param isClock whether that time is an hour. Behind a day, "in London" is where something happens.
 */
export function findTimeZone(behind: string, isClock: boolean): NamedPlace | undefined {
  // Blanks, commas and brackets in front are cut off for the patterns but kept, since they belong
  // to what was said. `findByPlace` also needs to know whether a bracket was opened.
  const [before = ''] = /^[\s,(]*/.exec(behind) ?? [];
  const text = behind.slice(before.length);
  // The lookahead refuses "UTC+5:30" altogether, instead of reading it as UTC+5 or UTC. "CET time"
  // is left to `findByTime`, which takes the word "time" along.
  const [code = '', offset] =
    /^(?:UTC|GMT)([+-]\d{1,2})?(?![\w:+-])|^(?:[CEMP]|[A-Z]{2,3})T\b(?! time)/.exec(text) ?? [];
  const [id] = /^[A-Z]\w+(?:\/[\w-]+)+/.exec(text) ?? [];
  const short = id ?? code;
  // Some write their whole wish in capitals.
  if (short && !verbs.has(short.toLowerCase())) {
    // The zone may be undefined here. The code or id still counts as said, so the caller learns
    // that it wasn't understood.
    const timeZone = id ? knownId(id) : offset ? byOffset(offset) : zoneOf(code);
    return { said: before + short, name: short, timeZone };
  }
  // The phrase with "time" goes first: `findByPlace` would take just "in New York" out of "in New
  // York time" and leave "time" behind.
  return (
    findByTime(before, text, isClock) ??
    (isClock ? (findBareName(before, text) ?? findByPlace(before, text)) : undefined)
  );
}

/** "9 am est" and "18:00 Tokyo": a name alone counts only where nothing else can be meant. */
function findBareName(before: string, text: string): NamedPlace | undefined {
  // Small letters count only for these few abbreviations. The first pattern wants the end or
  // punctuation behind the name, the second lets a word follow.
  const [name = ''] =
    /^(?:\p{Lu}[\p{L}.’'-]*(?: \p{Lu}[\p{L}.’'-]*)*|utc|gmt|cest|bst|jst|[ecmp][sde]t)(?=$|[,.;:!?)])/u.exec(
      text,
    ) ??
    /^(?:utc|gmt|cest|bst|jst|[ecmp][sde]t)(?= (\w+))/.exec(text) ??
    [];
  const [next = ''] = /^ \w+/.exec(text.slice(name.length)) ?? [];
  // A word that follows must be a verb that begins the task. Before any other word, "est" is not
  // taken for a zone. An unknown name gives undefined, since a capitalised word here may be
  // anything.
  const timeZone = name && (!next || verbs.has(next.trim())) ? zoneOf(name) : undefined;
  return timeZone
    ? { said: before + name, name: /^\p{Ll}/u.test(name) ? name.toUpperCase() : name, timeZone }
    : undefined;
}

/** "London time" */
function findByTime(before: string, text: string, isClock: boolean): NamedPlace | undefined {
  const [end = '', name = ''] =
    /^(?:in |by |on )?(?:the )?((?:[\p{L}.’'-]+ ){0,3}?[\p{L}.’'-]+) time(?:[ -]?zone)?\b\)?/iu.exec(
      text,
    ) ?? [];
  if (!end) return undefined;
  const said = before + end;
  const timeZone = zoneOf(name);
  // A known zone needs no capitals: "new york time" is accepted and named "New York".
  if (timeZone) return { said, name: withCapitals(name), timeZone };
  // "Every Monday, track time" and "at 9 every time" name no place.
  const isName = /^\p{Lu}\S*(?: \p{Lu}\S*)*$/u.test(name);
  // No zone is known by this name, so it has to look like one. Several words must all begin with a
  // capital. A single word may be small behind an hour, but a verb or a word such as "lunch" is
  // refused.
  const isPlace = name.includes(' ')
    ? isName
    : (isName || isClock) && !verbs.has(name.toLowerCase()) && !noPlace.test(name);
  return isPlace ? { said, name, timeZone } : undefined;
}

const noPlace =
  /^(?:what|which|every|each|the|this|that|next|last|same|any|all|some|no|one|save|spend|take|free|full|real|lunch|dinner|tea)$/i;

/** "in New York", or "(New York)" */
function findByPlace(before: string, text: string): NamedPlace | undefined {
  const [, start = '', ...words] =
    /^(in )?([\p{L}.’'-]+)(?: ([\p{L}.’'-]+))?(?: ([\p{L}.’'-]+))?/iu.exec(text) ?? [];
  // Without "in" or an open bracket, the words are part of the task.
  if (!start && !before.endsWith('(')) return undefined;
  const given = words.filter((word) => word !== undefined);
  // Tries the longest name first and drops words from the end: "in New York please" fails with
  // three words and succeeds with "New York".
  for (let count = given.length; count > 0; count -= 1) {
    const name = given.slice(0, count).join(' ');
    const timeZone = zoneOf(name);
    // The closing bracket goes with the place, or it would be left over in the task.
    const end = text.startsWith(')', start.length + name.length) ? ')' : '';
    if (timeZone) return { said: before + start + name + end, name: withCapitals(name), timeZone };
  }
  const [, name = ''] =
    /^(?:in )?(\p{Lu}[\p{L}’'-]*(?: \p{Lu}[\p{L}’'-]*)*)(?=$|[,.;!?)])/u.exec(text) ?? [];
  // "At 9 in English" says how to do the task, not where. Names of apps and languages are
  // therefore not reported as unknown places.
  const isApp = Object.values(appCatalogue).some(({ displayName }) => displayName === name);
  // It may belong to the task all the same, so it stays there.
  return name && !isApp && !languages.test(name)
    ? { said: '', name, timeZone: undefined }
    : undefined;
}

const languages =
  /^(?:English|French|German|Japanese|Spanish|Italian|Swedish|Portuguese|Dutch|Chinese)$/;

function withCapitals(name: string): string {
  // Raises a letter unless another letter, a full stop or an apostrophe stands right before it:
  // "st. louis" becomes "St. Louis". Capitals that are there already stay.
  return name.replace(/(?<![\p{L}.’'])\p{Ll}/gu, (letter) => letter.toUpperCase());
}

function knownId(id: string): string | undefined {
  // `Intl` throws for a zone that it doesn't know. Words such as "Sales/Marketing" look like an id
  // and end up here.
  try {
    return Intl.DateTimeFormat('en', { timeZone: id }).resolvedOptions().timeZone;
  } catch {
    return undefined;
  }
}

/** The names of these zones count the other way round. */
function byOffset(offset: string): string | undefined {
  // "+2" becomes "Etc/GMT-2" and "-5" becomes "Etc/GMT+5". An offset for which there is no such
  // zone, such as "+15", gives undefined.
  const hours = Number(offset);
  return hours === 0 ? 'UTC' : knownId(`Etc/GMT${hours > 0 ? '-' : '+'}${Math.abs(hours)}`);
}

let zones: ReadonlyMap<string, string> | undefined;

function zoneOf(name: string): string | undefined {
  // Made at the first look-up and kept. It can't be made while the module loads at this place, as
  // `others` is defined further down. Its names come last and so replace equal ones from `Intl`,
  // of which the last part counts: "America/New_York" is found as "new york".
  zones ??= new Map([
    ...Intl.supportedValuesOf('timeZone').map(
      (id) => [plain(id.split('/').at(-1) ?? ''), id] as const,
    ),
    ...Object.entries(others).flatMap(([id, names]) =>
      names.split(', ').map((one) => [plain(one), id] as const),
    ),
  ]);
  return zones.get(plain(name));
}

function plain(name: string): string {
  // Keys and questions both go through here, so they meet in one spelling: "São Paulo" and
  // "Sao_Paulo" both become "sao paulo". NFD must come first, as it parts the accents from their
  // letters so that they can be removed.
  return name
    .normalize('NFD')
    .replace(/[\p{M}.’']/gu, '')
    .replace(/[_-]/g, ' ')
    .toLowerCase();
}

/** What people call a zone besides the city in its name. Countries with several zones are left out. */
const others: Readonly<Record<string, string>> = {
  UTC: 'UTC, GMT, universal, Greenwich',
  'Africa/Johannesburg': 'Cape Town, Durban, Pretoria, South Africa',
  'Africa/Cairo': 'Egypt',
  'Africa/Lagos': 'Abuja, Nigeria',
  'Africa/Nairobi': 'Kenya',
  'America/Chicago':
    'Central, US Central, CT, CST, CDT, Austin, Dallas, Houston, Minneapolis, Nashville, New Orleans, St. Louis',
  'America/Denver': 'Mountain, US Mountain, MT, MST, MDT, Boulder, Salt Lake City',
  'America/Los_Angeles':
    'Pacific, US Pacific, PT, PST, PDT, California, LA, Las Vegas, Portland, San Diego, San Francisco, San Jose, Seattle',
  'America/New_York':
    'Eastern, US Eastern, ET, EST, EDT, Atlanta, Baltimore, Boston, Miami, NYC, Philadelphia, Pittsburgh, Washington',
  'America/Edmonton': 'Calgary',
  'America/Sao_Paulo': 'Brasília, Rio, Rio de Janeiro',
  'America/Toronto': 'Montreal, Ottawa, Quebec',
  'Asia/Calcutta':
    'Bangalore, Bengaluru, Chennai, Delhi, Hyderabad, India, Indian, IST, Kolkata, Mumbai, New Delhi, Pune',
  'Asia/Dubai': 'Abu Dhabi',
  'Asia/Hong_Kong': 'HKT',
  'Asia/Jerusalem': 'Israel, Tel Aviv',
  'Asia/Saigon': 'Hanoi, Ho Chi Minh City, Vietnam',
  'Asia/Seoul': 'Busan, Korea, Korean, KST, South Korea',
  'Asia/Shanghai': 'Beijing, China, Chinese, Guangzhou, Shenzhen',
  'Asia/Singapore': 'SGT',
  'Asia/Tokyo': 'Fukuoka, Japan, Japanese, JST, Kyoto, Nagoya, Osaka, Sapporo, Yokohama',
  'Australia/Sydney': 'AEDT, AEST, AET, Canberra',
  'Europe/Amsterdam': 'Dutch, Eindhoven, Netherlands, Rotterdam, The Hague, Utrecht',
  'Europe/Athens': 'Greece',
  'Europe/Berlin':
    'Cologne, Düsseldorf, Frankfurt, German, Germany, Hamburg, Leipzig, Munich, Stuttgart',
  'Europe/Brussels': 'Antwerp, Belgium, Central European, CET, CEST, Ghent',
  'Europe/Copenhagen': 'Danish, Denmark',
  'Europe/Dublin': 'Ireland, Irish',
  'Europe/Helsinki': 'Eastern European, EET, EEST, Finland',
  'Europe/Istanbul': 'Ankara, Turkey',
  'Europe/Kiev': 'Kyiv, Ukraine',
  'Europe/Lisbon': 'Porto, Portugal',
  'Europe/London':
    'Birmingham, Bristol, Britain, British, BST, Cambridge, Cardiff, Edinburgh, England, Glasgow, Leeds, Liverpool, Manchester, Oxford, Scotland, UK, United Kingdom, Wales',
  'Europe/Madrid': 'Barcelona, Seville, Spain, Valencia',
  'Europe/Oslo': 'Bergen, Norway',
  'Europe/Paris': 'France, French, Lyon, Marseille, Toulouse',
  'Europe/Prague': 'Czechia',
  'Europe/Rome': 'Florence, Italian, Italy, Milan, Naples, Turin, Venice',
  'Europe/Stockholm': 'Gothenburg, Malmö, Sweden, Swedish, Uppsala',
  'Europe/Vienna': 'Austria, Graz, Salzburg',
  'Europe/Warsaw': 'Gdansk, Krakow, Poland, Wroclaw',
  'Europe/Zurich': 'Basel, Bern, Geneva, Swiss, Switzerland',
  'Pacific/Auckland': 'Christchurch, New Zealand, NZDT, NZST, Wellington',
};
