/*
 * Drives `SessionWork` through whole exchanges with a scripted assistant: each call to the API
 * takes the next entry of `answers`, and its parameters are recorded in `asked`. The tests then
 * look at the messages, the draft and the calls of `save`. These three are shared and reset before
 * each test, while the provided services stay.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ChatGenerations } from '#api/records/conversation.ts';
import type { ComposeCompletion, ComposeSearch } from '#api/routes/assistant.ts';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { ComposeSession } from '#services/compose/contract.ts';
import type { ComposePostRequest } from '../completion/send-message.ts';
import { draftVersionsOf } from '../versions/draft-versions.ts';
import { createSession } from './assistant-state.ts';
import { SessionWork } from './session-work.ts';

type Completion = ChatGenerations & { searches?: ComposeSearch[] };
type ToolCall = [name: string, argument: object | undefined];

const asked: ComposeCompletion[] = [];
/** What the assistant says to each call, in turn. */
let answers: (Promise<ChatGenerations> | Completion | Error)[];
const others = startTestProcess();
others.provide('hvk-api', {
  callApiV2: (async (_: string, { params }: { params: ComposeCompletion }) => {
    // A copy, so that a later change to the request's arrays can't alter what was recorded.
    asked.push(structuredClone(params));
    // An entry may be a promise, which lets a test hold an answer back until it resolves it.
    const answer = await answers.shift();
    // A script that has run out fails like a refused call, so an unforeseen call can't go by
    // unnoticed as an empty answer.
    if (!answer || answer instanceof Error) throw answer ?? new Error('nothing left to say');
    return answer;
  }) as never,
});
others.provide('compose', {
  loadDraftVersions: async () => ({ versions: [] }),
  saveDraftVersions: async () => {},
} as never);

function say(text: string, ...calls: ToolCall[]): ChatGenerations {
  const tool_calls = calls.map(([name, argument], index) => ({
    id: `call ${index}`,
    function: { name, ...(argument && { arguments: JSON.stringify(argument) }) },
  }));
  const chat_message = { '.tag': 'assistant_message', content: { text }, tool_calls } as const;
  return { results: [{ generations: [{ chat_message }] }] };
}
/**
 * `changes` ends up below the spoken text: 'Here it is.' with 'First draft.' becomes one message
 * with a blank line between them.
 */
const write = (content: string, changes = '') =>
  ['write_doc', { content, draft_modifications: changes, follow_up_suggestions: [] }] as ToolCall;
/**
 * The index counts from 0 in the order in which the sources were added.
 */
const read = (source_index: number) => ['read_source', { source_index }] as ToolCall;

const save = vi.fn<(session: ComposeSession) => Promise<void>>(async () => {});
const file = (name: string): ChatSource => ({
  type: 'local_file_content',
  uuid: name,
  fileName: name,
  content: `content of ${name}`,
});
const open = () => new SessionWork(createSession('session'), { save });
const surroundings = { transientSources: [], voices: [], templates: [], logComposeEvent: vi.fn() };
const post = (work: SessionWork, request: ComposePostRequest) => work.post(request, surroundings);
const draftOf = (work: SessionWork) =>
  findMarkdownDraft(work.state$.value.currentSession.artifacts)?.markdownContent;
const said = (work: SessionWork) =>
  work.state$.value.currentSession.messagesHistory.map(({ role, text }) => `${role}: ${text}`);

beforeEach(() => {
  asked.length = 0;
  answers = [];
  // Forgets the calls but keeps the implementation, which still returns a resolved promise.
  save.mockClear();
});

test('what the assistant has searched for is told, and becomes a source', async () => {
  const work = open();
  const results = ['a', 'b'].map((uuid) => ({ uuid, title: uuid }));
  answers = [{ ...say('Here it is.', write('# Plan')), searches: [{ query: 'Plan', results }] }];
  await post(work, { text: 'Write a plan' });
  const { currentSession } = work.state$.value;
  // The question is at 0. The search leaves two messages after it, its queries at 1 and the number
  // of its results at 2.
  expect(said(work)[2]).toBe('assistant: Considered 2 results');
  expect(currentSession.messagesHistory[1]?.actionContext?.queries).toEqual(['Plan']);
  expect(currentSession.sources).toHaveLength(2);
  expect(draftOf(work)).toBe('# Plan');
});

test('the assistant reads two sources, writes, and later hears how long its draft was', async () => {
  const work = open();
  for (const name of ['a.txt', 'b.txt']) work.dispatch({ type: 'addSource', source: file(name) });
  const draft = '# Plan\n\nThe secret plan';
  answers = [
    say('', read(0)),
    say('Now the other one', read(1)),
    say('Here it is.', write(draft, 'First draft.')),
    say('Yes'),
  ];
  const answering = post(work, { text: 'Write a plan' });
  // `post` hasn't been awaited yet, so the flag has to be up before anything asynchronous happens
  // in it.
  expect(work.state$.value.isWaitingForResponse).toBe(true);
  await answering;
  expect(work.state$.value.isWaitingForResponse).toBe(false);
  expect(draftOf(work)).toBe(draft);
  expect(said(work)).toEqual([
    'user: Write a plan',
    'assistant: Reading a.txt…',
    'assistant: Reading b.txt…',
    'assistant: Here it is.\n\nFirst draft.',
  ]);
  const [first, , third] = asked;
  // The names of the sources go out without their contents. The assistant gets a content only as
  // the result of a `read_source` call.
  expect(first?.sources.map(({ content }) => content)).toEqual(['', '']);
  // The third call carries both earlier rounds, each as the assistant's message followed by the
  // result of its tool, so index 3 is the content of b.txt.
  expect(third?.tool_messages.map((message) => message['.tag'])).toEqual([
    'assistant_message',
    'tool_message',
    'assistant_message',
    'tool_message',
  ]);
  expect(third?.tool_messages[3]?.content?.text).toContain('content of b.txt');

  await post(work, { text: 'Is it good?' });
  const history = JSON.stringify(asked[3]?.history);
  // In the history the length stands for the text, here 23 characters. The draft itself goes along
  // once, in `compose_params`.
  expect(history).toContain(`write_doc called with ${draft.length} characters.`);
  expect(history).not.toContain('secret');
  expect(asked[3]?.compose_params?.markdown_content).toBe(draft);
});

test.each<[string, (Error | ChatGenerations)[]]>([
  ['a refusal', [new Error('offline')]],
  ['a source that isn’t there', [say('', read(7))]],
  ['a tool that nobody has', [say('', ['delete_all', {}])]],
  ['a draft that is none', [say('', ['write_doc', { content: 1 }])]],
  ['no end', Array.from({ length: 60 }, () => say('', read(0)))],
])('%s ends the answer with one notice, and the draft stays', async (_, all) => {
  const work = open();
  work.dispatch({ type: 'addSource', source: file('a.txt') });
  work.dispatch({ type: 'setMarkdownContent', content: 'mine' });
  answers = all;
  await post(work, { text: 'Go on' });
  expect(said(work).at(-1)).toBe('system: Unable to get response, please try again');
  expect(work.state$.value.isWaitingForResponse).toBe(false);
  expect(draftOf(work)).toBe('mine');
  // Sixty scripted answers are more than may be used, so the row without an end has to stop at a
  // limit and not because the script ran out.
  expect(asked.length).toBeLessThan(60);
});

test('after a failure the same is asked again, and stands there once', async () => {
  const work = open();
  work.dispatch({ type: 'addSource', source: file('a.txt') });
  answers = [say('', read(0)), new Error('offline'), say('Here', write('# Plan'))];
  await post(work, { text: 'Rewrite', mustGenerateDraft: true });
  // Only a reading step and a failure follow the question, so `postAgain` cuts the history back to
  // before it, and posting puts it there anew.
  await work.postAgain(surroundings);
  expect(asked[2]?.new_message.content?.text).toBe('Rewrite');
  // This comes from the remembered request. The message in the history would give back only its
  // text and raw prompt.
  expect(asked[2]?.compose_params?.must_generate_draft).toBe(true);
  expect(draftOf(work)).toBe('# Plan');
  expect(said(work)).toEqual(['user: Rewrite', 'assistant: Here']);
});

test('a stopped answer changes nothing any more, not even the next one', async () => {
  const work = open();
  const late = Promise.withResolvers<ChatGenerations>();
  const next = Promise.withResolvers<ChatGenerations>();
  answers = [late.promise, next.promise];
  const stopped = post(work, { text: 'Write' });
  // The first call has to be out before it is stopped, else there would be no late answer to
  // ignore.
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  // Aborts the signal of the first answer and puts a new controller in its place, so the next
  // `post` isn't aborted as well.
  work.stop();
  expect(work.state$.value.isWaitingForResponse).toBe(false);
  const answering = post(work, { text: 'Write a plan' });
  late.resolve(say('', write('# Late')));
  await stopped;
  // The late answer has ended by now, but the flag belongs to the second question and must stay
  // up.
  expect(work.state$.value.isWaitingForResponse).toBe(true);
  next.resolve(say('Here', write('# Plan')));
  await answering;
  expect(draftOf(work)).toBe('# Plan');
  expect(said(work)).toEqual(['user: Write', 'user: Write a plan', 'assistant: Here']);
});

test('what the user chose and wrote meanwhile goes along', async () => {
  const work = open();
  answers = [say('Ok'), say('Ok')];
  work.dispatch({ type: 'setDraftConfig', config: { templateID: null, voiceID: 'mine' } });
  await work.post(
    { text: '', rawPromptText: '', mustGenerateDraft: true, updatedTemplateId: 'own' },
    {
      transientSources: [],
      voices: [
        {
          id: 'mine',
          name: 'Mine',
          description: '',
          sources: [],
          redraftedSamples: [{ contentType: 'Sales Email', text: 'Hi!' }],
        },
      ],
      templates: [{ id: 'own', name: 'Own', description: '', sources: [], templateContent: '# X' }],
      logComposeEvent: vi.fn(),
    },
  );
  // A request without any text leaves no message of the user.
  expect(said(work)).toEqual(['assistant: Ok']);
  // The template of the request wins over the null in the draft's config, while the voice comes
  // from that config. Of each voice sample only the text is sent.
  expect(asked[0]?.compose_params).toEqual({
    markdown_content: '',
    voice_id: 'mine',
    template_id: 'own',
    custom_template_content: '# X',
    custom_voice_samples: ['Hi!'],
    must_generate_draft: true,
  });
});

test('a session is saved when something changes in it, also when all of it is deleted', () => {
  const work = open();
  work.dispatch({ type: 'setDraftConfig', config: { voiceID: 'preset_informal' } });
  work.dispatch({ type: 'setInputContext', context: { type: 'selection', selectedText: 'a' } });
  // The config has created a draft without text, so the session was empty before and after and
  // isn't stored. The input context isn't part of the session at all.
  expect(save).not.toHaveBeenCalled();
  // The first 'a' saves, the second changes nothing, and the empty text saves because the session
  // had text before it. That makes two.
  for (const content of ['a', 'a', '']) work.write(content);
  expect(save).toHaveBeenCalledTimes(2);
});

test('who writes while an answer comes keeps every word, and has the answer', async () => {
  const work = open();
  const answer = Promise.withResolvers<ChatGenerations>();
  answers = [answer.promise];
  // `owned` is compared with the current draft to see whether that has changed meanwhile; `text`
  // is the common ground from which both sides are joined.
  const basis = { owned: '# Plan\n\nWe go.', text: '# Plan\n\nWe go.' };
  work.write(basis.owned);
  const answering = post(work, { text: 'Improve it' });
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  // The draft still equals `owned`, so this is a plain write. It also marks the state as written
  // on, because an answer is awaited.
  work.write(`${basis.text} Mine.`, basis);
  answer.resolve(say('Here', write('# A plan\n\nWe go.')));
  await answering;
  expect(draftOf(work)).toBe('# A plan\n\nWe go. Mine.');
  // Typed before the answer was on the screen.
  const seen = `${basis.text} Mine.`;
  // `owned` lacks the answer's new title, so the draft differs from it and the text is joined: the
  // title stays and the new words are added.
  work.write(`${seen} And more.`, { owned: seen, text: seen });
  expect(draftOf(work)).toBe('# A plan\n\nWe go. Mine. And more.');
  // The user had gone on writing when the answer came, so it isn't noted as written for someone
  // who waited, and the page won't let it grow word by word.
  expect(work.state$.value.writtenDraft).toBeUndefined();
});

test('a text from elsewhere that came while the user wrote stays beside theirs', () => {
  const work = open();
  work.write('Mine');
  const { currentSession } = work.state$.value;
  const [text] = currentSession.artifacts as [object];
  work.takeOver({ ...currentSession, artifacts: [{ ...text, markdownContent: 'Theirs' }] });
  const basis = { owned: 'Mine', text: 'Mine' };
  // 'Mine' is no longer the draft, and both sides have changed the same words. The user's text
  // wins, and 'Theirs' is put beside it because it had arrived from elsewhere.
  work.write('Mine, and more', basis);
  // A function, because the last call is a different one after `openOtherText`.
  const lastSaved = () => save.mock.lastCall?.[0];
  expect(draftOf(work)).toBe('Mine, and more');
  expect(lastSaved()?.otherTexts).toMatchObject([{ markdown: 'Theirs' }]);
  work.openOtherText('Theirs');
  expect(draftOf(work)).toBe('Theirs');
  // Opening a text doesn't take it out of the list, so 'Theirs' keeps the first place and the
  // draft that it replaced comes second.
  expect(lastSaved()?.otherTexts).toMatchObject([{}, { markdown: 'Mine, and more' }]);
});

test('a tone that its owner has changed or deleted stays as it was for the draft', async () => {
  const work = open();
  const toneOf = (text: string) => ({
    id: 'theirs',
    name: 'Cheery',
    redraftedSamples: [{ contentType: '', text }],
  });
  work.dispatch({
    type: 'setDraftConfig',
    config: { voiceID: 'theirs', voice: toneOf('Hey!') },
  });
  const changed = { ...toneOf('Dear all'), description: '', sources: [], isOwned: false };
  answers = [say('Done'), say('Done'), say('Done')];
  await work.post({ text: 'Shorter' }, surroundings);
  await work.post({ text: 'Longer' }, { ...surroundings, voices: [changed] });
  // Who chooses it again gets it as it is now.
  const again = { text: 'Rewrite', updatedVoiceId: 'theirs' };
  await work.post(again, { ...surroundings, voices: [changed] });
  const samples = asked.map(({ compose_params }) => compose_params?.custom_voice_samples);
  // Only the third request names the voice itself, and so takes the samples from the list.
  expect(samples).toEqual([['Hey!'], ['Hey!'], ['Dear all']]);
});

test('an answer on another machine leaves the text that was here among the versions', async () => {
  // Versions are looked up by session id, so an id of its own keeps those of the other tests out.
  const work = new SessionWork(createSession('shared'), { save });
  answers = [say('Here it is.', write('Mine'))];
  await post(work, { text: 'Write a plan' });
  const { currentSession } = work.state$.value;
  // No message here has the `ts` 5, so `takeOver` sees a new answer and keeps a version of it,
  // with 'Mine' as the text before.
  const answer = { role: 'assistant', text: '', ts: 5, actionContext: { type: 'draft_generated' } };
  work.takeOver({
    ...currentSession,
    messagesHistory: [...currentSession.messagesHistory, answer as ChatMessage],
    artifacts: [{ ...findMarkdownDraft(currentSession.artifacts), markdownContent: 'Theirs' }],
  });
  const { state$ } = draftVersionsOf('shared');
  const texts = () => state$.value.versions.map(({ markdown }) => markdown);
  // `takeOver` doesn't wait for the versions to be added, hence the polling.
  await expect.poll(texts).toEqual(['Mine', 'Theirs']);
});
