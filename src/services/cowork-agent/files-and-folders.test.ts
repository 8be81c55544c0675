/*
 * Runs the file, folder and session calls of the service against a cloud that is started for these
 * tests. One cloud and one running service are shared by the whole file, so what a test writes is
 * still there for the next; each test keeps to paths of its own. The tests write first and then
 * read back through the service, which shows revisions, encodings and conflicts as callers meet
 * them.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { getp } from '#mesh/services.ts';
import { startCowork } from './testing/start-cowork.ts';

let cloud: Cloud;
let run: Awaited<ReturnType<typeof startCowork>>;
beforeAll(async () => {
  cloud = await startCloud();
  run = await startCowork(cloud);
});
afterAll(async () => {
  // The service goes first, while the cloud that it talks to is still there.
  run[Symbol.dispose]();
  await cloud.close();
});

it('a file is read and saved as it is, unless somebody was quicker', async () => {
  const { cowork } = run;
  await cowork.folderCreate('/Texts');
  await expect(cowork.folderCreate('/Texts')).rejects.toThrow('409');
  const path = '/Texts/notes.md';
  // This makes 13 bytes: 3 for the byte order mark, 2 for "# ", 6 for "Début" with its two-byte é,
  // and 2 for the line end. Both the mark and the line end must survive the round trip.
  const text = '\uFEFF# Début\r\n';
  const { rev } = await cowork.fileWriteText(path, text);
  const read = await cowork.fileReadWithMetadata(path);
  expect(read).toMatchObject({ text, isUtf8: true, metadata: { rev, filePath: path, size: 13 } });
  const newer = await cowork.fileWriteText(path, 'Newer', rev);
  // The revision is outdated by now, and the file holds "Newer" instead of this text, so the
  // conflict is passed on.
  await expect(cowork.fileWriteText(path, 'Too late', rev)).rejects.toThrow('409');
  expect(await cowork.fileReadText(path)).toBe('Newer');
  // With a revision the path isn't looked at, so a wrong one does no harm.
  expect(await cowork.fileReadText('/elsewhere', rev)).toContain('Début');
  expect(await cowork.fileListRevisions(path)).toMatchObject([{ rev: newer.rev }, { rev }]);

  // "Début" with one byte for each letter. 233 followed by 98 isn't valid UTF-8.
  const latin = Uint8Array.from([68, 233, 98, 117, 116]);
  // Goes past fileWriteText, which takes a string and could store it as UTF-8 only.
  await getp('hvk-api').callApiV2('filesUpload', {
    path: '/Texts/latin.txt',
    contents: latin,
    mode: { '.tag': 'overwrite' },
  });
  const old = await cowork.fileReadWithMetadata('/Texts/latin.txt');
  expect(old).toMatchObject({ text: 'Début', isUtf8: false });
  const entries = await cowork.fileGetMetadataBatch([path, '/Texts', '/Texts/none']);
  expect(Array.from(entries.values(), ({ tag }) => tag)).toEqual(['file', 'folder', 'not_found']);
  await expect(cowork.fileGetMetadata('/Texts')).rejects.toThrow('Path is a folder, not a file');
});

it('a text that was saved counts as saved when only the answer was lost', async () => {
  const { cowork } = run;
  const path = '/Answers/notes.md';
  const { rev } = await cowork.fileWriteText(path, 'Before');
  // The upload is stored and then refused, once. The next upload works again.
  const fault = { kind: 'refuse', status: 409, tag: 'lost', afterStoring: true, times: 1 } as const;
  await cloud.control.setFault('filesUpload', fault);
  const saved = await cowork.fileWriteText(path, 'After', rev);
  // Passes only if the revision that came back is that of the stored text.
  expect(await cowork.fileWriteText(path, 'And on', saved.rev)).toMatchObject({ size: 6 });
});

it('folders are listed without their files, and say whether others see them', async () => {
  const { cowork } = run;
  await cowork.folderCreate('/Tree');
  await cowork.folderCreate('/Tree/Branch');
  await cowork.fileWriteText('/Tree/leaf.md', 'Green');
  // The new folder is empty, and still hasChildren is true: the listing doesn't look inside.
  expect(await cowork.folderList('/Tree')).toEqual({
    folders: [{ name: 'Branch', path: '/Tree/Branch', hasChildren: true, isShared: false }],
    hasMore: false,
  });
  expect(await cowork.folderGetSharingStatus('/Tree')).toEqual({ mayHaveSharedContent: false });
  const { activities } = await cowork.activityFetch('/Tree', 'past');
  expect(activities[0]).toMatchObject({
    name: 'leaf.md',
    containingPath: '/Tree',
    isDir: false,
    isCurrentUser: true,
  });
});

it('keeps what a session may call', async () => {
  const { cowork } = run;
  const { id } = await cowork.sessionCreate();
  const apis = [
    { api_path: '/2/nzq/search', approval_status: { '.tag': 'not_approved' } as const },
  ];
  await cowork.updateRestrictedApis(id, 'havlund', apis);
  // Other entries may be in the list as well.
  expect(await cowork.getRestrictedApis(id, 'havlund')).toEqual(expect.arrayContaining(apis));
  expect(await cowork.getRestrictedApis(id, 'nobody')).toEqual([]);
});
