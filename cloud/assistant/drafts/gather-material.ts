import type { RequestContext } from '../../request-context.ts';
import type { Question } from '../answer.ts';
import { findMeeting } from '../find-meeting.ts';
import { investigate } from '../find-passages.ts';
import { intoEnglish } from '../into-english.ts';
import { type Material, materialOf } from '../project-material.ts';
import { findNamed, readQuestion } from '../read-question.ts';
import { speaksOf, wordsOf } from '../words.ts';
import { hasCalendar } from '../work/around-meetings.ts';
import { type DraftMaterial, greeting } from './fill-template.ts';
import { findAddressee, findWritten, knownTemplates } from './written-text.ts';

/** Of a project everything that matters, of other subjects what is said about them. */
export function gatherMaterial(
  subject: string,
  question: Question,
  context: RequestContext,
): DraftMaterial {
  const material = gatherFromWork(subject, question, context);
  if (!asksForTemplate.test(intoEnglish(question.message.text))) {
    const [, addressee] = namesAddressee.exec(question.text) ?? [];
    return { ...material, addressee };
  }
  // What the user has written comes along to the new template.
  const payload = readPayload(question.message);
  const { markdownContent, customTemplateContent = '', templateId = '' } = payload;
  const { goal, news, decisions, risks, tasks } = material;
  const found = [...(goal ? [goal] : []), ...news, ...decisions, ...risks, ...tasks];
  const earlier = question.history.flatMap(({ messageType }) => {
    if (messageType.case !== 'userMessage') return [];
    return readPayload(messageType.value).customTemplateContent ?? [];
  });
  const known = [...earlier, ...knownTemplates(context), ...found.map(({ text }) => text)];
  const draft = markdownContent || question.draft;
  const written = findWritten(draft, customTemplateContent, known);
  // Our own letters would be written anew from what is known, without it.
  const isLetter = templateId.endsWith('_email');
  const left = written && isLetter ? { news: [], decisions: [], risks: [], tasks: [] } : material;
  return { ...left, ...(written && { written }), addressee: findAddressee(draft) };
}

/** "A letter to Ms Brandt about the pumps", but no companies of several words. */
const namesAddressee =
  /\b(?:[Ww]rite|[Ll]etter|[Mm]ail|[Mm]essage|[Oo]ffer|[Rr]eply)\b.*? to ((?:(?:Mr|Mrs|Ms|Dr)\.? )?\p{Lu}[\p{L}’'-]+)(?= (?:about|on|regarding|that)\b|[,.!?]|$)/u;

/** As the client asks once a template is chosen beside a draft. */
const asksForTemplate = /^write a new draft using\b/i;

function readPayload({ agentPayload }: Pick<Question['message'], 'agentPayload'>): {
  markdownContent?: string;
  customTemplateContent?: string;
  templateId?: string;
} {
  try {
    return JSON.parse(agentPayload || '{}') ?? {};
  } catch {
    return {};
  }
}

function gatherFromWork(subject: string, question: Question, context: RequestContext): Material {
  const { project, topic, words } = readQuestion({ ...question, text: subject || question.text });
  // "The price of the HX-200" is no project that has to do with prices.
  const isOther = project && !findNamed(words) && [...words].some((word) => isNumber.test(word));
  const about = (isOther ? undefined : project) ?? topic;
  if (question.message.attachments.length === 0) {
    const isOfMeeting = !about && !subject && asksForMinutes.test(question.text);
    const meeting =
      isOfMeeting && hasCalendar(context) && findMeeting('last', context, question.timeZone);
    const known = about ?? (meeting ? meeting.project : undefined);
    if (known) return materialOf(known, context);
  }
  // Whom it goes to is no subject.
  const isNamed = subject !== '' || question.message.attachments.length > 0;
  const found = isNamed ? investigate({ ...question, text: subject }, context, 5) : undefined;
  // As they are written: "heat" would be corrected to "head", and heads of operations have nothing to do with pumps.
  const names = wordsOf(subject);
  const news = (found?.passages ?? []).filter(({ document, heading = '', text }) => {
    // Who takes care of an issue is no news to others.
    if (document.brandedType === 'issue') return false;
    if (question.message.attachments.length > 0) return !greeting.test(text) && !regards.test(text);
    // Neither is "state open".
    if (document.title === 'Tasks.csv') return false;
    // The draft may go to a customer. What is said of a contract has nothing to do with one for maintenance.
    const { title, parent } = document;
    const spoken = wordsOf(`${parent?.displayName ?? ''} ${title} ${heading} ${text}`);
    return [...names].every((name) => speaksOf(spoken, name));
  });
  const [source] = question.message.attachments;
  const name = source?.title.replace(/\.\w{2,5}$/, '');
  return { ...(name && { name }), news, decisions: [], risks: [], tasks: [] };
}

/** But the name of a template says nothing of a meeting. */
const asksForMinutes = /^(?!\W*use the template\b).*\b(?:notes|minutes)\b.*\bmeeting\b/i;

/** The end of somebody else's letter. */
const regards =
  /^(?:(?:best|kind|warm|with best) regards|talk soon|cheers|sincerely|yours)\b.{0,40}$/i;

/** But no year: "the budget of 2027" is the budget. */
const isNumber = /^(?!(?:19|20)\d\d$)\d+$/;
