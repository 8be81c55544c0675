/*
 * Serves what a player fetches while it shows a recording, choosing by the last part of the
 * address. The id is resolved first, which gives the revision; from that come the stored file, the
 * prepared parts with their facts, and the transcript. Some names are answered with text written
 * here, some with media made from the file on demand, and the rest with prepared parts. Whatever
 * is lacking ends in fail, and so in a 404.
 */
import { CloudError } from '../../cloud-error.ts';
import type { PageHandler } from '../../cloud-part.ts';
import { CloudFiles } from '../cloud-files.ts';
import { withRange } from '../downloads.ts';
import { mediaTypeOf } from '../media-types.ts';
import { findContent } from '../open-contents.ts';
import { toCaptions, toSegments } from '../transcript.ts';
import { pictureOfFilm } from './film-picture.ts';
import { listPlayableParts, makePlayablePart } from './playable-form.ts';
import type { RecordingFacts } from './recording-facts.ts';
import { findRecordingParts, findTranscript, type RecordingParts } from './recording-parts.ts';
import { tileSize } from './tile-size.ts';

/**
 * What players ask for beside a recording, at "/recordings/ID/NAME": lists of its qualities and their parts,
 * small pictures, captions. They send no token; the id is good for an hour.
 */
export const answerRecording: PageHandler = async ({ url, headers }, { store, team, origin }) => {
  // "/recordings/ID/NAME" splits into an empty string, "recordings", ID and NAME, so the first two
  // are skipped.
  const { pathname, searchParams } = new URL(url);
  const [, , id = '', name = ''] = pathname.split('/');
  // Throws for an id that is unknown or has ended, so nothing below runs for it.
  const { rev } = findContent(id, store);
  const parts = findRecordingParts(rev, store);
  const file = new CloudFiles(store).findState(rev);
  // A function, so that the transcript is looked up only for the two names that need it.
  const words = () => (file && findTranscript(file, store, team.id)) ?? fail();
  const { facts } = parts ?? {};
  switch (name) {
    case 'main.m3u8': {
      const list = answer(name, listQualities(facts ?? fail()));
      // Clients ask for it before their player does.
      list.headers.set('cache-control', 'private, max-age=3600');
      return list;
    }
    case 'playable.m3u8':
      return answer(name, await listPlayableParts(file ?? fail(), store));
    case 'tiles.vtt':
      return answer(name, listTiles(facts ?? fail(), `${origin}/recordings/${id}/tiles.jpg`));
    case 'poster.jpg':
      return new Response(await pictureOfFilm(file ?? fail(), store, searchParams.get('size')), {
        headers: { 'content-type': mediaTypeOf(name) },
      });
    case 'waveform.json':
      return answer(name, JSON.stringify({ heights: facts?.waveform ?? fail() }));
    case 'transcript.json':
      return answer(name, JSON.stringify({ segments: words() }));
    // Stands before the pattern for other languages, so English captions come from the transcript
    // and not from the facts.
    case 'captions-en.vtt':
      return answer(name, toCaptions(words()));
  }
  // "12.ts" asks for part 12. The type is written out below because mediaTypeOf takes this ending
  // for plain text.
  const [, part] = /^(\d{1,5})\.ts$/.exec(name) ?? [];
  if (part) {
    const body = await makePlayablePart(file ?? fail(), store, Number(part));
    const headers = { 'content-type': 'video/mp2t', 'cache-control': 'private, max-age=3600' };
    return new Response(body, { headers });
  }
  const [, language = ''] = /^captions-(\w+)\.vtt$/.exec(name) ?? [];
  const captions = facts?.captions?.[language];
  if (captions) return answer(name, toCaptions(toSegments(captions)));
  // A language without captions ends up here too, and fails, as vtt isn't among the endings that
  // answerPart takes.
  return answerPart(name, parts, headers.get('range'));
};

function answerPart(
  name: string,
  parts: RecordingParts | undefined,
  range: string | null,
): Response {
  // Only a single run of word characters with one of these endings reaches the parts.
  const body = /^\w+\.(m3u8|m4s|jpg)$/.test(name) ? parts?.read(name) : undefined;
  return withRange(body ?? fail(), range, { 'content-type': mediaTypeOf(name) });
}

function answer(name: string, text: string): Response {
  return new Response(text, { headers: { 'content-type': mediaTypeOf(name) } });
}

/** Players choose by the names; `ffmpeg` would leave them out. */
function listQualities({ streams = [] }: RecordingFacts): string {
  // The address is the name in small letters: "English" leads to english.m3u8, which answerPart
  // serves.
  const track = (name: string, isFirst: boolean) =>
    `#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="sound",NAME="${name}",LANGUAGE="en",DEFAULT=${isFirst ? 'YES' : 'NO'},AUTOSELECT=${isFirst ? 'YES' : 'NO'},URI="${name.toLowerCase()}.m3u8"`;
  // Each quality is a pair of lines. The address must follow its description directly, as players
  // read them together.
  const qualities = streams.flatMap(({ name, width, height, bitsPerSecond, codec }) => [
    `#EXT-X-STREAM-INF:BANDWIDTH=${bitsPerSecond},RESOLUTION=${width}x${height},CODECS="${codec},mp4a.40.2",AUDIO="sound",NAME="${name}"`,
    `${name}.m3u8`,
  ]);
  const tracks = [track('English', true), track('Commentary', false)];
  return `${['#EXTM3U', '#EXT-X-VERSION:7', ...tracks, ...qualities].join('\n')}\n`;
}

function listTiles({ seconds }: RecordingFacts, picture: string): string {
  const { width, height, seconds: step, columns } = tileSize;
  // If a tile stood for 5 seconds, a recording of 12 would get three, the last from 10 to 12. With
  // 10 columns, the tile at place 12 would lie in the third column of the second row.
  const tiles = Array.from({ length: Math.ceil(seconds / step) }, (_, place) => {
    const [x, y] = [(place % columns) * width, Math.floor(place / columns) * height];
    const end = Math.min(seconds, (place + 1) * step);
    return { start: place * step, end, text: `${picture}#xywh=${x},${y},${width},${height}` };
  });
  return toCaptions(toSegments(tiles));
}

/**
 * Returning never lets it stand after ?? without widening the type of the value before it.
 */
function fail(): never {
  throw new CloudError('not_found', 404);
}
