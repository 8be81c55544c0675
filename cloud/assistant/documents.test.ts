/*
 * Runs the assistant's routes end to end against one cloud, started once for all the tests and
 * closed after them. Two signed-in clients share it, the second being a colleague who doesn't own
 * what the first one saves; one test signs in a third user. Many of the tests send a single user
 * message with a draft, sources or a template. They read the first generation of the answer: its
 * text holds plain words or JSON, and its first tool call holds the new draft in JSON arguments.
 * Nothing here resets the cloud between tests, so each must bear what earlier ones have saved.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import type { ComposeCompletion, PromptMessage } from '#api/routes/assistant.ts';
import { connectAs } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

let cloud: Cloud;
let client: RouteClient;
let colleague: RouteClient;
// The sign-ins need the running cloud, so they wait for it one after the other.
beforeAll(async () => {
  cloud = await startCloud();
  client = await connectAs(cloud, 'maya.lindqvist@brightwater.example');
  colleague = await connectAs(cloud, 'haruka.ishida@brightwater.example');
});
afterAll(() => cloud.close());

// For a file of 1,000 bytes, the pieces go out as 0, 2, 1, 1, 3, 3.
it('reads a file that comes in pieces, in any order and more than once, even the last', async () => {
  const path = '/Projects/Harbor Buoy 2/Summary.pdf';
  const { result } = await client.callRoute('filesDownload', { path });
  const file = Buffer.from((await result.fileBlob?.arrayBuffer()) ?? new ArrayBuffer());
  const send = async (chunk_index: number, upload_session_id?: string) => {
    // A subarray stops at the end of its buffer, so the last piece holds just what is left: of
    // 1,000 bytes, piece 3 has the bytes from 900 to 999.
    const chunk = file.subarray(chunk_index * 300, (chunk_index + 1) * 300);
    // Whether a piece is final depends on its place in the file and not on when it is sent. Of
    // 1,000 bytes, piece 2 ends at 900 and isn't final, while piece 3 would end at 1,200 and is.
    const answer = await client.callRoute('contextEngineAssistApiProcessFileUpload', {
      chunk_data: chunk.toString('base64'),
      chunk_index,
      file_name: 'Summary.pdf',
      file_type: 'application/pdf',
      is_final_chunk: (chunk_index + 1) * 300 >= file.length,
      upload_session_id,
    });
    return answer.result;
  };
  // Piece 0 goes first because it has no session yet: its answer gives the id that ties all later
  // pieces to it.
  const { upload_session_id } = await send(0);
  const last = Math.ceil(file.length / 300) - 1;
  // Each call is awaited, so the pieces arrive from the back for certain. Piece 0 is there
  // already, and the last is held back for the fault below.
  for (let index = last - 1; index > 0; index--) await send(index, upload_session_id);
  // A piece sent again must replace itself. If it were appended or counted twice, the PDF would be
  // broken or taken for complete too early.
  await send(1, upload_session_id);
  // The refusal is to come after the piece is stored, as when an answer gets lost on its way. It
  // happens once, so the same call gets through the next time.
  const fault = { status: 503, tag: 'unavailable', afterStoring: true, times: 1 } as const;
  await cloud.control.setFault('contextEngineAssistApiProcessFileUpload', {
    kind: 'refuse',
    ...fault,
  });
  await expect(send(last, upload_session_id)).rejects.toMatchObject({ status: 503 });
  // The repeated final piece must still give the content of the whole document, though the cloud
  // has been sent it before.
  const { document_content } = await send(last, upload_session_id);
  // Without a page or an item this is undefined, and so is its JSON, which makes the check below
  // fail instead of passing on an empty document.
  const [item] = document_content?.pages?.[0]?.items ?? [];
  expect(JSON.stringify(item)).toContain('survived six weeks in the harbour');
});

it('keeps one copy of what is saved twice, and lets only owners change what a team has', async () => {
  // The type and the key are the same in each call, so the saves differ only in who makes them,
  // the value, the id and the access.
  const save = async (
    who: RouteClient,
    data: string,
    data_id?: string,
    access: 'individual' | 'team' = 'team',
  ) => {
    const { result } = await who.callRoute('contextEngineAssistApiSaveUserData', {
      data_item: { user_data_type: 'templates', user_data_key: 'mine', user_data: data },
      data_id,
      access_type: { '.tag': access },
    });
    return result.data_id;
  };
  const id = await save(client, '1', undefined, 'individual');
  // No id is given here. The same user, type and key must lead to the item saved before, which now
  // holds "2" and is open to the team.
  expect(await save(client, '2')).toBe(id);
  const argument = { user_data_type: 'templates', access_type: { '.tag': 'team' } } as const;
  const { result } = await colleague.callRoute('contextEngineAssistApiListUserData', argument);
  // The items are keyed by their id. The colleague sees the newer value, but isn't told to be its
  // owner.
  expect(result.items).toMatchObject({ [id ?? '']: { user_data: '2', is_owned: false } });
  // With the id, the colleague aims at the shared item itself: being able to read it gives no
  // right to write it.
  await expect(save(colleague, '3', id)).rejects.toMatchObject({ status: 403 });
  // The owner can still change it and takes it back from the team. The colleague, who knows the id
  // from before, must be refused after that as well.
  await save(client, '4', id, 'individual');
  await expect(save(colleague, '5', id)).rejects.toMatchObject({ status: 403 });
});

it('reads the sources that it wants, then writes the draft', async () => {
  // The source comes with an empty content and include_source_content is false, so the assistant
  // has to ask for the text before it can write. Each round sends the same request but for the
  // tool messages.
  const ask = async (tool_messages: PromptMessage[]) => {
    const params: ComposeCompletion = {
      history: [],
      new_message: { '.tag': 'user_message', content: { text: 'Write a text about algae' } },
      include_source_content: false,
      sources: [{ title: 'Algae', content: '' }],
      tool_messages,
      compose_params: { markdown_content: '' },
    };
    const answer = await client.callRoute('contextEngineAssistApiChatCompletion', { params });
    const message = answer.result.results?.[0]?.generations?.[0]?.chat_message;
    const [call] = message?.tool_calls ?? [];
    // Without a tool call this parses to an empty object, so the test fails at an expectation that
    // shows what is missing, and not at the parsing.
    const argument = JSON.parse(call?.function?.arguments ?? '{}');
    return { message, id: call?.id ?? '', name: call?.function?.name, argument };
  };
  const first = await ask([]);
  expect(first).toMatchObject({ name: 'read_source', argument: { source_index: 0 } });
  const text = 'Title: Algae\nContent:\nAlgae grow on every buoy within weeks.';
  // The second round repeats the assistant's own message and then answers it. The tool message
  // bears the id of the call, which is what links the text to the source that was asked for.
  const second = await ask([
    first.message as PromptMessage,
    { '.tag': 'tool_message', tool_call_id: first.id, content: { text } },
  ]);
  expect(second.name).toBe('write_doc');
  // The title becomes the heading, and the labels "Title:" and "Content:" must not get into the
  // draft.
  expect(second.argument.content).toBe('# Algae\n\nAlgae grow on every buoy within weeks.');
});

it('writes what sources say into a letter by a template, not below its end', async () => {
  // What a case passes is spread last, so it adds to the empty draft or overrides it.
  const write = async (by: Partial<ComposeCompletion['compose_params']>) => {
    const params: ComposeCompletion = {
      history: [],
      new_message: { '.tag': 'user_message', content: { text: 'Write the offer' } },
      include_source_content: true,
      sources: [
        { title: 'one.txt', content: 'We need 12 pumps by March.\n\nKind regards\nAnna Brandt' },
        { title: 'two.txt', content: '' },
        { title: 'three.txt', content: 'Deliver them to the harbour.' },
      ],
      tool_messages: [],
      compose_params: { markdown_content: '', ...by },
    };
    const { result } = await client.callRoute('contextEngineAssistApiChatCompletion', { params });
    const message = result.results?.[0]?.generations?.[0]?.chat_message;
    return JSON.parse(message?.tool_calls?.[0]?.function?.arguments ?? '{}').content;
  };
  const custom_template_content = 'Dear [Name],\n\nwe offer:\n\nKind regards,\nMaya';
  // The sentences of both letters become one paragraph below the greeting. Anna Brandt's closing
  // is left out, the empty source adds nothing, and "[Name]" stays open because no source says
  // whom the offer is for.
  expect(await write({ template_id: 'own', custom_template_content })).toBe(
    'Dear [Name],\n\nWe need 12 pumps by March. Deliver them to the harbour.\n\nwe offer:\n\nKind regards,\nMaya',
  );
  // The heading takes the title of the first source without its ending, so "one.txt" gives "one".
  expect(await write({ template_id: 'status_report' })).toMatch(
    /^# one: status report\n[\s\S]+## In short\n+- We need 12 pumps/,
  );
});

it('answers from a source with whole figures', async () => {
  const params: ComposeCompletion = {
    history: [],
    new_message: { '.tag': 'user_message', content: { text: 'How much power do algae cost?' } },
    include_source_content: true,
    sources: [{ title: 'Algae', content: 'About the buoy\nAlgae cost 12.4% of the power.' }],
    tool_messages: [],
    compose_params: { markdown_content: 'A draft.' },
  };
  const { result } = await client.callRoute('contextEngineAssistApiChatCompletion', { params });
  const message = result.results?.[0]?.generations?.[0]?.chat_message;
  // The point in "12.4%" ends no sentence: cut there, the answer would be "Algae cost 12." The
  // line above it has no full stop and must not be drawn into the answer either.
  expect(message?.content?.text).toBe('Algae cost 12.4% of the power.');
});

it('names what it has searched for, and what it has found, to write a draft', async () => {
  // There are no sources, so the assistant has to look for something itself.
  const params: ComposeCompletion = {
    history: [],
    new_message: { '.tag': 'user_message', content: { text: 'Write about the Harbor Buoy 2' } },
    include_source_content: false,
    sources: [],
    tool_messages: [],
    compose_params: { markdown_content: '' },
  };
  const { result } = await client.callRoute('contextEngineAssistApiChatCompletion', { params });
  const [search] = result.searches ?? [];
  // The query is what follows "Write about", with a capital letter.
  expect(search?.query).toBe('The Harbor Buoy 2');
  const uuid = search?.results[0]?.uuid ?? '';
  const link_type = { '.tag': 'uuid', uuid } as const;
  // Another route has to know the uuid too, which shows that the search names something that
  // exists in the cloud.
  const { result: links } = await client.callRoute('nzqGetLinkMetadata', {
    url_or_uuids: [{ link_type }],
    include_body: true,
  });
  expect(links.results?.[0]?.uuid).toBe(uuid);
});

/** What the assistant makes of a draft, and says. */
async function change(text: string, compose_params: ComposeCompletion['compose_params']) {
  const params: ComposeCompletion = {
    history: [],
    new_message: { '.tag': 'user_message', content: { text } },
    include_source_content: false,
    sources: [],
    tool_messages: [],
    compose_params,
  };
  const answer = await client.callRoute('contextEngineAssistApiChatCompletion', { params });
  const message = answer.result.results?.[0]?.generations?.[0]?.chat_message;
  // An answer in words alone has no tool call, and then the draft is undefined.
  const { content } = JSON.parse(message?.tool_calls?.[0]?.function?.arguments ?? '{}');
  return { draft: content, message };
}

// The draft is in the neutral tone already, and so is the voice that is sent with it. That must
// not lead to the answer that nothing needs changing: a wish is either carried out or met with
// what the assistant can do.
it.each([
  ['Write a report about the Harbor Buoy 2', /^# The Harbor Buoy 2\n/, undefined],
  ['Make it more formal', /^Dear Clara,\n\nWe cannot come\.\n\nWith best/, undefined],
  ['Rewrite in the tone of “Brief”', /^Hey Clara,\n\nWe can't come\.\n\nCheers,/, undefined],
  ['Write a paragraph about algae', undefined, /^I can make the draft shorter/],
  ['Make it sing', undefined, /^I can make the draft shorter/],
])('"%s" is no wish for the tone that the draft has', async (text, draft, said) => {
  // Only the row that names “Brief” brings its own voice. Its sample begins with "Hey" and ends
  // with "Cheers,", and the rewritten letter takes over both but keeps the name Clara.
  const { draft: content, message } = await change(text, {
    markdown_content: "Hi Clara!\n\nWe can't come.\n\nTalk soon,\nMaya",
    voice_id: text.includes('Brief') ? 'own' : 'preset_neutral',
    custom_voice_samples: text.includes('Brief') ? ["Hey Lee,\n\nIt's on.\n\nCheers,\nMaya"] : [],
  });
  // Each row expects either a draft or words and leaves the other undefined, which is then not
  // checked.
  if (draft) expect(content).toMatch(draft);
  if (said) expect(message?.content?.text).toMatch(said);
});

// A place to fill in is written in the language of the selection. French has a no-break space
// before the colon, given as an escape here because it would look like any other space.
it.each([
  ['by making it longer', 'We go.', 'We go. For example: [example].'],
  ['by making it longer', 'Nous y allons.', 'Nous y allons. Par exemple\u00a0: [exemple].'],
  [
    'by rewriting it to improve its writing',
    'We go there  in order to to see it .',
    'We go there to see it.',
  ],
])('changes a selection %s: "%s"', async (wish, selected, changed) => {
  // The message repeats the selection below its first line, and the draft is nothing but that
  // selection, so the answer must be its replacement and no more.
  const text = `Update the selected text in the draft below ${wish}:\n\n${selected}`;
  const { draft } = await change(text, {
    markdown_content: selected,
    voice_id: 'preset_neutral',
  });
  expect(draft).toBe(changed);
});

it('takes what was written along to another template', async () => {
  const table = '| Item | Price |\n| --- | --- |\n| Crane | €1,200 |';
  const markdown_content = `# Cranes\n\nWe met on Tuesday.\n\n${table}`;
  // The title is missing here on purpose: it goes into the new heading, "Cranes: status report",
  // and must not be repeated above the text. The table has to arrive with its rows unbroken.
  const written = `We met on Tuesday.\n\n${table}\n`;
  const wish = 'Write a new draft using the Status report Template';
  const { draft } = await change(wish, { markdown_content, template_id: 'status_report' });
  expect(draft).toContain(`# Cranes: status report\n\n${written}`);
});

it('shows a saved document without letting it run anything', async () => {
  const { result } = await client.callRoute('contextEngineAssistApiSaveDocument', {
    title: 'Note',
    content: '<script>alert(1)</script>',
    content_type: 'text/html',
    destination: { '.tag': 'google_docs' },
  });
  // This is a plain request without the signed-in client, as a browser would make it for the page.
  const page = await fetch(result.doc_url ?? '');
  // The semicolon directly after "sandbox" matters: a word such as allow-scripts between them
  // would lift part of the sandbox.
  expect(page.headers.get('content-security-policy')).toMatch(/^sandbox; default-src 'none'/);
});

it('keeps to the language of a team’s template, whoever writes with it', async () => {
  // One user writes with both templates, so only the template can account for a difference in
  // language.
  const elise = await connectAs(cloud, 'elise.gagnon@brightwater.example');
  const write = async (custom_template_content: string) => {
    const params: ComposeCompletion = {
      history: [],
      new_message: { '.tag': 'user_message', content: { text: 'Harbor Buoy 2' } },
      include_source_content: false,
      sources: [],
      tool_messages: [],
      compose_params: {
        markdown_content: '',
        custom_template_content,
        template_id: 'own',
        must_generate_draft: true,
      },
    };
    const { result } = await elise.callRoute('contextEngineAssistApiChatCompletion', { params });
    const message = result.results?.[0]?.generations?.[0]?.chat_message;
    // The tag is checked first because it tells which kind of message this is. Any other kind
    // counts as having no calls.
    const [call] = (message?.['.tag'] === 'assistant_message' && message.tool_calls) || [];
    return JSON.parse(call?.function?.arguments ?? '{}').content;
  };
  const english = await write('# Offer\n\nHello everyone,\n\n## Next steps\n\n[Task]');
  // The s flag lets the dot run across lines, so there may be text between the greeting and the
  // heading.
  expect(english).toMatch(/Hello everyone,.*## Next steps\n\n- /s);
  const french = await write('# Offre\n\n## Prochaines étapes\n\n[Tâche]');
  expect(french).toMatch(/## Prochaines étapes\n\n- /);
});

it('sounds as the user wishes, whatever the letters sound like that a tone is made of', async () => {
  // The voice is asked for and later saved under the same key, which is how the saved name can be
  // found.
  const key = 'tone-of-the-house';
  // Each call sends one wish and the same letters, so no wish builds on the one before. The voice
  // comes back as JSON in the text of the message and not in a tool call.
  const ask = async (text: string) => {
    const { result } = await client.callRoute('contextEngineAssistApiModifyVoice', {
      voice_id: key,
      voice_samples: [{ contentType: 'Letter', text: "We can't wait." }],
      voice_sources: [{ title: 'Letter', content: 'Moin! Cheers, the team' }],
      voice_modification_history: [{ '.tag': 'user_message', content: { text } }],
    });
    const message = result.results?.[0]?.generations?.[0]?.chat_message;
    return JSON.parse(message?.content?.text ?? '{}');
  };
  // An empty wish leaves only the letters to judge by, and they sound friendly.
  expect(await ask('')).toMatchObject({ voice_name: 'Friendly' });
  // The wish outweighs the letters: the name changes, and "can't" in the sample becomes "cannot".
  expect(await ask('More formal')).toMatchObject({
    voice_name: 'Formal',
    redrafted_samples: [{ text: 'We cannot wait.' }],
  });
  // Colleagues look for it by the name that it has.
  const user_data = JSON.stringify({ name: 'House tone', description: 'For all' });
  // This has to come before the last question, which expects the saved name and description in
  // place of a name made from the tone.
  await client.callRoute('contextEngineAssistApiSaveUserData', {
    data_item: { user_data_type: 'voices', user_data_key: key, user_data },
  });
  expect(await ask('Shorter sentences')).toMatchObject({
    voice_name: 'House tone',
    voice_description: 'For all',
  });
});

it.each([
  [
    'Add a section for next steps',
    /Hi,\n\n## Next steps\n\n- .+\n- .+\n\nKind regards,\nMaya\nSales$/,
    /changed/,
  ],
  ['Make it sing', /^Hi,\n\nKind regards,\nMaya\nSales$/, /^I can make/],
])('changes a template, or says that it has not: "%s"', async (text, content, said) => {
  const { result } = await client.callRoute('contextEngineAssistApiModifyTemplate', {
    template_content: 'Hi,\n\nKind regards,\nMaya\nSales',
    template_modification_history: [{ '.tag': 'user_message', content: { text } }],
  });
  const message = result.results?.[0]?.generations?.[0]?.chat_message;
  const answer = JSON.parse(message?.content?.text ?? '{}');
  // The template comes back even when nothing was changed. Both patterns are anchored at the start
  // and the end, so the new section must stand above the closing and the signature must stay last.
  expect(answer.template_content).toMatch(content);
  expect(answer.draft_modifications).toMatch(said);
});

it('makes a template of a letter, and keeps the terms of one that has places to fill in', async () => {
  const make = async (content: string, isTemplate = false) => {
    // Spreading false adds nothing, so a plain letter is sent as a source only. A template is sent
    // as a source and as the template to use.
    const { result } = await client.callRoute('contextEngineAssistApiModifyTemplate', {
      template_sources: [{ title: 'Letter', content }],
      ...(isTemplate && { template_content: content, use_existing_template: true }),
    });
    const message = result.results?.[0]?.generations?.[0]?.chat_message;
    return JSON.parse(message?.content?.text ?? '{}').template_content;
  };
  expect(await make('Pay within 14 days.')).toBe('Pay within [number] days.');
  // The date is replaced as a whole and the telephone number with its country code, not digit
  // group by digit group.
  expect(await make('Dear Ms Brandt,\n\nCall +49 431 5550 on 3 May 2027.')).toBe(
    'Dear [Name],\n\nCall [number] on [date].',
  );
  // Numbers that count the items or name a section of law stay, since the text would refer to
  // something else without them.
  expect(await make('1. House 7 falls to her under Section 1937.\n2. She pays 500.')).toBe(
    '1. House [number] falls to her under Section 1937.\n2. She pays [number].',
  );
  const offer = 'Dear [Name], pay within 14 days: [Date + 14 days].';
  // A text with places in brackets is a template already, so its 14 days are terms to keep, unlike
  // those of the letter above.
  expect(await make(offer)).toBe(offer);
  const fromWord = 'We offer:\n\nItem\tPrice\n[Item]\t45 €\n\nRegards';
  const withTable = await make(fromWord);
  // Cells divided by tabs become a table by either way in, and "45 €" stays because "[Item]" marks
  // the text as a template.
  expect(await make(fromWord, true)).toBe(withTable);
  expect(withTable).toMatch(
    /^We offer:\n+\| Item \| Price \|\n\| --- \| --- \|\n\| \[Item\] \| 45 € \|\n\n+Regards$/,
  );
  // Tabs also indent list items or follow their dashes. Those divide no cells, so the list must
  // come back unchanged.
  const list = '- [One]\n\t- Two\n\t- Three\n-\tFour\n-\tFive';
  expect(await make(list, true)).toBe(list);
});
