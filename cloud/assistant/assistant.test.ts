/*
 * Tests the assistant from outside, through a running cloud: questions go over the same gRPC-web
 * stream that clients use, and what was kept is read back through the routes. One cloud serves the
 * whole file, so chats and files of earlier tests are still there in later ones. ask waits for a
 * whole turn and returns its snapshots, answerOf picks the answer out of one, and read fetches the
 * stored chat. A second user stands for those with whom something is shared.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { createClient } from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-node';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import english from '#i18n/languages/en.ts';
import { parseMeetingBrief } from '#meeting-model/meeting-brief.ts';
import {
  AssistantMessageProto_Format,
  type ConversationStreamResponse,
  Conversations,
  type ConversationsUserRequestSchema,
} from '#schemas/conversation.ts';
import { TestSession } from '../cowork/testing/test-session.ts';
import { connectAs, signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

let cloud: Cloud;
let maya: RouteClient;
let oliver: RouteClient;
let accessToken: string;
// The token and the first client belong to the same user. The tests rely on it: they ask with the
// token and read the chat back with the client.
beforeAll(async () => {
  cloud = await startCloud();
  ({ accessToken } = await signIn(cloud));
  maya = await connectAs(cloud);
  oliver = await connectAs(cloud, 'oliver.ashworth@brightwater.example');
});
afterAll(() => cloud.close());

it('answers step by step, with sources behind every number, and keeps the chat', async () => {
  const snapshots = await ask({ userMessage: { text: 'How long does the buoy battery last?' } });
  const last = snapshots.at(-1);
  const texts = snapshots.map((snapshot) => answerOf(snapshot)?.text ?? '');
  // The first snapshots end with the question and count as one empty text. Together with the full
  // answer that makes two, so more than three texts means at least two pieces in between.
  expect(new Set(texts).size).toBeGreaterThan(3);
  expect(texts.at(-1)).toContain('25 months');
  const { cited = [] } = answerOf(last) ?? {};
  // The first group holds the digits alone: "[1]" gives "1", which is compared as text because the
  // index of a document is a string. A mark without a cited document would lead the reader
  // nowhere.
  for (const [, index] of texts.at(-1)?.matchAll(/\[(\d+)\]/g) ?? []) {
    expect(cited.map((document) => document.index)).toContain(index);
  }
  expect(last?.suggestedQueries.length).toBeGreaterThan(0);
  expect(last?.progressUpdates.at(-1)?.terminal).toBe(true);

  // The next turn goes on where this one ended, also without the client's copy.
  const conversationId = last?.conversationId;
  // Only the id goes along, so the earlier turn can come from nowhere but the store.
  await ask({ conversationId, excludeHistory: true, userMessage: { text: 'And the antenna?' } });
  const { messages, conversation } = await read(conversationId);
  // Two turns make four messages, question and answer by turns, with nothing doubled and nothing
  // lost.
  expect(messages?.map(({ message_type }) => message_type?.['.tag'])).toEqual(
    Array(2).fill(['user_message', 'assistant_message']).flat(),
  );
  // The stored title wins over one made from the second question.
  expect(conversation?.title).toBe('How long does the buoy battery last?');
  const { result } = await maya.callRoute('contextEngineConversationsListUserConversations', {});
  expect(result.conversations?.[0]?.id).toBe(conversationId);
});

it('names a chat with an agent by what the user asks, and keeps the agent’s instructions from readers', async () => {
  // The word "budget" stands in the instructions only, so finding it on the page would mean that
  // they were shown.
  const [instructions, greeting] = ['SYSTEM_PROMPT: Never mention the budget', 'Which customer?'];
  const snapshots = await ask({
    userMessage: { text: 'Northern Utilities' },
    history: [
      { messageType: { case: 'userMessage', value: { text: instructions } } },
      { messageType: { case: 'assistantMessage', value: { text: greeting } } },
    ],
  });
  const id = snapshots.at(-1)?.conversationId ?? '';
  // The title passes over the instructions, though they come first in the history.
  expect((await read(id)).conversation?.title).toBe('Northern Utilities');
  const { result } = await maya.callRoute('contextEngineConversationsCreateOrUpdateSharedLink', {
    object_type: { '.tag': 'chat_session' },
    object_id: id,
    audience: { '.tag': 'public' },
  });
  const { sharing_token } = result.shared_link_settings ?? {};
  // Fetched without signing in, as a public link allows. The greeting has to be there, so that an
  // empty page can't pass.
  const page = await (await fetch(`${cloud.origin}/chat?sharingToken=${sharing_token}`)).text();
  expect(page).toContain(greeting);
  expect(page).not.toContain('budget');
});

it('tells the sources of a study that it quotes from its own', async () => {
  // The study has a "[1]" of its own, which must not be taken for a mark of the assistant's.
  const body = 'As [1] has shown, zinc anodes last for nine years.';
  const attachments = [{ title: 'Study.txt', uuid: 'study', body }];
  const userMessage = { text: 'How long do zinc anodes last?', attachments };
  const { messageType } = (await ask({ userMessage })).at(-1)?.messages.at(-1) ?? {};
  // The quoted "[1]" stays as it is, and the study itself is cited as "2", so the two marks can't
  // be mixed up.
  expect(messageType?.value).toMatchObject({ text: `${body} [2]`, cited: [{ index: '2' }] });
});

it('shows readers in a browser the figures of a chart and the names of attached files', async () => {
  // The name holds angle brackets to show that the page escapes it, and the file has a heading but
  // no rows.
  const attachments = [{ title: 'a<b>.csv', uuid: 'file', body: 'Item,Price' }];
  const flairCapabilities = ['flair.component.chart.v1'];
  const text = 'Show a chart of the prices';
  // Takes the last snapshot as an array of one, which is where the finished answer and its cards
  // are.
  const [first] = (await ask({ userMessage: { text, attachments }, flairCapabilities })).slice(-1);
  // It isn't about the team's tasks.
  expect(answerOf(first)?.flair).toEqual([]);
  // Goes on in the same chat, so that one shared page holds both the attached file and the chart.
  const [last] = (
    await ask({
      conversationId: first?.conversationId,
      userMessage: { text: 'Show a chart of our tasks' },
      flairCapabilities,
    })
  ).slice(-1);
  const { result } = await maya.callRoute('contextEngineConversationsCreateOrUpdateSharedLink', {
    object_type: { '.tag': 'chat_session' },
    object_id: last?.conversationId ?? '',
    audience: { '.tag': 'public' },
  });
  const { sharing_token } = result.shared_link_settings ?? {};
  const page = await (await fetch(`${cloud.origin}/chat?sharingToken=${sharing_token}`)).text();
  // The brackets come out as numeric character references, so the name is shown as text and not
  // read as a tag.
  expect(page).toContain('<li>a&#60;b&#62;.csv</li>');
  // The page has a chart as a table, where each row has a name and two numbers.
  expect(page).toMatch(/<tr><td>Harbor Buoy 2<\/td><td>\d+<\/td><td>\d+<\/td><\/tr>/);
});

it('joins what two devices of one person ask in a chat, also at the same time', async () => {
  const [first] = (await ask({ userMessage: { text: 'Hello' } })).slice(-1);
  const { conversationId, messages: history } = first ?? {};
  // Fixed after the first turn. Each later request sends this same history, so it knows nothing of
  // the others.
  const chat = { conversationId, history };
  await ask({ ...chat, userMessage: { text: 'How long does the buoy battery last?' } });
  // Neither of these has heard of that.
  const questions = ['Who leads Atlas pricing?', 'Thanks'];
  // Started together, so that the two turns overlap. Each has to find the other's messages when it
  // saves.
  await Promise.all(questions.map((text) => ask({ ...chat, userMessage: { text } })));
  const { messages = [] } = await read(conversationId);
  // Four questions were asked, so eight messages are expected. The strict alternation also shows
  // that no question has slipped between another one and its answer.
  expect(messages.map(({ message_type }) => message_type?.['.tag'])).toEqual(
    Array(4).fill(['user_message', 'assistant_message']).flat(),
  );
});

it('gives searches for things some of them, and filters for the others', async () => {
  // The source makes this a question from a search field, whose answer is data for the client and
  // not words.
  const request = { source: 'serp-omnibox', userMessage: { text: 'slides about pricing' } };
  const { text, format } = answerOf((await ask(request)).at(-1)) ?? {};
  expect(format).toBe(AssistantMessageProto_Format.JSON);
  // The text of a JSON answer wraps its data in a content field.
  const { content } = JSON.parse(text ?? '');
  // "slides" turns into a filter for presentations, while the rest of the words finds the document
  // by its title.
  expect(content.filters).toMatchObject([{ type: 'contentType', id: 'presentation' }]);
  expect(content.results[0].title).toBe('Atlas pricing: kickoff');
});

it('writes down what is said in a recording', async () => {
  // Searches for the recording to learn its id, which the test doesn't know beforehand.
  const { result } = await maya.callRoute('nzqSearch', { query_text: 'design critique.mp4' });
  const hits = result.results?.map(({ query_result }) => query_result) ?? [];
  // Hits are of several kinds, and not each has a title, so the field is checked before it is
  // read.
  const recording = hits.find((hit) => hit && 'title' in hit && hit.title?.endsWith('.mp4'));
  const uuid = recording && 'uuid' in recording ? recording.uuid : '';
  // Only the id is attached: what is said has to come from the stored recording.
  const userMessage = { text: 'Transcribe a video', attachments: [{ uuid }] };
  const answer = answerOf((await ask({ userMessage })).at(-1));
  // A transcript opens with the time in bold, counted from the start of the recording.
  expect(answer?.text).toMatch(/^\*\*00:00\*\* Welcome to/);
  expect(answer?.cited).toMatchObject([{ uuid }]);
});

it('keeps nothing of what isn’t to be kept, and nothing that was deleted meanwhile', async () => {
  // The first snapshot has an id although nothing is stored, so there is something to look for.
  const [secret] = await ask({ skipPersistence: true, userMessage: { text: 'A secret' } });
  await expect(read(secret?.conversationId)).rejects.toMatchObject({ status: 404 });

  let id = '';
  // Reads the stream by hand, because ask would return only after the answer was saved. The chat
  // is deleted once, at the first snapshot, while the rest is still being written.
  for await (const { conversationId } of stream({ userMessage: { text: 'tidewatch alarm' } })) {
    if (!id) {
      id = conversationId;
      const conversation_ids = [id];
      await maya.callRoute('contextEngineConversationsDeleteUserConversations', {
        conversation_ids,
      });
    }
  }
  // By now the stream has ended and tried to save its answer, which must not bring the chat back.
  await expect(read(id)).rejects.toMatchObject({ status: 404 });
});

it('keeps all of several chats that are brought to it, or none', async () => {
  const whole = { conversation_metadata: { id: 'whole' }, messages: [] };
  // The cast gets past the types, which don't allow a chat without messages.
  const broken = { conversation_metadata: { id: 'broken' }, messages: undefined as never };
  // The good chat comes first on purpose: saving one after the other would have kept it before the
  // broken one failed.
  const conversations = [whole, broken];
  const save = maya.callRoute('contextEngineConversationsSaveUserConversations', { conversations });
  await expect(save).rejects.toMatchObject({ status: 500 });
  const find = { conversation_id: 'whole' };
  const found = maya.callRoute('contextEngineConversationsGetUserConversation', find);
  // Not found means that the good chat was undone or not written at all.
  await expect(found).rejects.toMatchObject({ status: 404 });
});

it('shares a chat by its link, and makes a copy for who answers there', async () => {
  const [first] = await ask({ userMessage: { text: 'tidewatch thresholds' } });
  const object_id = first?.conversationId ?? '';
  // Sets the audience of the same chat each time and returns the token of its link.
  const share = async (audience: 'public' | 'team_only' | 'none') => {
    const { result } = await maya.callRoute('contextEngineConversationsCreateOrUpdateSharedLink', {
      object_type: { '.tag': 'chat_session' },
      object_id,
      audience: { '.tag': audience },
    });
    return result.shared_link_settings?.sharing_token ?? '';
  };
  const sharing_token = await share('team_only');
  // Reads the link as the second user, who isn't the owner.
  const open = () =>
    oliver.callRoute('contextEngineConversationsGetUserConversation', { sharing_token });
  // Asked after the link was made, so it isn't part of what was shared.
  await ask({ conversationId: object_id, userMessage: { text: 'A secret' } });
  const { result: seen } = await open();
  // Two messages are the first question and its answer: the link shows the chat as it was when it
  // was shared.
  expect(seen.messages).toHaveLength(2);
  expect(seen.conversation?.owner).toMatchObject({ display_name: 'Maya Lindqvist' });
  const address = `${cloud.origin}/chat?sharingToken=${sharing_token}`;
  // The link is for the team only, and a plain visit doesn't say who is reading, so nothing of the
  // chat may show.
  expect(await (await fetch(address)).text()).not.toContain('tidewatch');
  const body = new URLSearchParams({ account: 'account-oliver-ashworth' });
  // Posting the account says who reads, and this reader belongs to the team.
  const readIt = async () => (await fetch(address, { method: 'POST', body })).text();
  expect(await readIt()).toContain('tidewatch thresholds');
  // The mark of a source says which one it is.
  expect(await readIt()).toMatch(/<li>\[1\] <a href="https:[^"]+">[^<]+<\/a><\/li>/);

  // Who was given one answer finds no way to the rest of the chat.
  const { messages: all = [] } = await read(object_id);
  // Shares a single answer, which is the second message of the chat.
  const { result: answerLink } = await maya.callRoute(
    'contextEngineConversationsCreateOrUpdateSharedLink',
    {
      object_type: { '.tag': 'chat_message' },
      object_id: all[1]?.id ?? '',
      audience: { '.tag': 'public' },
    },
  );
  const { result: ofAnswer } = await oliver.callRoute(
    'contextEngineConversationsGetUserConversation',
    { sharing_token: answerLink.shared_link_settings?.sharing_token ?? '' },
  );
  // The question comes along with its answer, and nothing else.
  expect(ofAnswer.messages).toHaveLength(2);
  expect(JSON.stringify(ofAnswer)).not.toContain(sharing_token);
  // A preview is taken from the latest answer of the chat, which the reader of this one wasn't
  // given.
  expect(ofAnswer.conversation).not.toHaveProperty('preview');

  const { accessToken: olivers } = await signIn(cloud, 'oliver.ashworth@brightwater.example');
  // Gives the sharing token but no conversation id, which is what makes a copy of the chat.
  const request = { sharingToken: sharing_token, userMessage: { text: 'What about sites?' } };
  const copy = (await ask(request, olivers)).at(-1);
  // The new id shows that the reader writes in a chat of their own.
  expect(copy?.conversationId).not.toBe(object_id);
  // The copy has the two shared messages and the two of this turn, without the question that the
  // owner asked later.
  expect(copy?.messages).toHaveLength(4);
  // The owner's chat still has its own two turns; the reader's question hasn't got into it.
  expect((await read(object_id)).messages).toHaveLength(4);
  // Sharing again brings the link up to date, so it now shows both turns.
  await share('team_only');
  expect((await open()).result.messages).toHaveLength(4);
  // Ending the sharing still returns the old token, but the link no longer opens with it.
  expect(await share('none')).toBe(sharing_token);
  await expect(open()).rejects.toMatchObject({ status: 404 });
  expect(await readIt()).toContain('isn’t shared with Oliver Ashworth');
  // Sharing after an end makes a new token, and the old one stays closed. Whoever had the first
  // link doesn't get in again by it.
  const later = await share('public');
  expect(later).not.toBe(sharing_token);
  await expect(open()).rejects.toMatchObject({ status: 404 });
  const readPublic = async () => (await fetch(`${cloud.origin}/chat?sharingToken=${later}`)).text();
  expect(await readPublic()).toContain('tidewatch thresholds');
  // A public link goes on working while its owner is suspended.
  await cloud.control.setSuspended('maya.lindqvist@brightwater.example', true);
  expect(await readPublic()).toContain('tidewatch thresholds');
  // Undone at once, because the later tests sign their requests as this user.
  await cloud.control.setSuspended('maya.lindqvist@brightwater.example', false);
});

it('tells readers of a shared chat what stands in it, and nothing besides', async () => {
  const flairCapabilities = ['flair.component.question_prompt.v1'];
  const asked = (await ask({ flairCapabilities, userMessage: { text: 'Ask me' } })).at(-1);
  const conversationId = asked?.conversationId ?? '';
  // The id of the card that asks, which the next message needs to answer it.
  const envelopeId = answerOf(asked)?.flair[0]?.envelopeId ?? '';
  // Builds one value as the card sends it back. The constant type keeps the name of the case
  // exact, which the generated types ask for.
  const param = (key: string, value: string) => ({
    key,
    value: { case: 'stringValue' as const, value },
  });
  // Answers the card with two values, one harmless and one secret. Only the first may be found
  // later.
  await ask({
    conversationId,
    userMessage: {
      flairAction: { envelopeId, params: [param('when', 'Today'), param('code', 'hidden 4711')] },
    },
  });
  // Even the owner's stored chat doesn't have the secret answer, so it was hidden before it was
  // written.
  expect(JSON.stringify(await read(conversationId))).not.toContain('hidden');
  // From here on, what readers must not see contains "hidden" or "A secret price", so two searches
  // cover the address, the path, the tool's result, the rephrased question and the payload.
  const creator = { displayName: 'Ann', email: 'hidden@example.com' };
  const url = 'file:///home/hidden/offer.md';
  const attachments = [{ uuid: 'offer', title: 'offer.md', url, body: 'A secret price', creator }];
  const value = { toolCallId: 'call', name: 'read_file', content: 'hidden file' };
  // The tool message comes in through the client's history and has to be joined to the stored chat
  // to matter here.
  await ask({
    conversationId,
    history: [{ id: 'tool', messageType: { case: 'toolMessage', value } }],
    userMessage: {
      text: 'What does the offer say?',
      rephrased: 'What does the hidden offer say?',
      agentPayload: JSON.stringify({ markdownContent: 'hidden draft' }),
      attachments,
    },
  });
  // Shares as the owner and reads as the second user, for a whole chat or a single message.
  const readShared = async (object_type: 'chat_session' | 'chat_message', object_id: string) => {
    const { result } = await maya.callRoute('contextEngineConversationsCreateOrUpdateSharedLink', {
      object_type: { '.tag': object_type },
      object_id,
      audience: { '.tag': 'team_only' },
    });
    const { sharing_token = '' } = result.shared_link_settings ?? {};
    const route = 'contextEngineConversationsGetUserConversation';
    return (await oliver.callRoute(route, { sharing_token })).result;
  };
  const shared = await readShared('chat_session', conversationId);
  const all = JSON.stringify(shared);
  // The name of the file and the harmless answer must be there, so the checks for what is missing
  // can't pass on an empty result.
  expect(all).toContain('offer.md');
  expect(all).toContain('Today');
  expect(all).not.toContain('hidden');
  expect(all).not.toContain('A secret price');

  // Neither does one answer tell how the chat began, nor of the files that its question only brings along.
  await ask({ conversationId, userMessage: { text: 'Thanks', attachments } });
  const { messages } = await read(conversationId);
  // Shares the last answer only, which followed "Thanks".
  const answer = await readShared('chat_message', messages?.at(-1)?.id ?? '');
  // The title is that of the question before the answer, not that of the chat.
  expect(answer.conversation?.title).toBe('Thanks');
  expect(answer.messages?.[0]).toMatchObject({ message_type: { attachments: [] } });

  // Found documents are there as they are shown, also where the answer is made for code.
  const cards = ['flair.component.search_results.v1'];
  // One answer shows its documents on a card, the other as JSON within its text. The content has
  // to be left out of both.
  const found = [
    { flairCapabilities: cards, userMessage: { text: 'Show me the budget' } },
    { source: 'serp-omnibox', userMessage: { text: 'slides about pricing' } },
  ];
  for (const request of found) {
    const id = (await ask(request)).at(-1)?.conversationId ?? '';
    // The backslashes are optional because JSON within a text is escaped once more: "body":"x"
    // turns into \"body\":\"x\". The owner's chat has to hold the content, or its absence below
    // would prove nothing.
    expect(JSON.stringify(await read(id))).toMatch(/"body\\*":\\*"\w/);
    const seen = JSON.stringify(await readShared('chat_session', id));
    // Readers get the short description in place of the content.
    expect(seen).toMatch(/"description\\*":\\*"\w/);
    expect(seen).not.toMatch(/"body\\*":\\*"\w/);
  }
});

it('writes a document beside the chat, and changes it', async () => {
  const agentPayload = '{"voiceId": "preset_neutral"}';
  // Each call names the same neutral tone, and with an id it goes on with the document of that
  // chat.
  const write = async (text: string, conversationId?: string) =>
    (await ask({ conversationId, userMessage: { text, agentIds: ['write'], agentPayload } })).at(
      -1,
    );
  const first = await write('Write an e-mail about the new price for my team');
  expect(first?.draft?.content).toContain('**The new price**');
  // The request said voiceId, and the payload that comes back says voice_id.
  expect(JSON.parse(first?.draft?.writeAgentPayload ?? '')).toMatchObject({
    voice_id: 'preset_neutral',
  });
  const second = await write('Add that we meet on Friday', first?.conversationId);
  // The document still begins as before, and the new sentence has a line of its own: it was
  // changed, not written anew.
  expect(second?.draft?.content).toMatch(/^\*\*The new price\*\*[\s\S]+\nWe meet on Friday\.\n/);
  const third = await write('Make it more informal', first?.conversationId);
  // The tone asked for in words wins over the neutral one that the request still names.
  expect(JSON.parse(third?.draft?.writeAgentPayload ?? '')).toMatchObject({
    voice_id: 'preset_informal',
  });

  // Its link shows the document, too, as it is now.
  const { result } = await maya.callRoute('contextEngineConversationsCreateOrUpdateSharedLink', {
    object_type: { '.tag': 'chat_session' },
    object_id: first?.conversationId ?? '',
    audience: { '.tag': 'team_only' },
  });
  const { sharing_token = '' } = result.shared_link_settings ?? {};
  // Comes after the link was made, so what it adds isn't part of what was shared.
  await write('Add that we meet on Monday', first?.conversationId);
  const shared = await oliver.callRoute('contextEngineConversationsGetUserConversation', {
    sharing_token,
  });
  // The draft is that of the third turn, without the sentence about Monday. The exact comparison
  // also shows that the payload with template and tone isn't passed on.
  expect(shared.result.conversation?.draft).toEqual({ content: third?.draft?.content });
  const page = await fetch(`${cloud.origin}/chat?sharingToken=${sharing_token}`, {
    method: 'POST',
    body: new URLSearchParams({ account: 'account-oliver-ashworth' }),
  });
  expect(await page.text()).toContain('<strong>The new price</strong>');

  const text = 'about the Northern rollout';
  // Names the template by its id, so the text has to give nothing but the subject.
  const byTemplate = { agentIds: ['write'], agentPayload: '{"templateId": "status_report"}' };
  const report = (await ask({ userMessage: { text, ...byTemplate } })).at(-1);
  expect(report?.draft?.content).toMatch(
    /^# The Northern rollout: status report\n[\s\S]+## In short/,
  );
  // Without a subject it is what the library shows, until the user names one.
  const summary = { text: 'Use the template “Status report” to create a draft', ...byTemplate };
  const open = (await ask({ userMessage: summary })).at(-1);
  // White space is evened out on both sides, so that only the words are compared.
  const shown = english.assist_templates_status_report_content.replace(/\s+/g, ' ').trim();
  expect(open?.draft?.content.replace(/\s+/g, ' ')).toBe(shown);
  // Names only a subject, in the chat where the template still stands unfilled.
  const name = { text: 'Atlas pricing', ...byTemplate };
  const [named] = (await ask({ conversationId: open?.conversationId, userMessage: name })).slice(
    -1,
  );
  // The heading takes the new subject, and the body now has facts about it, so the template was
  // filled and not just renamed.
  expect(named?.draft?.content).toMatch(/^# Atlas pricing: status report[\s\S]+Small customers/);
  const shorter = await write('Make it shorter', report?.conversationId);
  // Counts the points of the lists, as lines that begin with a dash. A missing draft counts as
  // none.
  const countLines = (draft = '') => draft.match(/^- /gm)?.length ?? 0;
  // Shorter means fewer points than in the report that the chat began with.
  expect(countLines(shorter?.draft?.content)).toBeLessThan(countLines(report?.draft?.content));
});

it('who has chosen sources can go on asking about them', async () => {
  // This target means that only the given sources count, not the rest of what the team has.
  const searchParams = { searchTarget: { case: 'noSearch', value: {} } } as const;
  // The price stands in this file, which is attached to the first question alone.
  const offer = { uuid: 'offer', title: 'offer.txt', body: 'The pump costs 4711 euros.' };
  const first = { text: 'What does the pump cost?', attachments: [offer] };
  const [begun] = await ask({ searchParams, userMessage: first });
  // Sends no attachment, so an answer has to draw on the file from the earlier turn.
  const goOn = async (text: string) => {
    const { conversationId } = begun ?? {};
    const answers = await ask({ conversationId, searchParams, userMessage: { text } });
    return answerOf(answers.at(-1))?.text;
  };
  expect(await goOn('How many euros for the pump?')).toContain('4711');
  // The sources still bound the answer: a question they don't cover is refused and not looked up
  // elsewhere.
  expect(await goOn('Who leads Atlas pricing?')).toContain('Your sources say nothing');
});

it.each([
  ['status_report', 'Status report', /^# Atlas pricing: status report\n\n/],
  ['follow_up_email', 'Follow-up email', /^\*\*Subject:.+Atlas pricing\n\nHi Anna,\n\n/],
])('takes what was written along to another template: %s', async (templateId, name, start) => {
  // Has both a sentence and a table, to show that both kinds of content survive the move.
  const written = 'We met on Tuesday.\n\n| Item | Price |\n| --- | --- |\n| Crane | €1,200 |\n';
  // The old document has its own title and greeting, which belong to the form and may change with
  // the template.
  const agentPayload = JSON.stringify({
    markdownContent: `# Atlas pricing\n\nDear Anna,\n\n${written}`,
    templateId,
    templateDisplayName: name,
  });
  const text = `Write a new draft using the ${name} Template`;
  const answer = (await ask({ userMessage: { text, agentIds: ['write'], agentPayload } })).at(-1);
  // The heading or subject and the greeting follow the new template: "Dear Anna" becomes "Hi Anna"
  // in the e-mail.
  expect(answer?.draft?.content).toMatch(start);
  // The rest has to be found unchanged, letter by letter.
  expect(answer?.draft?.content).toContain(written);
});

it('greets by a team’s template whom a letter goes to', async () => {
  // Has one gap, for the name, and no place for the subject.
  const customTemplateContent = 'Dear [Name],\n\nKind regards';
  const agentPayload = JSON.stringify({ templateId: 'own', customTemplateContent });
  const text = 'Write a letter to Ms Brandt about Zorgon 9';
  const answer = (await ask({ userMessage: { text, agentIds: ['write'], agentPayload } })).at(-1);
  // Compared as a whole: the gap is filled from the request, and nothing is added about the
  // subject.
  expect(answer?.draft?.content).toBe('Dear Ms Brandt,\n\nKind regards');
});

it('writes the minutes of the last meeting by the template of a team', async () => {
  // Has gaps in the heading and in a list, and a closing word that belongs to the template itself.
  const customTemplateContent =
    '# Minutes: [Project]\n\n## Decisions\n\n- [Decision]\n\nConfidential';
  const agentPayload = JSON.stringify({ templateId: 'own', customTemplateContent });
  const text = 'Write the minutes of my last meeting';
  const answer = (await ask({ userMessage: { text, agentIds: ['write'], agentPayload } })).at(-1);
  // The classes without brackets make sure that both gaps were filled, while the last word shows
  // that the fixed text was kept to the end.
  expect(answer?.draft?.content).toMatch(
    /^# Minutes: [^[\]]+\n\n## Decisions\n\n- [^[][\s\S]+Confidential$/,
  );
});

it.each(['Zorgon 9', 'heat pumps', 'the maintenance contract', 'the price of the HX-200'])(
  'says nothing in a letter about %s that only shares a word with it',
  async (subject) => {
    const payload = {
      templateId: 'own',
      customTemplateContent: 'Dear [customer],\n\nKind regards',
    };
    const userMessage = { agentIds: ['write'], agentPayload: JSON.stringify(payload) };
    const text = `Write a letter about ${subject}`;
    const answer = (await ask({ userMessage: { text, ...userMessage } })).at(-1);
    // The draft equals the template, gap included. Text from a document that merely shares a word
    // with the subject would show up here.
    expect(answer?.draft?.content).toBe(payload.customTemplateContent);
  },
);

it.each([
  ['How many days of leave do I have?', false],
  ['who leads atlas pricing', false],
  ['Quand est ma prochaine réunion ?', false],
  ['thanks', false],
  ['Summarize my week', false],
  ['Can you prepare a letter to Oliver about the budget?', true],
  ['The plan for Atlas pricing', true],
])('who has chosen to write for good and says “%s” gets a draft: %s', async (text, isDraft) => {
  // The agent "write" without a draft makes writeDraft the first skill to be asked. For a plain
  // question it has to decline, so that the skills after it can answer.
  const answer = (await ask({ userMessage: { text, agentIds: ['write'] } })).at(-1);
  // An answer without a draft is the sign that another skill took the question.
  expect(answer?.draft !== undefined).toBe(isDraft);
});

it('writes for code what features ask it for, with links that lead somewhere', async () => {
  const ofMeeting =
    'Title: "Tidewatch design critique"\n- Haruka <haruka.ishida@brightwater.example>';
  // Asks as a named feature does, and reads the answer as JSON. Words in place of data would make
  // the parse throw.
  const askFor = async (source: string, text: string) => {
    const answer = answerOf((await ask({ source, userMessage: { text } })).at(-1));
    return JSON.parse(answer?.text ?? '');
  };
  const wish = '\n## User Instructions (first)\nBegin with what we have decided';
  // The wish is added after the meeting, under a heading of its own, and asks for the decisions to
  // come first.
  const brief = parseMeetingBrief(await askFor('corvane_calendar_prep', ofMeeting + wish));
  // The lists have to match in length, too: exactly three action items and one attendee. The
  // attendee's full name isn't in the request, which gives only a first name and an address.
  expect(brief).toMatchObject({
    backgroundFull: expect.stringMatching(/^(?:The map leaves|Thresholds are set)/),
    actionItems: [{ owner: expect.any(String), status: 'open' }, {}, {}],
    keyAttendees: [{ name: 'Haruka Ishida' }],
  });
  const ofNobody = 'Title: "Plan the week"';
  // A meeting without attendees still has to give a brief that the parser accepts.
  expect(parseMeetingBrief(await askFor('corvane_calendar_prep', ofNobody))).toBeDefined();
  // Looks up the links of the brief through another route, which shows that they belong to real
  // documents.
  const { result } = await maya.callRoute('nzqGetLinkMetadata', {
    url_or_uuids: (brief?.backgroundSources ?? []).map(({ url }) => ({
      link_type: { '.tag': 'url', url },
    })),
  });
  expect(result.results?.map(({ title }) => title)).toEqual(
    expect.arrayContaining(['Tidewatch dashboard: plan']),
  );

  const event = '<event>\nURLs:\n  - https://notes.example/tidewatch/plan\n</event>';
  const { actions } = await askFor('calendar_dynamic_actions', event);
  // Takes the second of the suggested actions, the one that opens a chat.
  const [, review] = actions;
  expect(review).toMatchObject({ type: 'open_chat', label: 'Review the risks' });
  // Sends the prompt of the action as a user would, to show that it leads to an answer.
  const answer = answerOf((await ask({ userMessage: { text: review.params.prompt } })).at(-1));
  expect(answer?.text).toContain('Operators may miss the map');
});

it.each([
  ['Create a folder called /Plans', 'create_folder', { path: '/Plans' }],
  ['Create a folder “Plans” in my files', 'create_folder', { path: '/Plans' }],
  ['Copy /a.txt to /b.txt', 'copy_files', { files: [{ from_path: '/a.txt', to_path: '/b.txt' }] }],
])('asks the client to do it: %s', async (text, name, expected) => {
  // The client is to carry this out, so the answer holds a tool call with its arguments.
  const [call] = answerOf((await ask({ userMessage: { text } })).at(-1))?.toolCalls ?? [];
  expect(call?.name).toBe(name);
  // The arguments travel as JSON text. "Plans" and "/Plans" both have to end up as the path
  // "/Plans".
  expect(JSON.parse(call?.arguments ?? '')).toEqual(expected);
});

it('shows cards to who can draw them, and acts on their buttons', async () => {
  const text = 'Schedule a meeting about prices';
  // Names no types of cards that it can draw, so it must get none.
  const plain = answerOf((await ask({ userMessage: { text } })).at(-1));
  expect(plain?.flair).toEqual([]);
  const flairCapabilities = ['flair.component.confirm_prompt.v1'];
  const shown = (await ask({ flairCapabilities, userMessage: { text } })).at(-1);
  const [card] = answerOf(shown)?.flair ?? [];
  const { envelopeId = '', typeUri = '' } = card ?? {};
  // Presses a button of the card: the action names the card by the id of its envelope.
  const answer = await ask({
    flairCapabilities,
    conversationId: shown?.conversationId,
    history: shown?.messages,
    userMessage: { flairAction: { envelopeId, typeUri, actionId: 'approve' } },
  });
  const [changed] = answerOf(answer.at(-1))?.flair ?? [];
  // The id stays the same, so this is the earlier card in a new state and not a second one.
  expect(changed?.envelopeId).toBe(envelopeId);
  expect(changed?.payloadOrEmpty.value?.component).toMatchObject({
    case: 'confirmPrompt',
    value: { state: 5 },
  });
});

it('speaks the language of the question on cards, too', async () => {
  const flairCapabilities = ['flair.component.confirm_prompt.v1'];
  const text = 'Planifie une réunion au sujet des prix';
  const [card] =
    answerOf((await ask({ flairCapabilities, userMessage: { text } })).at(-1))?.flair ?? [];
  // The labels are translated, and the title taken from the question reads as the user wrote it,
  // though the skills work with the English text.
  expect(card?.payloadOrEmpty.value?.component.value).toMatchObject({
    intent: { title: 'Créer une réunion', actions: [{ label: 'Créer' }, { label: 'Annuler' }] },
    displayAttributes: [{ label: 'Titre', valueText: 'prix' }, { label: 'Début' }],
  });
});

it.each([
  ['Show me a chart of our tasks', 'chart'],
  ['Show me pictures of the harbor buoy', 'image_set'],
  ['Show me a recording about the buoy', 'video_card'],
  ['Connect Outlook', 'connector_card'],
  ['Help me plan the launch of the buoy', 'refinement_cards'],
  ['Ask me', 'question_prompt'],
])('%s: %s', async (text, name) => {
  // The client can draw one type only. The comparison of the lists then asks for exactly one card,
  // and of that type.
  const flairCapabilities = [`flair.component.${name}.v1`];
  const answer = answerOf((await ask({ flairCapabilities, userMessage: { text } })).at(-1));
  expect(answer?.flair.map(({ typeUri }) => typeUri)).toEqual(flairCapabilities);
});

it.each([
  'Tidy up the Beacon mobile alerts folder in the background',
  'Tidy up my Receipts folder',
])('%s: hands it to an agent, and shows where it is done', async (text) => {
  await cloud.control.setCoworkPace(0);
  const mode = { '.tag': 'overwrite' } as const;
  // Runs for both cases. It puts a picture into the folder that the second one tidies, and
  // overwriting lets the upload be repeated under the same path.
  await maya.callRoute('filesUpload', { path: '/Receipts/Taxi.png', contents: '', mode });
  const flairCapabilities = ['flair.component.cowork_background_task.v1'];
  const answer = answerOf((await ask({ flairCapabilities, userMessage: { text } })).at(-1));
  const component = answer?.flair[0]?.payloadOrEmpty.value?.component;
  // Narrows the type for the lines below, and says what is missing if another card or none has
  // come.
  if (component?.case !== 'coworkBackgroundTask') throw new Error('There is no card');
  const { sessionId, folderPath } = component.value;
  const session = new TestSession(maya, sessionId);
  // Waits until the agent has finished. The turn it reports has to be the one that the card names.
  expect(await session.untilIdle()).toMatchObject({ id: component.value.turnId });
  // A folder for pictures in the place named by the card shows that the work was done there.
  expect(await session.list(folderPath)).toContain('Pictures');
});

/**
 * Reads the stream to its end, so the turn has been saved by the time it returns.
 */
async function ask(
  request: MessageInitShape<typeof ConversationsUserRequestSchema>,
  token?: string,
): Promise<ConversationStreamResponse[]> {
  const snapshots: ConversationStreamResponse[] = [];
  for await (const snapshot of stream(request, token)) snapshots.push(snapshot);
  return snapshots;
}

/**
 * Opens the stream without waiting for it, for tests that act while an answer is being written.
 * Without a token it asks as the first user.
 */
function stream(
  request: MessageInitShape<typeof ConversationsUserRequestSchema>,
  token = accessToken,
) {
  const baseUrl = `${cloud.origin}/web-grpc/2`;
  const transport = createGrpcWebTransport({ baseUrl, httpVersion: '1.1' });
  const headers = { authorization: `Bearer ${token}` };
  return createClient(Conversations, transport).getConversationResponse(request, { headers });
}

/**
 * Looks only at the last message, so a snapshot from before the answer, which ends with the
 * question, gives undefined.
 */
function answerOf(snapshot: ConversationStreamResponse | undefined) {
  const type = snapshot?.messages.at(-1)?.messageType;
  return type?.case === 'assistantMessage' ? type.value : undefined;
}

/**
 * Reads as the first user, whoever has asked. A missing id becomes an empty one, so callers can
 * pass on what a snapshot may lack.
 */
async function read(conversation_id = '') {
  const argument = { conversation_id };
  return (await maya.callRoute('contextEngineConversationsGetUserConversation', argument)).result;
}
