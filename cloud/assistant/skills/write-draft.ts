import { capitalize } from '#runtime/text/capitalize.ts';
import type { RequestContext } from '../../request-context.ts';
import { people } from '../../workspace/people.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { changeDraft, unknownWish } from '../drafts/change-draft.ts';
import { factLine, fillPlaces, tellOpenPlaces } from '../drafts/fill-places.ts';
import { fillTemplate, greetedPlace } from '../drafts/fill-template.ts';
import { gatherMaterial } from '../drafts/gather-material.ts';
import { findOutline } from '../drafts/outlines.ts';
import { findTone, rewriteInTone } from '../drafts/rewrite-in-tone.ts';
import { starterTemplate } from '../drafts/starter-templates.ts';
import { findMeeting } from '../find-meeting.ts';
import { cite } from '../find-passages.ts';
import { intoEnglish } from '../into-english.ts';
import { readDraft } from '../languages/draft-language.ts';
import { type Material, materialOf, projectsOf } from '../project-material.ts';
import { readQuestion } from '../read-question.ts';
import { endSentence } from '../words.ts';
import { hasCalendar } from '../work/around-meetings.ts';
import { isAboutWork } from '../work-words.ts';

/** What the client tells of the document, as JSON. */
interface WritePayload {
  markdownContent?: string;
  customTemplateContent?: string;
  templateId?: string;
  templateDisplayName?: string;
  voiceId?: string;
  voiceDisplayName?: string;
  customVoiceSamples?: string[];
}

/** "Did Elise write…?" asks for something else. */
const asksForDraft =
  /^\W*(?:(?:please|now|and|then|can you|could you|would you|help me(?: to)?|i (?:want|need) (?:you )?to|let[’']s)\s+)*(?:write|draft|compose|rewrite|reply|outline)\b|^\W*send (?:an?|the) (?:e-?mail|mail|message|letter)\b|\bi need (?:a|an) (?:e-?mail|mail|letter|message|draft)\b/i;

const asksForChange =
  /^\W*(?:(?:please|now|and|can you|could you)\s+)*(?:make it|make the|turn it|shorten|add|remove|leave out|replace)\b/i;

/** A wish in the form of a question. */
const isPoliteWish =
  /^\W*(?:can|could|would|will) you\b.*\b(?:write|draft|make|prepare|create|put together|e-?mails?|letters?|messages?|texts?|reports?)\b|^\W*(?:peux-tu|pourrais-tu|pouvez-vous|pourriez-vous)\b|(?:もらえ|いただけ|くれ|ください)ま(?:す|せん)か/i;

/** Many leave out the question mark, and some greet. */
const asksToKnow =
  /^\W*(?:who\b|(?:what|when|where|why|how|which)(?:[’']s| (?:is|are|was|were|do|does|did|has|have|can|should|will|many|much|long|often))\b|(?:show|tell) (?:me|us)\b|(?:hi|hello|hey|thanks|thank you|thx|ok|okay|great|perfect|cool)\W*$)/i;

/** Who has chosen a template wants it filled in by this. */
const asksForWork = /^\W*(?:find|search|look up|summari[sz]e|explain|compare|catch me up)\b/i;

/**
 * The choice of who writes stays for all chats, until the user takes it back. People who have forgotten it want
 * their questions answered.
 */
function isForAnswer(text: string): boolean {
  if (asksForDraft.test(text) || isPoliteWish.test(text)) return false;
  return /[?？]\s*$/.test(text) || asksToKnow.test(text);
}

/** Writes and changes the document that lies beside the conversation, in its language. */
export const writeDraft: Skill = (question, context) => {
  const payload = readPayload(question.message.agentPayload);
  const before = payload.markdownContent || question.draft;
  const template = before.trim() ? '' : (payload.customTemplateContent ?? '');
  // A template of the user's own says in which language the draft is.
  const { english: text, restore } = readDraft(template || before, question.language);
  const english = template ? '' : text;
  const written = template ? { ...payload, customTemplateContent: text } : payload;
  const answer = writeInEnglish(english, written, question, context);
  if (!answer) return undefined;
  const { draft, followUps, ...said } = answer;
  const current = draft ?? english;
  return {
    ...said,
    ...(draft !== undefined && { draft: restore(draft) }),
    // Only what would change something.
    followUps: followUps?.filter((text) => {
      const changed = changeDraft(current, { text })?.draft;
      return changed !== undefined && changed.trim() !== current.trim();
    }),
  };
};

function writeInEnglish(
  before: string,
  payload: WritePayload,
  question: Question,
  context: RequestContext,
): Answer | undefined {
  const { agentIds } = question.message;
  const isWriting = agentIds.includes('write');
  const isForDraft =
    asksForDraft.test(question.text) || (before && asksForChange.test(question.text));
  if (!isWriting && !isForDraft) return undefined;
  const hasTemplate = Boolean(payload.templateId || payload.customTemplateContent);
  const isForWork = !hasTemplate && asksForWork.test(question.text);
  if (!before.trim() && (isForWork || isForAnswer(question.text))) return undefined;
  const { templateId, voiceId = '' } = payload;
  const earlier = question.draftedWith;
  // The name of a template may say what others are about.
  const isByTemplate = Boolean(templateId) && asksForTemplate.test(question.text);
  if (!before.trim() || (isNewText.test(question.text) && !isByTemplate)) {
    return startDraft(payload, question, context);
  }
  const changed = changeDraft(before, {
    text: isByTemplate ? '' : question.text,
    ...(voiceId !== earlier?.voiceId && {
      voiceId,
      voiceName: payload.voiceDisplayName,
      voiceSamples: payload.customVoiceSamples,
    }),
  });
  if (changed) return { ...changed, followUps: wishes };
  if (templateId && (isByTemplate || templateId !== earlier?.templateId)) {
    // "Atlas pricing: kickoff" was about Atlas pricing, but the team's own "Offer" may be about anything.
    const isOfUser = earlier?.templateId && !starterTemplate(earlier.templateId);
    const title =
      (isOfUser && saidSubject(question)) ||
      (earlier?.templateId ? titleOf(before).replace(/ ?[:：] .*$/, '') : titleOf(before));
    const answer = startDraft(payload, { ...question, text: title }, context);
    return { ...answer, text: `It follows the template “${payload.templateDisplayName}” now.` };
  }
  // A template whose title still has a place to fill in, or one of the team's own that stands there as it is.
  const { markdownContent = question.draft, customTemplateContent: own } = payload;
  const isOpen =
    earlier?.templateId &&
    (own ? lettersOf(own) === lettersOf(markdownContent) : /^.*[[［]/.test(before.trimStart()));
  if ((before.includes(openSubject) || isOpen) && !isForAnswer(question.text)) {
    // The user says it now.
    const [, name] = /^Hello (.+),$/m.exec(before) ?? [];
    const kind = name ? `an e-mail to ${name}` : 'a text';
    const text = `Write ${kind} about ${question.text.replace(/^\W*(?:it[’']s\s+)?about\s+/i, '')}`;
    const chosen = { ...payload, templateId: templateId ?? earlier?.templateId ?? '' };
    return startDraft(chosen, { ...question, text }, context);
  }
  // Beside a draft, people also ask about things.
  if (isForAnswer(question.text)) return undefined;
  return { text: unknownWish, agentId: 'write', followUps: wishes };
}

const wishes = ['Make it shorter', 'Turn it into a list', 'Make it more informal'];

/** As the client asks once a template is chosen beside a draft, be it the same one that has changed since. */
const asksForTemplate = /^write a new draft using\b/i;

/** Stands in drafts of which nobody has said yet what they are about. */
const openSubject = '[What it is about]';

/** Who wishes for another paragraph keeps the draft. */
export const isNewText =
  /\b(?:write|draft|compose) (?:me )?(?:an?|another|the) (?!(?:\w+ )?(?:paragraph|section|sentence|chapter|introduction|conclusion|ending|title|heading)\b)(?:new )?\w+.* (?:about|on|to) /i;

function startDraft(payload: WritePayload, question: Question, context: RequestContext): Answer {
  const subject = subjectOf(question.text);
  const material = gatherMaterial(subject, question, context);
  const { goal, news, decisions, risks, tasks } = material;
  const isEmpty = !goal && news.length === 0;
  const { templateId, customTemplateContent } = payload;
  // A letter says what is known in its own words. Only without any it has places to fill in.
  const isWritten = templateId?.endsWith('_email') && !isEmpty;
  const open =
    customTemplateContent || (isWritten ? '' : starterTemplate(templateId, question.language));
  const { attachments, text: said } = question.message;
  const papers = customTemplateContent ? attachments.map(({ body }) => body) : [];
  const [, greeted] = greetedPlace.exec(open) ?? [];
  const { addressee } = material;
  // Whom the letter goes to is said without the name of the place.
  const toWhom = greeted && addressee ? `${greeted}: ${addressee}` : '';
  const template = fillPlaces(open, `${said}\n${toWhom}`, papers);
  const isFilled = template !== fillPlaces(open, toWhom);
  // What belongs into places isn't told once more, be it of this case or of another.
  const isListOfFacts = papers.some((paper) => fillPlaces(open, '', [paper]) !== open);
  const known = template ? undefined : writeFromWork(subject, question, context);
  if (known) return known;
  const { cited } = cite([...(goal ? [goal] : []), ...news, ...decisions, ...risks, ...tasks]);
  const [source] = attachments;
  const title =
    subject || material.name || source?.title || payload.templateDisplayName || 'An update';
  const isLetter =
    /\b(?:e-?mail|mail|message|reply|letter)\b/i.test(question.text) ||
    payload.templateId?.endsWith('_email');
  const written = template
    ? fillTemplate(
        template,
        subject || material.name || source?.title || '',
        isListOfFacts
          ? { ...material, news: news.filter(({ text }) => !factLine.test(text)) }
          : material,
        { isOfUser: Boolean(customTemplateContent) },
      )
    : isLetter
      ? writeLetter(title, material, question.text, context.user.givenName)
      : writeDocument(title, material);
  const tone =
    payload.voiceId && payload.voiceId !== 'preset_neutral'
      ? findTone({ text: '', voiceId: payload.voiceId, samples: payload.customVoiceSamples })
      : undefined;
  const outline = isEmpty && findOutline(question.text, context.user.givenName);
  if (outline && !template) return outlineAnswer(outline);
  const told =
    isEmpty && !isFilled
      ? subject
        ? 'I found nothing about it, so the draft has places for you to fill in. Add a source, and I write from that.'
        : 'What is it about? Tell me, and I fill it in.'
      : `Here is a first draft${tone ? `, in the tone “${payload.voiceDisplayName}”` : ''}. Tell me what to change.`;
  return {
    text: [told, customTemplateContent && tellOpenPlaces(written)].filter(Boolean).join('\n\n'),
    agentId: 'write',
    cited,
    draft: tone ? rewriteInTone(written, tone) : written,
    followUps: wishes,
  };
}

/** A draft for a wish that names no subject: about the user's own work, or an outline. */
function writeFromWork(
  subject: string,
  question: Question,
  context: RequestContext,
): Answer | undefined {
  const { text, timeZone, message } = question;
  if (message.attachments.length > 0 || !isAboutWork(subject) || readQuestion(question).topic) {
    return undefined;
  }
  const answer = (said: string, draft: string, materials: readonly Material[] = []): Answer => {
    const passages = materials.flatMap(({ news, decisions, tasks }) => [
      ...news,
      ...decisions,
      ...tasks,
    ]);
    return { text: said, draft, agentId: 'write', cited: cite(passages).cited, followUps: wishes };
  };
  const meeting =
    /\b(?:notes|minutes)\b.*\bmeeting\b/i.test(text) &&
    hasCalendar(context) &&
    findMeeting('last', context, timeZone);
  if (meeting) {
    const material = materialOf(meeting.project, context);
    const said = `These are the notes of “${meeting.event.title}”, from what your team has written about it.`;
    return answer(said, writeDocument(`Notes: ${meeting.event.title}`, material), [material]);
  }
  const outline = findOutline(text, context.user.givenName);
  if (outline) return outlineAnswer(outline);
  if (!/\b(?:update|report|status|summary|newsletter)\b/i.test(text)) return undefined;
  const materials = projectsOf(context.user)
    .slice(0, 3)
    .map((project) => materialOf(project, context));
  const sections = materials.map(({ name, news, tasks }) => {
    const lines = news.slice(0, 2).map((passage) => `- ${passage.text}`);
    return [`## ${name}`, [...lines, ...(tasks[0] ? [`- Next: ${tasks[0].text}`] : [])].join('\n')];
  });
  const draft = ['# Where we are', ...sections.flat()].join('\n\n');
  return answer('Here is an update on your projects. Tell me what to change.', draft, materials);
}

function outlineAnswer(draft: string): Answer {
  const text = 'Here is an outline. What only you know stands in brackets.';
  return { text, draft, agentId: 'write', followUps: wishes };
}

function writeLetter(title: string, material: Material, wish: string, author: string): string {
  const { news, decisions, tasks } = material;
  const told = [...news, ...decisions.slice(0, 1)].map(({ text }) => endSentence(text)).join(' ');
  return [
    `**${title}**`,
    `Hello ${recipientOf(wish)},`,
    told ? 'Here is where we stand:' : openSubject,
    ...(told ? [told] : []),
    ...(tasks[0]
      ? [`Next we ${withSmallBeginning(tasks[0].text)}. Tell me if you see it differently.`]
      : []),
    `Best regards,\n${author}`,
  ].join('\n\n');
}

function writeDocument(title: string, { goal, news, decisions, risks, tasks }: Material): string {
  const section = (heading: string, passages: Material['news']) =>
    passages.length > 0
      ? [`## ${heading}`, passages.map(({ text }) => `- ${text}`).join('\n')]
      : [];
  const told = goal ? goal.text : news.map(({ text }) => endSentence(text)).join(' ');
  return [
    `# ${title}`,
    told || openSubject,
    ...(goal ? section('Where we are', news) : []),
    ...section('Decided', decisions),
    ...section('Risks', risks),
    ...(tasks.length > 0 ? section('Next steps', tasks) : ['## Next steps', '- [Who does what]']),
  ].join('\n\n');
}

/** The first name of who the letter goes to, as colleagues write to each other. */
function recipientOf(text: string): string {
  const [, name = ''] = /\bto (?:my )?([\p{L}’'-]+)/iu.exec(text) ?? [];
  const known = people.find((person) => isSame(person.name.split(' ')[0] ?? '', name));
  return known?.name.split(' ')[0] ?? 'everyone';
}

function isSame(one: string, other: string): boolean {
  return one.localeCompare(other, 'en', { sensitivity: 'base' }) === 0;
}

function withSmallBeginning(text: string): string {
  return text.charAt(0).toLowerCase() + text.slice(1);
}

function titleOf(draft: string): string {
  const [first = ''] = draft.trim().split('\n');
  return `about ${first.replace(/^#+\s*|\*\*/g, '')}`;
}

/** "Write an e-mail about the new price for my team" is about "The new price". */
function subjectOf(text: string): string {
  const readers = '(?:my|our|the|a) (?:whole )?(?:team|boss|customers?|colleagues?|company)';
  const pattern = new RegExp(
    `\\b(?:about|on|regarding|for(?! ${readers})|(?:summary|overview|outline) of)\\s+(.{3,80}?)(?:\\s+(?:(?:for|to) ${readers}|as an? \\w+))?[.!?]?$`,
    'im',
  );
  const [, about] = pattern.exec(text.trim()) ?? [];
  return about ? capitalize(about) : '';
}

/** Editors write the signs of Markdown in their own way. */
const lettersOf = (markdown: string) => markdown.replace(/[^\p{L}\p{N}]+/gu, '');

/** What the user has last named in this chat. */
function saidSubject({ history }: Question): string | undefined {
  const subjects = history.flatMap(({ messageType }) => {
    if (messageType.case !== 'userMessage' || asksForTemplate.test(messageType.value.text))
      return [];
    return subjectOf(intoEnglish(messageType.value.text)) || [];
  });
  const subject = subjects.at(-1);
  return subject && `about ${subject}`;
}

function readPayload(text: string): WritePayload {
  try {
    return JSON.parse(text || '{}') ?? {};
  } catch {
    return {};
  }
}
