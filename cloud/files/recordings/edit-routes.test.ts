/*
 * Runs the routes for cutting and describing recordings against a started cloud, with real films
 * that ffmpeg makes or changes and ffprobe measures. A test usually uploads or copies a film,
 * begins an edit, asks until the job has ended, then downloads the result and looks at its size,
 * length, tracks or codec. The cloud and its signed-in client are shared by all tests, so files
 * stay from one to the next and each test works on paths of its own. Both ffmpeg and ffprobe must
 * be installed.
 */
import { execFileSync } from 'node:child_process';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type { MediaEdit, MediaTranscodeRequest } from '#api/records/media-edit.ts';
import type { RouteClient } from '#api/route-client.ts';
import type { RouteResult } from '#api/route-table.ts';
import { connectAs } from '../../sign-in.ts';
import { type Cloud, startCloud } from '../../start-cloud.ts';
import { sharedLinkTo } from '../shared-links.ts';

let cloud: Cloud;
let client: RouteClient;
// The client signs in to the running cloud, so the order matters.
beforeAll(async () => {
  cloud = await startCloud();
  client = await connectAs(cloud);
});
afterAll(() => cloud.close());

/**
 * Cuts out 200 by 100 pixels and turns them by a quarter, so the result is 100 wide and 200 high,
 * and 14 - 10 = 4 seconds long.
 */
const turnedEdit = {
  trim: { start: 10, end: 14 },
  crop: { left: 0, top: 0, width: 200, height: 100 },
  rotate: 90,
  horizontalFlip: true,
} as const;

/** Without a target, the film itself is replaced. */
async function begin(path: string, target?: string, edit: MediaEdit = turnedEdit) {
  // The edit names its film by id, so the path is looked up first.
  const { result: file } = await client.callRoute('filesGetMetadata', { path });
  return ask({
    file: { file_id: file.id ?? '' },
    edit,
    target: target === undefined ? { '.tag': 'original' } : { '.tag': 'copy', path: target },
  });
}

async function ask(request: MediaTranscodeRequest): Promise<RouteResult<'filesMediaTranscode'>> {
  return (await client.callRoute('filesMediaTranscode', request)).result;
}

/**
 * Waits for a job by asking again with its id. While the answer is in_progress the expectation
 * throws, which makes waitFor try once more; any other answer, also a failed one, is returned for
 * the test to judge.
 */
async function end(begun: RouteResult<'filesMediaTranscode'>) {
  const { async_job_id = '' } = begun['.tag'] === 'async_job_id' ? begun : {};
  return vi.waitFor(async () => {
    const answer = await ask({ async_job_id });
    expect(answer['.tag']).not.toBe('in_progress');
    return answer;
  });
}

/**
 * Begins an edit and waits for its end. Tests that need something to happen in between call begin
 * and end themselves.
 */
const cut = async (...film: Parameters<typeof begin>) => end(await begin(...film));

async function download(path: string) {
  const { result } = await client.callRoute('filesDownload', { path });
  return new Uint8Array((await result.fileBlob?.arrayBuffer()) ?? []);
}

/** The size of its picture, and its length. */
async function probe(path: string) {
  // Prints one line for each stream and one for the format, without their section names. The last
  // line break leaves an empty string at the end of the split list.
  const wanted = '-v error -show_entries stream=width,height:format=duration -of csv=p=0 -';
  const facts = execFileSync('ffprobe', wanted.split(' '), { input: await download(path) });
  return facts.toString().split('\n');
}

it('cuts a film, and tells why it could not', async () => {
  const source = '/Samples/Recordings/Narrow clip.mp4';
  expect(await cut(source, '/Cut/Clip.mp4')).toMatchObject({ '.tag': 'complete' });
  expect(await probe('/Cut/Clip.mp4')).toEqual(['100,200', '4.000000', '']);

  // The same film as above, which could be cut, so the failure comes from the new names and not
  // from its contents.
  await client.callRoute('filesCopy', { from_path: source, to_path: '/Cut/A (storage full).mp4' });
  expect(await cut('/Cut/A (storage full).mp4', '/Cut/B.mp4')).toEqual({
    '.tag': 'failed',
    error_reason: 'over_quota',
  });
});

it('measures a film whose recorder has left the length out', async () => {
  const path = '/Cut/Screen.webm';
  // With -live 1 the webm writer leaves out the length. So ffprobe reports none, and
  // describeRecording has to go on to its other ways of finding it.
  const options = '-v error -f lavfi -i testsrc=size=64x64:rate=5:duration=3 -live 1 -f webm -';
  const contents = new Uint8Array(execFileSync('ffmpeg', options.split(' ')));
  await client.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
  const { result } = await client.callRoute('filesGetFileContentMetadata', {
    file_path_or_id: path,
  });
  // 3 seconds at 5 pictures each make 15 pictures, from which the length has to come back as 3.
  expect(result.metadata).toMatchObject({ duration_precise: 3 });
});

it('replaces a film only while nobody else has changed it', async () => {
  const path = '/Cut/Replaced.mp4';
  await client.callRoute('filesCopy', {
    from_path: '/Samples/Recordings/Waves without a word.mp4',
    to_path: path,
  });
  // Up to a minute of film has to be turned and written anew, which keeps the first job busy. The
  // test relies on that job still running when the upload below arrives.
  const all = { trim: { start: 0, end: 60 }, rotate: 90, horizontalFlip: false } as const;
  const first = await begin(path, undefined, all);
  // Begun without waiting for the first, on the same film, so two jobs want to replace one file.
  const second = await begin(path, undefined, all);
  const contents = new TextEncoder().encode('A newer film');
  await client.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
  // The second gives way to the job that is already at work, and the first finds at its end that
  // the file is no longer the one it began with.
  expect(await end(second)).toEqual({ '.tag': 'failed', error_reason: 'in_progress' });
  expect(await end(first)).toMatchObject({
    error_reason: expect.stringContaining('changed_meanwhile'),
  });
  // The upload must survive both jobs: neither may write its film over the newer contents.
  expect(await download(path)).toEqual(contents);
});

it('cuts a film that was taken upright as it is seen', async () => {
  const lying = await download('/Samples/Recordings/Waves without a word.mp4');
  // Phones store the picture lying, with a note to turn it.
  const turn = '-v error -i - -c copy -metadata:s:v rotate=90 -f mp4 -movflags frag_keyframe -';
  // The streams are copied, so only the note is added. The result goes to a pipe, where the mp4
  // writer can't go back to fill in its index; frag_keyframe has it write fragments instead.
  const contents = new Uint8Array(execFileSync('ffmpeg', turn.split(' '), { input: lying }));
  const path = '/Cut/Upright.mp4';
  await client.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
  const { result } = await client.callRoute('filesGetFileContentMetadata', {
    file_path_or_id: path,
  });
  // The stored picture is 640 by 360. The quarter turn in the note swaps the two, as people see
  // it.
  expect(result.metadata).toMatchObject({ resolution_width: 360, resolution_height: 640 });
  // Lower than the picture as it is stored.
  const crop = { left: 0, top: 400, width: 200, height: 240 };
  // The crop reaches down to 400 + 240 = 640, the lower edge of the upright picture. Measured on
  // the stored one, which is only 360 high, it would lie outside.
  const upright = { trim: { start: 0, end: 2 }, crop, rotate: 0, horizontalFlip: false } as const;
  expect(await cut(path, '/Cut/Lower half.mp4', upright)).toMatchObject({ '.tag': 'complete' });
  expect((await probe('/Cut/Lower half.mp4'))[0]).toBe('200,240');
});

it('cuts a film for television, which is stored narrower than it is seen', async () => {
  const stored = await download('/Samples/Recordings/Waves without a word.mp4');
  // setsar=2 makes each pixel count as twice as wide as it is high, without changing how many are
  // stored.
  const narrow = '-v error -i - -vf setsar=2 -t 2 -f mp4 -movflags frag_keyframe -';
  const contents = new Uint8Array(execFileSync('ffmpeg', narrow.split(' '), { input: stored }));
  const path = '/Cut/Television.mp4';
  await client.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
  const { result } = await client.callRoute('filesGetFileContentMetadata', {
    file_path_or_id: path,
  });
  // 640 stored pixels, each two wide, are seen as 1280.
  expect(result.metadata).toMatchObject({ resolution_width: 1280, resolution_height: 360 });
  // Begins at 640, just where the stored picture ends, so it fits only once the film has been
  // stretched to the width at which it is seen. It then reaches to 640 + 600 = 1240 of 1280.
  const crop = { left: 640, top: 0, width: 600, height: 360 };
  const right = { trim: { start: 0, end: 1 }, crop, rotate: 0, horizontalFlip: false } as const;
  expect(await cut(path, '/Cut/Right half.mp4', right)).toMatchObject({ '.tag': 'complete' });
  expect((await probe('/Cut/Right half.mp4'))[0]).toBe('600,360');
});

it('keeps all sound tracks, subtitles and facts of a film', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'vesk-tracks-'));
  // Subtitles and chapters are read by ffmpeg as inputs of their own, and therefore need files.
  const words = join(folder, 'words.srt');
  // Begins before the part that is kept, and ends after it.
  await writeFile(words, '1\n00:00:01,000 --> 00:00:09,000\nThe tide turns\n');
  // So does this chapter.
  const chapters = join(folder, 'chapters.txt');
  await writeFile(chapters, ';FFMETADATA1\n[CHAPTER]\nTIMEBASE=1/1\nSTART=0\nEND=9\n');
  const film = join(folder, 'film.mp4');
  // Ends in -i because the path of the subtitles comes next. The inputs count from 0: picture, two
  // sounds, subtitles, and the chapters as number 4, which -map_chapters names below.
  const sources = '-f lavfi -i testsrc=s=64x48:d=10 -f lavfi -i sine=d=10 -f lavfi -i sine=d=10 -i';
  const tracks = '-map 0 -map 1 -map 2 -map 3 -c:s mov_text';
  const facts = '-map_chapters 4 -metadata creation_time=2026-05-01T10:00:00Z';
  // Split at spaces further down, so no path in it may contain one.
  const make = `-v error ${sources} ${words} -i ${chapters} ${tracks} ${facts} ${film}`;
  execFileSync('ffmpeg', make.split(' '));
  const contents = new Uint8Array(await readFile(film));
  // The film is in memory by now, so the folder can go before the upload.
  await rm(folder, { recursive: true });
  const path = '/Cut/Tracks.mp4';
  await client.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
  const edit = { trim: { start: 2, end: 6 }, rotate: 0, horizontalFlip: false } as const;
  // The target is a copy at the film's own path. As that is taken, the result is found under
  // "Tracks (1).mp4" and the source stays.
  expect(await cut(path, path, edit)).toMatchObject({ '.tag': 'complete' });
  const wanted = '-v error -show_streams -show_format -of json -';
  const input = await download('/Cut/Tracks (1).mp4');
  const { streams, format } = JSON.parse(
    execFileSync('ffprobe', wanted.split(' '), { input }).toString(),
  );
  const kinds = streams.map(({ codec_type }: { codec_type: string }) => codec_type);
  // The titles of the chapters follow, as a track of their own.
  expect(kinds.slice(0, 4)).toEqual(['video', 'audio', 'audio', 'subtitle']);
  // The subtitle runs from second 1 to 9. Counted from the cut at 2 it begins at -1 and lasts 8,
  // so allTracks moves its start to 0 and ends it at min(-1 + 8, 4) = 4. Otherwise it or the
  // chapter would stretch the film beyond 4 seconds.
  expect(Number(format.duration)).toBeCloseTo(4, 1);
  expect(format.tags.creation_time).toContain('2026-05-01T10:00:00');
});

/** A film without anything that could be left out. */
const snow = 'nullsrc=s=64x64:r=5:d=4,geq=random(1)*255:128:128';

// Each row holds the ending, which is also the name of ffmpeg's format, then how the recording is
// made, and what ffprobe must print of the result: the codec, its bit rate, and for webm the mark
// for opacity.
it.each([
  ['wav', 'anoisesrc=d=4 -c:a pcm_s24le', 'pcm_s24le,'],
  ['mp3', 'anoisesrc=d=4 -b:a 256k', 'mp3,256000'],
  ['mov', `${snow} -c:v prores_ks -movflags frag_keyframe`, 'prores,'],
  ['mp4', `${snow} -c:v libx265 -x265-params log-level=error -movflags frag_keyframe`, 'hevc,'],
  ['ogv', `${snow} -q:v 10`, 'theora,'],
  // Its last value says that it can be seen through.
  ['webm', `${snow},format=yuva420p -c:v libvpx-vp9 -b:v 1M`, 'vp9,N/A,1'],
])('cuts a recording (%s) without making it worse', async (ending, how, expected) => {
  const make = `-v error -f lavfi -i ${how} -f ${ending} -`;
  const contents = new Uint8Array(execFileSync('ffmpeg', make.split(' ')));
  const path = `/Cut/Music.${ending}`;
  await client.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
  // Keeps 2 of the 4 seconds, without crop or turn, so what changes beyond the length comes from
  // writing the recording anew.
  const edit = { trim: { start: 1, end: 3 }, rotate: 0, horizontalFlip: false } as const;
  expect(await cut(path, undefined, edit)).toMatchObject({ '.tag': 'complete' });
  const wanted =
    '-v error -show_entries stream=codec_name,bit_rate:stream_tags=ALPHA_MODE -of csv=p=0 -';
  const input = await download(path);
  expect(execFileSync('ffprobe', wanted.split(' '), { input }).toString()).toContain(expected);
  // Half the length should take about half the bytes. Noise can't be packed much smaller without
  // loss, so a result below a quarter shows that quality was given away.
  expect(input.length).toBeGreaterThan(contents.length / 4);
});

it('lets a picture that somebody has chosen stand for a film', async () => {
  const path = '/Projects/Tidewatch dashboard/Tidewatch design critique.mp4';
  // Fetches the picture the way a page does: from the link to its address, and then its bytes, as
  // base64 so that two of them compare as strings.
  const see = async () => {
    const urls = [sharedLinkTo({ kind: 'file', path })];
    const { result } = await client.callRoute('stacksGetEntityMetadataByLinks', { urls });
    const address = result.results?.[0]?.result?.preview_url_result?.preview_url ?? '';
    // Pages draw it without a token.
    const picture = await (await fetch(address)).arrayBuffer();
    return { address, picture: Buffer.from(picture).toString('base64') };
  };
  const before = await see();
  await client.callRoute('previewsSetVideoThumbnailTimestamp', {
    ns_id: '1',
    file_path: path,
    thumbnail_timestamp: 70,
  });
  // Asked for again from the start, because the choice has to show in the address that clients are
  // given and not only in the bytes behind the old one.
  const after = await see();
  // In base64 a JPEG begins with "/9j/", which stands for its first bytes FF D8 FF.
  expect(before.picture).toMatch(/^\/9j\//);
  // Clients keep what they have seen at an address.
  expect(after.address).not.toBe(before.address);
  expect(after.picture).not.toBe(before.picture);
});
