/*
 * Checks, against a running cloud and with real films, which address a preview gives to players.
 * Each case has `ffmpeg` make a film, uploads it and follows the address from the preview. Films
 * with codecs that browsers lack must lead to a list of converted parts, others to the file
 * itself. All cases share one cloud and one client.
 */
import { execFileSync } from 'node:child_process';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { connectAs } from '../../sign-in.ts';
import { type Cloud, startCloud } from '../../start-cloud.ts';

let cloud: Cloud;
let client: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  client = await connectAs(cloud);
});
afterAll(() => cloud.close());

/** Where players get a film of 8 seconds that was written so. */
async function upload(name: string, how: string): Promise<string> {
  const source = '-v error -f lavfi -i testsrc=s=64x48:r=5:d=8 -f lavfi -i sine=d=8';
  // The ending of the name also picks the container. MP4 and QuickTime go to a pipe only in
  // fragments, hence `frag_keyframe` in those cases. Splitting at spaces rules out arguments that
  // contain some.
  const make = `${source} ${how} -f ${name.split('.')[1]} -`;
  const contents = new Uint8Array(execFileSync('ffmpeg', make.split(' ')));
  const mode = { '.tag': 'overwrite' } as const;
  const { result: file } = await client.callRoute('filesUpload', { path: name, contents, mode });
  const files = [{ file_id: file.id ?? '' }];
  const { result } = await client.callRoute('previewsGetPreviewDataBatch', { files });
  const { content } = result.results?.[0]?.preview ?? {};
  // An empty address makes the test fail at its next step.
  return content?.['.tag'] === 'video' ? (content.transcode_url ?? '') : '';
}

it.each([
  ['/Phone.mov', '-c:v libx265 -x265-params log-level=error -tag:v hvc1 -movflags frag_keyframe'],
  ['/Camcorder.mpeg', '-c:v mpeg2video -r 25'],
  [
    '/Master.mov',
    '-c:v prores_ks -profile:v proxy -ar 8000 -c:a pcm_s16le -movflags frag_keyframe',
  ],
])('browsers play films whose codec they lack: %s', async (name, how) => {
  const address = await upload(name, how);
  const list = await (await fetch(address)).text();
  const parts = list.split('\n').filter((line) => line.endsWith('.ts'));
  // Parts last 6 seconds, so 8 seconds make one of 6 and one of 2.
  expect(parts).toHaveLength(2);
  const part = await fetch(new URL(parts[1] ?? '', address));
  const wanted = '-v error -show_entries stream=codec_name,start_time -of csv=p=0 -';
  const input = new Uint8Array(await part.arrayBuffer());
  const tracks = execFileSync('ffprobe', wanted.split(' '), { input }).toString();
  // The second part goes on where the first ends.
  expect(tracks).toMatch(/^h264,6\.\d+\s+aac,[56]\.\d+/);
});

it('browsers get all other films as they are', async () => {
  expect(
    await upload('/Usual.mp4', '-c:v libx264 -pix_fmt yuv420p -movflags frag_keyframe'),
  ).toMatch(/\.mp4$/);
});
