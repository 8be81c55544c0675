/*
 * Answers a client that edits texts with the assistant: it writes or changes drafts, shapes
 * templates and makes samples sound different. Each request brings the draft and the messages so
 * far, and what the client is to do next is read from them alone. Wishes are turned into English
 * first, the changes are made in English, and the result goes back into the user's language.
 * Drafting may take several rounds: the reply asks for sources to be read, the client returns with
 * the results, and then the finished text is handed over as a tool call.
 */
import { randomUUID } from 'node:crypto';
import { create } from '@bufbuild/protobuf';
import type { ChatGenerations } from '#api/records/conversation.ts';
import type {
  ComposeCompletion,
  ComposeSearch,
  ModifiedTemplate,
  ModifiedVoice,
  PromptMessage,
  PromptSource,
  ReadSourceArguments,
  WriteDocumentArguments,
} from '#api/routes/assistant.ts';
import {
  type DocumentInfo,
  DocumentInfoSchema,
  UserMessageProtoSchema,
} from '#schemas/conversation.ts';
import { checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { toHit } from '../search/search-hit.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { Answer, Question } from './answer.ts';
import { addSection } from './drafts/add-section.ts';
import { changeDraft, type DraftWish, unknownWish } from './drafts/change-draft.ts';
import { tellOpenPlaces } from './drafts/fill-places.ts';
import { fillTemplate } from './drafts/fill-template.ts';
import { contract } from './drafts/rewrite-in-tone.ts';
import { splitSentences } from './drafts/split-draft.ts';
import { starterTemplate } from './drafts/starter-templates.ts';
import { restoreTables } from './drafts/text-tables.ts';
import { findAddressee, findWritten, knownTemplates } from './drafts/written-text.ts';
import { intoEnglish } from './into-english.ts';
import { readDraft } from './languages/draft-language.ts';
import { languageOf } from './languages/language.ts';
import { fromEnglish } from './languages/translate.ts';
import { isNewText, writeDraft } from './skills/write-draft.ts';
import { findSavedName } from './user-data-routes.ts';

/** How many sources are read at most before the assistant writes. */
const mostRead = 20;

/** Writing drafts, templates and tones together with a client that runs the tools. */
export const composeRoutes: RouteHandlers = {
  contextEngineAssistApiChatCompletion({ params }, context) {
    checkArgument(params?.new_message, 'params.new_message is missing');
    return completeDraft(params, context);
  },

  contextEngineAssistApiModifyTemplate(request, context) {
    const { template_content = '', template_sources = [], use_existing_template } = request;
    const { wish, language, say } = readWish(
      lastTextOf(request.template_modification_history),
      context,
    );
    // The first source that isn't blank serves as a model; later ones are ignored.
    const model = template_sources.map(({ content }) => content).find((text) => text.trim());
    // An existing template is taken as it is. Otherwise the text sent along wins, and a model is
    // turned into a template only when there is none.
    const before = use_existing_template
      ? restoreTables(template_content)
      : template_content || (model && toTemplate(restoreTables(model)));
    // Read with an empty draft only to get restore for the user's language.
    const { restore } = readDraft('', language);
    // Only a template that the client has sent is changed. One just made from a model is shown
    // first, even when a wish came with it.
    const changed =
      before && wish && template_content ? changeTemplate(before, wish, restore) : undefined;
    // When a change fails, its draft is missing and the template before it is kept, while the text
    // of the change still tells the user why. The outline is for requests that bring no template
    // and no model.
    const content = changed?.draft ?? (before || restore(toOutline(wish)));
    // The first heading names the template, or else the first 40 characters of the wish. The
    // fallback uses || because an empty wish gives an empty string, not undefined.
    const title = /^#+\s*(.+)$/m.exec(content)?.[1] ?? (wish.slice(0, 40) || 'Template');
    // Colleagues look for it by the name that it has.
    const saved = findSavedName(request.template_id, context);
    const answer: ModifiedTemplate = {
      template_content: content,
      template_name: saved?.name ?? title,
      template_description: saved?.description ?? say(`For texts like "${title}"`),
      draft_modifications: say(
        use_existing_template
          ? 'Here is your template.'
          : (changed?.text ?? 'Here is a template to begin with.'),
      ),
      follow_up_suggestions: ['Make it shorter', 'Add a section for next steps'].map(say),
    };
    // The object travels as JSON inside the text of an ordinary assistant message, so the client
    // has to parse it.
    return answerWith(JSON.stringify(answer));
  },

  contextEngineAssistApiModifyVoice(request, context) {
    const { voice_samples = [], voice_sources = [] } = request;
    // The wish decides on the sound first, then the sources, and formal is taken when neither says
    // anything of it.
    const { wish, say } = readWish(lastTextOf(request.voice_modification_history), context);
    // Letters that sound warm don't keep anybody from wishing for something else.
    const sound =
      soundOf(wish.replaceAll('!', '')) ??
      soundOf(voice_sources.map(({ content }) => content).join(' ')) ??
      formal;
    const saved = findSavedName(request.voice_id, context);
    const answer: ModifiedVoice = {
      redrafted_samples: voice_samples.map(({ contentType = '', text = '' }) => ({
        content_type: contentType,
        text: sound.say(text),
      })),
      voice_name: saved?.name ?? say(sound.name),
      voice_description: saved?.description ?? say(sound.description),
      draft_modifications: say(`The samples sound ${sound.name.toLowerCase()} now.`),
      follow_up_suggestions: ['More formal', 'More friendly', 'Shorter sentences'].map(say),
    };
    return answerWith(JSON.stringify(answer));
  },
};

function changeTemplate(
  before: string,
  wish: string,
  restore: (text: string) => string,
): Pick<Answer, 'text' | 'draft'> {
  // Adding a section is tried first. Only when that gives nothing does the wish go to the general
  // changes, and a wish they don't know leaves the draft undefined.
  const draft = addSection(before, wish, restore);
  if (draft) return { text: 'I changed the template.', draft };
  // Whoever believes that it was changed saves it for all.
  return changeDraft(before, { text: wish }) ?? { text: unknownWish };
}

/** What the user asks for, in English, and how to answer in their language. */
function readWish(said: string, { user }: RequestContext) {
  // Below a wish may stand a part of the draft. Those of buttons are in English for everybody.
  const [first = '', ...rest] = said.split('\n\n');
  const isByButton = first.startsWith('Update the selected text in the draft');
  // For a button's wish the language is judged by the part of the draft below it; its English
  // first line would make every user look English.
  const language = languageOf(isByButton ? rest.join('\n\n') : said, user.locale);
  // Only the first paragraph is read as a wish, the others as pieces of a draft. They are joined
  // by blank lines again because changeWithTemplate splits them there.
  const wish = [intoEnglish(first), ...rest.map((part) => readDraft(part, undefined).english)];
  const say = (text: string) => (language ? fromEnglish(text, language) : text);
  return { wish: wish.join('\n\n'), language, say };
}

function completeDraft(
  params: ComposeCompletion,
  context: RequestContext,
): ChatGenerations & { searches?: ComposeSearch[] } {
  const { new_message, sources, tool_messages = [], compose_params } = params;
  const { wish, language, say } = readWish(textOf(new_message), context);
  // Besides the verbs, a wish that starts with "more" or "less" counts, such as "More formal".
  const isDraft =
    /^(?:more|less)\b|\b(?:write|draft|compose|rewrite|make|turn|add|shorten|change|remove|replace)\b/i.test(
      wish,
    );
  // Without compose_params there is no draft to write to. With them, the client can demand a draft
  // even when the wish has none of the verbs.
  const isWriting = compose_params && (isDraft || compose_params.must_generate_draft);
  // A wish for a new text drops the old draft, unless it is about another template or a selected
  // part: those need the old text to work on.
  const isNew = isNewText.test(wish) && !asksForTemplate.test(wish) && !wish.includes(selection);
  // What was written before stays among the versions of the draft.
  const written = isNew ? '' : (compose_params?.markdown_content ?? '');
  const { english: before, restore } = readDraft(written, language);
  const isChange = isWriting && before.trim() !== '';
  // Results carry no index that is read here. The first belongs to the first source and so on, so
  // the client must return them in the order of the calls.
  const results = tool_messages.filter((message) => message['.tag'] === 'tool_message');
  // Whoever only changes a draft needs nothing else.
  const wanted = params.include_source_content || isChange ? [] : sources.slice(0, mostRead);
  // With three sources and one result, this asks for sources 1 and 2 and ends the round. The next
  // request brings all three results, and the code goes on below.
  if (results.length < wanted.length) {
    const calls = wanted.slice(results.length).map((_, place) => {
      const argument: ReadSourceArguments = { source_index: results.length + place };
      return { name: 'read_source', argument };
    });
    return answerWith('', calls);
  }
  // Comes after the reading, so that a plain question can be answered from the sources too.
  if (!isWriting) return answerWith(say(answerFrom(sources, results, wish)));
  const changed = isChange
    ? changeWithTemplate(before, { text: wish, language, say }, compose_params, context)
    : undefined;
  // A change that gives no draft is answered in words. Without a write_doc call the client's draft
  // stays as it was.
  if (isChange && !changed?.draft) return answerWith(say(changed?.text ?? unknownWish));
  const documents = sources.flatMap(({ title, url, content }, place) => {
    const read = results[place];
    // Text sent with the source wins over a tool result. From a result, everything up to its first
    // "Content:" line is cut off, so the header doesn't end up in the draft.
    const body = content || (read ? textOf(read).replace(/^[\s\S]*?\nContent:\n/, '') : '');
    // Blank sources are dropped here, because the number of documents decides below whether the
    // workspace is searched.
    return body.trim() ? create(DocumentInfoSchema, { title, url, body }) : [];
  });
  const { custom_template_content: own, template_id } = compose_params;
  const isByTemplate = Boolean(own?.trim() || starterTemplate(template_id));
  // The workspace is used for a new text when no document has been read, or when a template has to
  // be filled. Documents without a template are quoted instead.
  const found =
    changed || (documents.length > 0 && !isByTemplate)
      ? undefined
      : writeFromWorkspace({ text: wish, language }, documents, compose_params, context);
  // Falls from the changed draft to the one from the workspace, then to quotes, and last to the
  // wish itself, so there is text to write even when nothing was found. Only the changed draft
  // needs restore, as it was worked on in English.
  const content =
    (changed?.draft && restore(changed.draft)) ??
    found?.draft ??
    (documents.length > 0 ? `# ${titleOf(wish)}\n\n${quoteFrom(documents)}` : wish);
  // Open places are told only for the user's own template; filtering removes the entry that is
  // then empty.
  const first = ['I wrote a first draft.', own?.trim() && tellOpenPlaces(content)];
  const write: WriteDocumentArguments = {
    content,
    draft_modifications: say(changed?.text ?? first.filter(Boolean).join('\n\n')),
    follow_up_suggestions: ['Make it shorter', 'Turn it into a list'].map(say),
  };
  const answer = answerWith('', [{ name: 'write_doc', argument: write }]);
  return found?.search ? { ...answer, searches: [found.search] } : answer;
}

function quoteFrom(documents: readonly DocumentInfo[]): string {
  const lines = documents.flatMap(({ body }) => body.split(/\n+/));
  // Lines of up to 20 characters, such as short headings, are passed over, and six paragraphs are
  // the most.
  return lines
    .filter((line) => line.length > 20)
    .slice(0, 6)
    .join('\n\n');
}

/** Stands in each wish that is about a part of the draft. */
const selection = 'the selected text in the draft';

/** As the client asks once another template is chosen, whatever its name is. */
const asksForTemplate = /\btemplate\b|^write a new draft using\b/i;

/** The same for a tone of the user's own. */
const asksForOwnTone = /^rewrite in the tone of “(.+)”/i;

/**
 * Tries four readings of a wish in turn: another template, a tone of the user's own, a change to a
 * part, a change to the whole. The first that fits returns, so their order matters.
 */
function changeWithTemplate(
  before: string,
  { text, language, say }: Required<Pick<DraftWish, 'text' | 'say'>> & Pick<Question, 'language'>,
  params: NonNullable<ComposeCompletion['compose_params']>,
  context: RequestContext,
): Pick<Answer, 'text' | 'draft'> | undefined {
  const { custom_template_content: own = '', voice_id, custom_voice_samples } = params;
  // The user's own template goes before a starter template, and one of only spaces counts as none.
  const template = own.trim() ? own : starterTemplate(params.template_id, language);
  if (template && asksForTemplate.test(text)) {
    const written = findWritten(before, template, knownTemplates(context));
    const [, title = ''] = /^(?:#+ +|\*\*)(.+?)(?:\*\*)?\n/.exec(before) ?? [];
    // A title that is still to be filled in says nothing of the subject.
    const subject = /[[［]/.test(title) ? '' : title;
    const addressee = findAddressee(before);
    // The lists stay empty because only what the old draft holds is to move into the template,
    // without news from the workspace.
    const material = { news: [], decisions: [], risks: [], tasks: [], written, addressee };
    const draft = fillTemplate(template, subject, material, { isOfUser: Boolean(own.trim()) });
    return { text: 'It follows the template now.', draft };
  }
  // The tone of the draft comes with every wish, and says nothing about what is wished for.
  const [, voiceName] = asksForOwnTone.exec(text) ?? [];
  // The text of the wish is left empty here: the name of the tone could hold words that would
  // otherwise be taken for another wish.
  if (voiceName) {
    const voice = { voiceId: voice_id, voiceName, voiceSamples: custom_voice_samples };
    return changeDraft(before, { text: '', ...voice });
  }
  // Below the wish may stand the part of the draft that it is about.
  const [request = '', ...rest] = text.split('\n\n');
  const part = rest.filter((text) => !text.startsWith('This is about')).join('\n\n');
  // The part has to stand in the draft word for word. If it doesn't, the whole draft is changed;
  // for a selection only the first paragraph is passed on then, so the part isn't read as a wish.
  if (!part || !before.includes(part)) {
    const isAboutPart = text.includes(selection);
    return changeDraft(before, { text: isAboutPart ? request : text, say });
  }
  const changed = changeDraft(part, { text: request, say });
  // The replacement is a function because signs like "$&" in a plain string would be expanded.
  // Only the first place where the part occurs is replaced.
  return changed?.draft
    ? { ...changed, draft: before.replace(part, () => changed.draft ?? part) }
    : changed;
}

/** As in a chat: without sources, the assistant looks for some itself. */
function writeFromWorkspace(
  { text, language }: Pick<Question, 'text' | 'language'>,
  attachments: DocumentInfo[],
  { custom_template_content, template_id }: NonNullable<ComposeCompletion['compose_params']>,
  context: RequestContext,
): { draft: string | undefined; search: ComposeSearch | undefined } {
  const agentPayload = JSON.stringify({
    customTemplateContent: custom_template_content,
    templateId: template_id,
  });
  const message = create(UserMessageProtoSchema, {
    text,
    attachments,
    agentIds: ['write'],
    agentPayload,
  });
  const question = { text, language, message, history: [], draft: '', cardTypes: [] };
  // No draft at all is treated like one without sources: the draft stays undefined and
  // completeDraft goes on to its next choice.
  const { draft, cited = [] } = writeDraft(question, context) ?? {};
  const workspace = new Workspace(context.store);
  // Cited items that the workspace doesn't find are skipped.
  const results = cited.flatMap(({ uuid }) => {
    const item = workspace.find(uuid);
    // The client asks for the texts that it wants.
    return item ? { ...toHit(item, context), body: undefined } : [];
  });
  // Marks such as [1] go, along with the space before them, since the sources are returned
  // separately as hits of a search.
  return {
    draft: draft?.replaceAll(/ ?\[\d+\]/g, ''),
    search: results.length > 0 ? { query: titleOf(text), results } : undefined,
  };
}

function answerFrom(
  sources: readonly PromptSource[],
  results: readonly PromptMessage[],
  wish: string,
): string {
  const texts = [...results.map(textOf), ...sources.map(({ content }) => content)];
  // Only words of four letters or more are compared, so "the" makes nothing fit. A wish without
  // any gives an empty set, because match returns null and Set accepts that.
  const words = new Set(wish.toLowerCase().match(/\p{L}{4,}/gu));
  // A line has to end like a sentence and share a word with the wish: "What about the budget?"
  // finds "The budget is approved." but not the heading "Budget".
  const fitting = texts
    .flatMap((text) => text.split('\n').flatMap(splitSentences))
    .filter(
      (line) =>
        /[.!?]\W*$/.test(line) &&
        (line.toLowerCase().match(/\p{L}{4,}/gu) ?? []).some((word) => words.has(word)),
    );
  return fitting.slice(0, 3).join(' ').trim() || 'Tell me what you would like to write about.';
}

function answerWith(
  text: string,
  calls: readonly { name: string; argument: object }[] = [],
): ChatGenerations {
  // Arguments are sent as a JSON string, not as an object, and each call gets an id of its own.
  const tool_calls = calls.map(({ name, argument }) => ({
    id: randomUUID(),
    function: { name, arguments: JSON.stringify(argument) },
  }));
  const chat_message = { '.tag': 'assistant_message', content: { text }, tool_calls } as const;
  return { results: [{ generations: [{ chat_message }] }] };
}

function textOf(message: PromptMessage): string {
  return message.content?.text ?? '';
}

function lastTextOf(messages: readonly PromptMessage[] = []): string {
  const last = messages.at(-1);
  return last ? textOf(last) : '';
}

function titleOf(wish: string): string {
  // "Write a letter about the new office." gives "The new office". Without "about", "on" or "for"
  // the whole wish is the title; either way it ends after 80 characters.
  const [, about = wish] = /\b(?:about|on|for)\s+(.+?)[.!?]?$/i.exec(wish.trim()) ?? [];
  return `${about.charAt(0).toUpperCase()}${about.slice(1, 80)}`;
}

/**
 * Makes a template of a text: what is special about it becomes a place to fill in. One that has such places is a
 * template already, and its terms and prices are to stay.
 */
function toTemplate(text: string): string {
  // Brackets followed by a parenthesis are Markdown links and don't count as places to fill in.
  if (/\[[^[\]\n]+\](?!\()/.test(text)) return text;
  // The order matters: addresses and dates go before numbers, or "12 March 2025" would become
  // "[number] March [number]".
  return text
    .replace(/[\w.+-]+@[\w.-]+\w/g, '[address]')
    .replace(date, '[date]')
    .replace(numbers, (_, ofClause?: string) => ofClause ?? '[number]')
    .replace(/\b(?:Monday|Tuesday|Wednesday|Thursday|Friday|Saturday|Sunday)\b/g, '[day]')
    .replace(addressed, (_, start, end) => `${start}[Name]${end}`)
    .replace(addressedInFrench, (_, start) => `${start}[Nom],`);
}

/** Clauses are counted, and laws are named by theirs: these stay for every case. */
const ofClause =
  /^[ \t>]*(?:#+ \d+(?:\.\d+)*|\d+(?:\.\d+)*[.)]|\d{1,2}(?:\.\d{1,2})+(?= [A-Z][a-z]))(?=\s)|(?:§+|\b(?:[Ss]ections?|[Aa]rticles?|[Cc]lauses?|[Pp]aragraphs?|Sec\.|Art\.)) ?\d+(?:[.]\d+)*/;
/**
 * The first alternative catches clause numbers so that toTemplate can put them back unchanged:
 * "Section 4 costs 500" becomes "Section 4 costs [number]".
 */
const numbers = new RegExp(
  `(${ofClause.source})|${/\+?\b\d[\d.,:/-]*\b(?: \d[\d.,:/-]*\b)*/.source}`,
  'gm',
);
const month =
  '(?:January|February|March|April|May|June|July|August|September|October|November|December)';
/**
 * The day may stand on either side of the month, and the year is optional. A colon behind the day
 * rules it out, since "March 10:30" is a time.
 */
const date = new RegExp(`\\b(?:\\d{1,2} ${month}|${month} \\d{1,2}\\b(?!:))(?:,? \\d{4}\\b)?`, 'g');
/** The next letter goes to somebody else. */
const addressed =
  /^((?:dear|hello|hi|hey) )(?!all\b|everyone\b|team\b|sir\b|madam\b)[^,!\n]{1,60}([,!])$/gim;
/**
 * Fits only when the greeting fills the line up to its comma: "Bonjour Claire," becomes "Bonjour
 * [Nom],".
 */
const addressedInFrench = /^((?:bonjour|bonsoir|chère?|madame|monsieur) )[^,\n]{1,60},$/gim;

/**
 * Its places are in square brackets, the form that toTemplate recognises, so an outline used as a
 * model later is kept as it is.
 */
function toOutline(wish: string): string {
  const title = titleOf(wish || 'Document');
  return `# ${title}\n\n[What it is about]\n\n## Details\n\n- [First point]\n- [Second point]\n\n## Next steps\n\n[Who does what]`;
}

interface Sound {
  name: string;
  description: string;
  say(text: string): string;
}

const friendly: Sound = {
  name: 'Friendly',
  description: 'Warm and close, as among colleagues',
  say: (sample) =>
    contract(sample)
      .replace(/\b(?:Dear|Hello) ([^,\n]+),/g, 'Hi $1!')
      .replace(/^(?:(?:Kind|Best) regards|Sincerely),$/gm, 'Talk soon,'),
};

const brief: Sound = {
  name: 'Brief',
  description: 'The point first, and little else',
  // Keeps the first two sentences and drops the rest, whatever they say.
  say: (sample) => splitSentences(sample).slice(0, 2).join(' ').trim(),
};

const formal: Sound = {
  name: 'Formal',
  description: 'Polite and exact',
  // "can't" has to be replaced before the general rule, which would turn it into "ca not".
  say: (sample) =>
    sample
      .replace(/\bcan't\b/g, 'cannot')
      .replace(/n't\b/g, ' not')
      .replace(/\bwe're\b/gi, 'we are'),
};

/** Undefined when the text says nothing of it. */
function soundOf(text: string): Sound | undefined {
  // Formal is tested first, but "less formal" is excluded and falls through to friendly.
  // "Informal" doesn't match either, as no word begins at its "formal".
  if (/(?<!\bless )\b(?:formal|polite)\b/i.test(text)) return formal;
  // An exclamation mark alone is enough to count as friendly, which is why the route for tones
  // removes them from the wish beforehand.
  if (/\b(?:friendl(?:y|ier)|warm(?:er)?|informal|casual|less formal)\b|!/i.test(text))
    return friendly;
  return /\b(?:short|brief|concise|direct)(?:er)?\b/i.test(text) ? brief : undefined;
}
