/*
 * Runs the file routes against a whole cloud, through the client and with plain requests for the
 * addresses that it returns. One cloud and one signed-in user serve all the tests, so what a test
 * uploads, moves or creates is still there for those after it. The expected names and texts are
 * those of the sample files that the cloud starts with.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { RouteClient } from '#api/route-client.ts';
import { signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';
import { projects } from '../workspace/projects.ts';
import { sharedLinkTo } from './shared-links.ts';

const talkPath = '/Projects/Tidewatch dashboard/Tidewatch design critique.mp4';

let cloud: Cloud;
let client: RouteClient;
let accessToken: string;
// The order matters: signing in needs the running cloud, and the client needs the token and the
// origin.
beforeAll(async () => {
  cloud = await startCloud();
  ({ accessToken } = await signIn(cloud));
  client = new RouteClient({ accessToken, clientId: 'vesk-desktop', domain: cloud.origin });
});
afterAll(() => cloud.close());

it('keeps the states of a file, and refuses to overwrite what somebody else has changed', async () => {
  const path = '/Projects/Tidewatch dashboard/Decisions.md';
  const { result: first } = await client.callRoute('filesGetMetadata', { path });
  const rev = first.rev ?? '';
  // Every upload names the revision from before the first one.
  const upload = (contents: string) =>
    client.callRoute('filesUpload', { path, contents, mode: { '.tag': 'update', update: rev } });
  await upload('Nothing is decided.');
  // The first upload gave the file a new revision, so the one sent here is out of date and
  // filesUpload reports a conflict.
  await expect(upload('Everything is decided.')).rejects.toThrow();

  const read = async (name: string) => {
    const { result } = await client.callRoute('filesDownload', { path: name });
    return result.fileBlob?.text();
  };
  expect(await read(path)).toBe('Nothing is decided.');
  // The overwritten contents can still be read by their revision.
  expect(await read(`rev:${rev}`)).toContain('The map leaves the start page');
  const { result } = await client.callRoute('filesListFolder', { path: '/Projects' });
  // One folder for each project, and no loose files among them.
  expect(result.entries?.map((entry) => entry['.tag'])).toEqual(projects.map(() => 'folder'));
});

it('moves and copies folders with all that is in them', async () => {
  const list = async (path: string) => {
    const { result } = await client.callRoute('filesListFolder', { path });
    return result.entries?.map(({ name }) => name);
  };
  // The new name has a character outside ASCII, which must come through the call and the listing
  // unharmed.
  const [from, to] = ['/Projects/Atlas pricing', '/Projects/🗺 Atlas'];
  // Taken before the move, to compare the new place and the copy with it.
  const before = await list(from);
  const { result: file } = await client.callRoute('filesGetMetadata', {
    path: `${from}/Tasks.csv`,
  });
  await client.callRoute('filesMove', { from_path: from, to_path: to });
  expect(await list(to)).toEqual(before);
  await expect(list(from)).rejects.toMatchObject({ status: 409 });
  // The id outlives the move, and the route takes it in place of a path.
  const moved = await client.callRoute('filesGetMetadata', { path: file.id ?? '' });
  expect(moved.result.path_display).toBe(`${to}/Tasks.csv`);
  // This link has the path from before the move, and must still lead to the same file.
  const url = sharedLinkTo({ kind: 'file', path: `${from}/Tasks.csv` });
  const linked = await client.callRoute('sharingGetSharedLinkMetadata', { url });
  expect(linked.result.id).toBe(file.id);

  await client.callRoute('filesCopy', { from_path: to, to_path: '/Copy' });
  expect(await list('/Copy')).toEqual(before);
  // The target is taken, by the folder itself.
  await expect(client.callRoute('filesCopy', { from_path: to, to_path: to })).rejects.toMatchObject(
    { status: 409 },
  );
  // A folder can't go into itself.
  await expect(
    client.callRoute('filesMove', { from_path: '/Copy', to_path: '/Copy/inside' }),
  ).rejects.toMatchObject({ status: 409 });
  // "/Copy" exists since the copy above, so the new folder gets a number.
  const folder = await client.callRoute('filesCreateFolderV2', { path: '/Copy', autorename: true });
  expect(folder.result.metadata?.path_display).toBe('/Copy (1)');
});

it('shows a document that was written in the browser as its author sees it, and finds its words', async () => {
  // Has entities and nested tags, because the page must keep them as they are while the search
  // must turn them into plain text.
  const contents =
    '<h2>Tides &amp; pumps</h2><ul><li><span>Halden: </span><strong>&lt; 9 m</strong></li></ul>';
  const { result: made } = await client.callRoute('filesScrivoCreate', {
    path: '/Scrivo Docs/Pumps.scrivo',
    import_format: { '.tag': 'html' },
    contents,
  });
  const { result } = await client.callRoute('previewsGetPreviewDataBatch', {
    files: [{ url: made.url ?? '' }],
  });
  const { content, preview_url = '' } = result.results?.[0]?.preview ?? {};
  expect(content).toEqual({ '.tag': 'raw_html' });
  // Fetched without a token: the address alone is enough.
  expect(await (await fetch(preview_url)).text()).toContain(contents);
  const { result: found } = await client.callRoute('nzqSearch', { query_text: 'tides pumps' });
  const [hit] = found.results ?? [];
  // The heading and the list are set apart by an empty line, the item gets a dash, and the
  // entities have become "&" and "<".
  expect(hit?.query_result).toMatchObject({ body: 'Tides & pumps\n\n- Halden: < 9 m' });
});

it('shows images of the workspace to those who are signed in', async () => {
  const address = `${cloud.origin}/previews/tidewatch-file-3`;
  // Neither a signature nor a token is sent.
  expect((await fetch(address)).status).toBe(401);
  const image = await fetch(address, { headers: { authorization: `Bearer ${accessToken}` } });
  expect(image.headers.get('content-type')).toBe('image/png');
  // The name of the item travels in a header, as the body is the image itself.
  expect(JSON.parse(image.headers.get('x-havlund-metadata') ?? '')).toMatchObject({
    name: 'Progress.png',
  });
});

it('shows what files and recordings look like, also to players that send no token', async () => {
  const { result: audio } = await client.callRoute('filesGetMetadata', {
    path: '/Projects/Harbor Buoy 2/Voice note.wav',
  });
  // Names files in three ways: by a shared link, by an id, and by an address that leads to no
  // file. The results come in the same order.
  const { result } = await client.callRoute('previewsGetPreviewDataBatch', {
    files: [
      { url: sharedLinkTo({ kind: 'file', path: talkPath }) },
      { file_id: audio.id ?? '' },
      { url: 'https://nowhere.example' },
    ],
    scrubber_resolution: { '.tag': 'res_248_140' },
  });
  const [video, note, unknown] = result.results ?? [];
  const [film, memo] = [video?.preview?.content, note?.preview?.content];
  // Narrows the types for what follows, and ends the test early if a preview is of another kind.
  if (film?.['.tag'] !== 'video' || memo?.['.tag'] !== 'audio') throw new Error('Other kinds');
  const frames = await fetch(String(film.thumb_scrubber_vtt_url));
  // The track of the scrubber names its pictures in its text. The first is enough to see that they
  // are served.
  const [sprite] = /http\S+\.jpg/.exec(await frames.text()) ?? [];
  expect((await fetch(sprite ?? '')).headers.get('content-type')).toBe('image/jpeg');
  const sound = await fetch(String(memo.transcode_url));
  // The recording is sent with as many bytes as the stored file has.
  expect((await sound.arrayBuffer()).byteLength).toBe(audio.size);
  // The unknown address gets an error of its own, and the other two still have their previews.
  expect(unknown?.err).toEqual({ '.tag': 'not_found' });

  const list = await (await fetch(String(film.transcode_url))).text();
  // Names are joined as they appear, so their order is tested too.
  expect(list.match(/NAME="[^"]+"/g)?.join(' ')).toBe(
    'NAME="English" NAME="Commentary" NAME="1080p" NAME="720p" NAME="360p"',
  );
  // The parts lie beside the list, so their addresses resolve against its own.
  const part = await fetch(new URL('360p.m4s', film.transcode_url), {
    headers: { range: 'bytes=4-7' },
  });
  // An MP4 file begins with four bytes of length and then the type "ftyp", so bytes 4 to 7 show
  // both that the range is kept and that this is the start of such a file.
  expect([part.status, await part.text()]).toEqual([206, 'ftyp']);
  const french = await fetch(String(film.caption_urls_by_lang?.fr));
  expect(await french.text()).toContain('Les seuils sont fixés par site');
  const facts = await client.callRoute('filesGetFileContentMetadata', {
    file_path_or_id: '',
    url: sharedLinkTo({ kind: 'file', path: talkPath }),
  });
  expect(facts.result.metadata).toMatchObject({ '.tag': 'video', duration: 180, frame_rate: 5 });

  // The voice note has a transcript, found by its id.
  const transcript = await client.callRoute('transcriptEditGetTranscript', { file_id: audio.id });
  expect(transcript.result.segments?.[0]?.text).toContain('third prototype');
});

it('shows every sample, also in archives, and refuses some to see what clients do', async () => {
  const folders = await client.callRoute('filesListFolder', { path: '/Samples' });
  // The samples lie one level down, so each folder is listed and the files are put together
  // afterwards.
  const files = await Promise.all(
    (folders.result.entries ?? []).map(({ path_display = '' }) =>
      client.callRoute('filesListFolder', { path: path_display }),
    ),
  );
  const names = files.flatMap(({ result }) => result.entries ?? []);
  const { result } = await client.callRoute('previewsGetPreviewDataBatch', {
    files: names.map(({ id = '' }) => ({ file_id: id })),
  });
  // Maps each name to the kind of its preview, or to the error where there is none.
  const kinds = Object.fromEntries(
    (result.results ?? []).map(({ file, preview, err }) => [
      file?.name,
      preview?.content?.['.tag'] ?? err?.['.tag'],
    ]),
  );
  // Samples that aren't named here may exist without failing the test. The contract is refused for
  // its name, although it ends in .txt.
  expect(kinds).toMatchObject({
    'Interview, from an old computer.txt': 'text',
    'Water levels.csv': 'excel',
    'Tide table.html': 'raw_html',
    'Manual of the buoy.url': 'linkfile',
    'Buoy.glb': 'three_dimensional',
    'Test documents.zip': 'archive',
    'Housing.sldasm': 'unsupported_file_error',
    'Contract (encrypted).txt': 'encrypted_file_error',
  });

  const archive = result.results?.find(({ file }) => file?.name === 'Test documents.zip');
  // The address of an archive's preview gives the tree of its entries as JSON.
  const tree = await (await fetch(archive?.preview?.preview_url ?? '')).json();
  expect(tree).toMatchObject({ name: '/', isEncrypted: false });
  const entries = await client.callRoute('previewsGetArchiveFiles', {
    root_file_info: { file_id: archive?.file?.file_id ?? '' },
    subpaths: ['/Read me.txt'],
  });
  const address = entries.result.archive_files?.[0]?.preview?.preview_url ?? '';
  expect(await (await fetch(address)).text()).toContain('the test in May');
  // Ranges count within the unpacked entry and not within the archive: 37 is the length of the
  // text, and bytes 4 to 7 are its fifth to eighth characters.
  const part = await fetch(address, { headers: { range: 'bytes=4-7' } });
  expect([part.status, part.headers.get('content-range'), await part.text()]).toEqual([
    206,
    'bytes 4-7/37',
    'that',
  ]);
});
