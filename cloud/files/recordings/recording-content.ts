/*
 * Turns a recording into the set of addresses that a player is given. The plain address of the
 * file is the base; prepared parts, a transcript or a codec that browsers lack add further
 * addresses or replace it. Fields for which there is nothing are left out, not set to undefined.
 */
import type { AudioContent, VideoContent } from '#api/records/preview.ts';
import type { RequestContext } from '../../request-context.ts';
import { CloudFiles } from '../cloud-files.ts';
import { contentAddress } from '../downloads.ts';
import { extensionOf } from '../media-types.ts';
import { type Content, openContent } from '../open-contents.ts';
import { readContents } from '../recent-contents.ts';
import { isUnknownToBrowsers } from './playable-form.ts';
import { findRecordingParts, findTranscript } from './recording-parts.ts';

/** What players need of a recording. Those that nobody has prepared are played as they are. */
export function recordingContent(
  kind: 'audio' | 'video',
  content: Content,
  context: RequestContext,
): AudioContent | VideoContent {
  const { store, origin, team } = context;
  const file = new CloudFiles(store).findState(content.rev);
  // Players tell a file from a list of qualities by the ending.
  const ending = extensionOf(content.subpath ?? file?.name ?? '');
  const plain = { transcode_url: `${contentAddress(content, context)}.${ending}` };
  // A content with a subpath gets its plain address alone: the parts and transcripts below belong
  // to the file as a whole.
  if (!file || content.subpath !== undefined) return { '.tag': kind, ...plain };

  const id = openContent(content, store);
  const addressOf = (name: string) => `${origin}/recordings/${id}/${name}`;
  const {
    streams,
    hasTiles,
    waveform,
    captions = {},
  } = findRecordingParts(content.rev, store)?.facts ?? {};
  // A corrected transcript counts even if it is empty, since only undefined means that there are
  // no words.
  const hasWords = findTranscript(file, store, team.id) !== undefined;
  const languages = hasWords ? ['en', ...Object.keys(captions)] : [];
  // Later entries win: `main.m3u8` with its prepared qualities goes before `playable.m3u8`, and
  // that before the plain file.
  const heard = {
    ...plain,
    ...(isUnknownToBrowsers(readContents(file, store), file.name) && {
      transcode_url: addressOf('playable.m3u8'),
    }),
    ...(streams && { transcode_url: addressOf('main.m3u8') }),
    transcript_permission: { '.tag': hasWords ? 'opted_in' : 'ineligible' },
    ...(hasWords && {
      transcript_url: addressOf('transcript.json'),
      generated_captions_url: addressOf('captions-en.vtt'),
      caption_urls_by_lang: Object.fromEntries(
        languages.map((language) => [language, addressOf(`captions-${language}.vtt`)]),
      ),
    }),
  };
  if (kind === 'audio') {
    return {
      '.tag': kind,
      ...heard,
      ...(waveform && { waveform_url: addressOf('waveform.json') }),
    };
  }
  // The poster is offered for every film that gets here, while the small pictures and qualities
  // depend on the facts.
  return {
    '.tag': kind,
    ...heard,
    poster_url_tmpl: addressOf('poster.jpg'),
    ...(hasTiles && { thumb_scrubber_vtt_url: addressOf('tiles.vtt') }),
    ...(streams && {
      transcode_urls_separate_resolutions: Object.fromEntries(
        streams.map(({ name }) => [name, addressOf(`${name}.m3u8`)]),
      ),
    }),
  };
}
