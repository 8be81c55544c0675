import type { RequestContext } from '../../request-context.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { cite, findPassages } from '../find-passages.ts';

/** What the client tells of the document, as JSON. */
interface WritePayload {
  markdownContent?: string;
  customTemplateContent?: string;
  templateDisplayName?: string;
  voiceDisplayName?: string;
}

/** Writes and changes the document that lies beside the conversation. */
export const writeDraft: Skill = (question, context) => {
  const { agentIds, agentPayload } = question.message;
  const isAsked = /\b(write|draft|compose|rewrite)\b/i.test(question.text);
  if (!agentIds.includes('write') && !isAsked) return undefined;
  const payload = readPayload(agentPayload);
  const before = payload.markdownContent || question.draft;
  return before.trim() ? changeDraft(before, question) : startDraft(payload, question, context);
};

/** By the plain wishes that people have: shorter, longer, a list, something about a thing. */
export function changeDraft(before: string, { text }: Pick<Question, 'text'>): Answer {
  const paragraphs = before.trim().split(/\n{2,}/);
  if (/\bshort|concise|brief/i.test(text)) {
    const draft = paragraphs.map(shorten).join('\n\n');
    return { text: 'I made it shorter.', draft, agentId: 'write' };
  }
  if (/\b(list|bullets?)\b/i.test(text)) {
    const [title = '', ...rest] = paragraphs;
    const points = rest.map((paragraph) =>
      /^[-#*>|]/.test(paragraph) ? paragraph : `- ${paragraph}`,
    );
    return { text: 'It is a list now.', draft: [title, ...points].join('\n\n'), agentId: 'write' };
  }
  const addition = text.trim().replace(/^(please )?(add|mention|include)\s+/i, '');
  return {
    text: 'I added that at the end.',
    draft: `${before.trim()}\n\n${addition.charAt(0).toUpperCase()}${addition.slice(1)}`,
    agentId: 'write',
  };
}

/** Half of its sentences, or of its lines in a list. */
function shorten(paragraph: string): string {
  const isList = /^[-*] /.test(paragraph);
  const parts = paragraph.split(isList ? /(?<=\n)/ : /(?<=[.!?]\s)/);
  return parts
    .slice(0, Math.ceil(parts.length / 2))
    .join('')
    .trim();
}

function startDraft(payload: WritePayload, question: Question, context: RequestContext): Answer {
  const passages = findPassages(question, context, 5);
  const { cited } = cite(passages);
  const subject = subjectOf(question.text) || payload.templateDisplayName || 'An update';
  const { givenName } = context.user;
  const isMail = /\b(e-?mail|message|reply)\b/i.test(question.text);
  const body = passages.map(({ text }) => text).join(' ') || 'There is more to say about it soon.';
  const draft = payload.customTemplateContent
    ? fillTemplate(payload.customTemplateContent, subject, body)
    : isMail
      ? `**${subject}**\n\nHello everyone,\n\n${body}\n\nBest regards,\n${givenName}`
      : `# ${subject}\n\n${body}\n\n## Next steps\n\n- Agree on who does what\n- Meet again next week`;
  const tone = payload.voiceDisplayName ? ` It should sound ${payload.voiceDisplayName}.` : '';
  return {
    text: `Here is a first draft.${tone} Tell me what to change.`,
    agentId: 'write',
    cited,
    draft,
    followUps: ['Make it shorter', 'Turn it into a list'],
  };
}

/** The headings stay, and the text goes below the first of them. */
function fillTemplate(template: string, subject: string, body: string): string {
  const filled = template.replace(/\[[^\]\n]+\](?!\()/g, subject);
  return filled.replace(/^(#{1,6} .+)$/m, `$1\n\n${body.replaceAll('$', '$$$$')}`);
}

/** "Write an e-mail to my team about the new price" is about "The new price". */
function subjectOf(text: string): string {
  const [, about] = /\b(?:about|on|for)\s+(.{3,80}?)[.!?]?$/im.exec(text.trim()) ?? [];
  return about ? about.charAt(0).toUpperCase() + about.slice(1) : '';
}

function readPayload(text: string): WritePayload {
  try {
    return JSON.parse(text || '{}') ?? {};
  } catch {
    return {};
  }
}
