import { capitalize } from '#runtime/text/capitalize.ts';
import { isCode, splitParagraphs, splitSentences } from './split-draft.ts';

/** How a text sounds. */
export interface Tone {
  name: string;
  /** The built-in tone that comes closest; absent for those tones themselves. */
  nearest?: string;
  /** Beginnings and ends of letters. "{name}" stands for who is addressed. */
  greeting: string;
  closing: string;
  /** "don't" instead of "do not". */
  isContracted: boolean;
  /** What becomes of the paragraphs between greeting and closing. */
  shape(paragraphs: readonly string[]): string[];
}

/** The built-in tones, by their ids without "preset_". */
const tones: Readonly<Record<string, Tone>> = {
  neutral: {
    name: 'neutral',
    greeting: 'Hello {name},',
    closing: 'Best regards,',
    isContracted: false,
    shape: (paragraphs) => [...paragraphs],
  },
  informal: {
    name: 'informal',
    greeting: 'Hi {name}!',
    closing: 'Talk soon,',
    isContracted: true,
    shape: (paragraphs) => [...paragraphs],
  },
  persuasive: {
    name: 'persuasive',
    greeting: 'Dear {name},',
    closing: 'With best regards,',
    isContracted: false,
    shape: (paragraphs) => [
      'This is worth a minute of your time, because it concerns all of us.',
      ...paragraphs,
      'Let us decide on it this week, while everything speaks for it.',
    ],
  },
  instructional: {
    name: 'instructional',
    greeting: 'Hello {name},',
    closing: 'Best regards,',
    isContracted: false,
    // Beside numbered terms, nobody could tell later which list was made of prose.
    shape: (paragraphs) =>
      paragraphs.some((paragraph) => isNumbered.test(paragraph))
        ? [ownSteps, ...paragraphs]
        : [
            steps,
            ...mapProse(paragraphs, (sentences) =>
              sentences.map((sentence, place) => `${place + 1}. ${sentence}`).join('\n'),
            ),
          ],
  },
  narrative: {
    name: 'narrative',
    greeting: 'Dear {name},',
    closing: 'Warm regards,',
    isContracted: false,
    shape: (paragraphs) => [
      'Let me tell you how it went.',
      ...paragraphs,
      'That is where the story stands today, and I look forward to its next chapter.',
    ],
  },
  analytical: {
    name: 'analytical',
    greeting: 'Hello {name},',
    closing: 'Best regards,',
    isContracted: false,
    shape: (paragraphs) =>
      mapProse(paragraphs, (sentences) =>
        sentences.map((sentence) => `- ${withBoldFigures(sentence)}`).join('\n'),
      ),
  },
};

/** Clients have no tone of that name to choose. */
const formal: Tone = {
  name: 'formal',
  nearest: 'neutral',
  greeting: 'Dear {name},',
  closing: 'With best regards,',
  isContracted: false,
  shape: (paragraphs) => [...paragraphs],
};

const steps = 'What you need to know, step by step:';
const ownSteps = 'Step by step, this is what you need to know:';
const isNumbered = /^(?:\d+\. .+[.!?]\n?)+$/;
const figures = /[€$£]?\b\d(?:[\d.,]*\d)?(?:\s?%|\s(?:million|days|weeks|months|hours|seconds)\b)?/;
/** Addresses would lead nowhere, and what is bold has its signs already. */
const untouched = /\]\([^)]*\)|https?:\S+|[\w.+-]+@\S+|`[^`]*`|\*\*[^*]+\*\*/;
const boldable = new RegExp(`${untouched.source}|(${figures.source})`, 'g');

function withBoldFigures(sentence: string): string {
  return sentence.replace(boldable, (found, figure?: string) => (figure ? `**${figure}**` : found));
}

/** Paragraphs that a tone may have put into the text before. */
const additions = [ownSteps, ...Object.values(tones).flatMap(({ shape }) => shape([]))];

/**
 * The tone that is wished for: by the id that the client sends, by its name in the message, or by
 * texts that sound like it.
 */
export function findTone(wish: {
  text: string;
  voiceId?: string | undefined;
  samples?: readonly string[] | undefined;
}): Tone | undefined {
  if (/\bless (?:informal|casual|relaxed)\b/i.test(wish.text)) return formal;
  if (/\bless (?:formal|stiff)\b/i.test(wish.text)) return tones.informal;
  const named = Object.values(tones).find(({ name }) =>
    new RegExp(`\\b(?:more|less|sound|make|an?|in|be)\\b.*\\b${name}\\b`, 'i').test(wish.text),
  );
  if (named) return named;
  const [, manner = ''] =
    /\b(?:more|sound|make (?:it|this)|in an?) (formal|polite|professional|friendly|casual|warm|relaxed)\b/i.exec(
      wish.text,
    ) ?? [];
  if (manner) return /^(?:formal|polite|professional)$/i.test(manner) ? formal : tones.informal;
  const preset = tones[wish.voiceId?.replace('preset_', '') ?? ''];
  return preset ?? (wish.samples?.length ? toneOf(wish.samples) : undefined);
}

/** Says the same in another way. Headings, tables and names stay. */
export function rewriteInTone(draft: string, tone: Tone): string {
  const paragraphs = splitParagraphs(undoTone(draft));
  const head = paragraphs.findIndex((paragraph) => !/^(?:#|\*\*[^*]+\*\*$)/.test(paragraph));
  const title = paragraphs.slice(0, Math.max(0, head));
  const rest = paragraphs.slice(Math.max(0, head));
  const [, name] = greeting.exec(rest[0] ?? '') ?? [];
  const [, , signature = ''] = closing.exec(rest.at(-1) ?? '') ?? [];
  const body = rest.slice(name ? 1 : 0, signature ? -1 : undefined);
  const told = tone
    .shape(body)
    .map((part) => (isCode(part) ? part : (tone.isContracted ? contract : expand)(part)));
  return [
    ...title,
    ...(name ? [tone.greeting.replace('{name}', name)] : []),
    ...told,
    ...(signature ? [`${tone.closing}\n${signature}`] : []),
  ].join('\n\n');
}

const greeting = /^(?:hi|hello|hey|dear) ([^,!\n]+)[,!]$/i;
export const closing =
  /^((?:(?:best|kind|warm|kindest|with best|with kind) (?:regards|wishes)|regards|talk soon|cheers|(?:many )?thanks|(?:yours )?(?:sincerely|faithfully|truly)|yours))[,!]?\n(.+)$/is;

/** A sentence with a figure each line, as the analytical tone makes them. Price lists have bold figures, too. */
function isAnalytical(paragraph: string): boolean {
  const lines = paragraph.split('\n');
  return (
    lines.length > 2 &&
    paragraph.includes('**') &&
    lines.every((line) => /^[-*] .+[.!?]$/.test(line) && withBoldFigures(line) === line)
  );
}

/** What another tone has made of it. Lists of the user's own have neither of these marks. */
function undoTone(draft: string): string {
  const isInstructional = draft.includes(steps);
  const plain = splitParagraphs(draft)
    .filter((paragraph) => !additions.includes(paragraph))
    .map((paragraph) => {
      const isSteps = isInstructional && isNumbered.test(paragraph);
      if (!isSteps && !isAnalytical(paragraph)) return paragraph;
      const prose = paragraph.replace(/^(?:[-*]|\d+\.) /gm, '').replaceAll('\n', ' ');
      return isSteps ? prose : prose.replace(/\*\*([€$£]?\d[^*]*)\*\*/g, '$1');
    });
  return plain.join('\n\n');
}

/** Only paragraphs of several sentences: headings, tables and lists keep their form. */
function mapProse(
  paragraphs: readonly string[],
  write: (sentences: readonly string[]) => string,
): string[] {
  return paragraphs.map((paragraph) => {
    const sentences = splitSentences(paragraph);
    const isProse = !/^(?:[#|>[`]|[-*] |\d+\. )/.test(paragraph) && sentences.length > 2;
    return isProse ? write(sentences) : paragraph;
  });
}

function withCapital(sentence: string): string {
  return capitalize(sentence);
}

const contractions: readonly (readonly [long: string, short: string])[] = [
  ['do not', "don't"],
  ['does not', "doesn't"],
  ['did not', "didn't"],
  ['is not', "isn't"],
  ['are not', "aren't"],
  ['cannot', "can't"],
  ['will not', "won't"],
  ['we are', "we're"],
  ['we have', "we've"],
  ['it is', "it's"],
  ['that is', "that's"],
  ['here is', "here's"],
  ['I am', "I'm"],
  ['let us', "let's"],
];

/** What stands in brackets isn't text yet, but says what to fill in. */
const notInBrackets = '(?![^[\\]]*\\])';
/** "Let us know" asks for something. "Let's know" is nothing that anybody says. */
const notAsked = '(?! (?:know|have|hear)\\b)';

/** "don't" instead of "do not", as people talk. */
export function contract(text: string): string {
  return contractions.reduce(
    (result, [long, short]) =>
      result.replace(new RegExp(`\\b${long}\\b${notAsked}${notInBrackets}`, 'gi'), (found) =>
        keepCase(found, short),
      ),
    text,
  );
}

export function expand(text: string): string {
  return contractions.reduce(
    (result, [long, short]) =>
      result.replace(new RegExp(`\\b${short.replace("'", "['’]")}\\b`, 'gi'), (found) =>
        keepCase(found, long),
      ),
    text,
  );
}

function keepCase(model: string, text: string): string {
  return /^\p{Lu}/u.test(model) ? withCapital(text) : text;
}

/** The tone of the user's own samples. */
function toneOf(samples: readonly string[]): Tone {
  const text = samples.join('\n\n');
  const paragraphs = text.split(/\n{2,}/);
  const [hello] = paragraphs.flatMap((one) => (greeting.test(one) ? one : []));
  const [bye] = paragraphs.flatMap((one) => closing.exec(one)?.[1] ?? []);
  const base = tones.neutral as Tone;
  return {
    ...base,
    name: 'own',
    greeting: hello?.replace(greeting, (all, name) => all.replace(name, '{name}')) ?? base.greeting,
    closing: bye ? `${bye},` : base.closing,
    isContracted: /\w['’](?:t|re|ve|s|m)\b/.test(text),
  };
}
