import { useEffect, useState } from 'react';
import { useIntl } from 'react-intl';
import type { AudioContent, VideoContent } from '#api/records/preview.ts';
import { editableCaptionsQuery } from '../../queries/editable-captions-query.ts';
import { useCurrentFileRecord } from '../../state/current-file-record.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import type { Player } from '../player/player.ts';

interface Captions {
  language: string;
  address: string;
}

/** Gives the player its captions, hidden at first, those in the user's language before all others. */
export function useCaptionTracks(
  player: Player,
  content: VideoContent | AudioContent | undefined,
): void {
  const { locale } = useIntl();
  // The addresses are renewed each hour; the captions are loaded by then.
  const [tracks] = useState(() => listCaptions(content, locale.slice(0, 2)));
  useEffect(() => addTracks(player, tracks), [player, tracks]);

  const { apiV2ClientShim: api } = useFileViewerContext();
  const fileId = useCurrentFileRecord()?.fileId;
  const hasOthers = tracks.length === 0 && content?.transcript_url !== undefined;
  const { data } = editableCaptionsQuery.useQuery(
    hasOthers && fileId ? { fileId, api } : undefined,
  );
  useEffect(() => {
    if (data === undefined) return;
    const address = URL.createObjectURL(new Blob([data], { type: 'text/vtt' }));
    addTracks(player, [{ language: '', address }]);
    return () => URL.revokeObjectURL(address);
  }, [player, data]);
}

function addTracks(player: Player, tracks: readonly Captions[]): void {
  // Before that it would forget them.
  player.ready(() => {
    for (const { language, address } of tracks) {
      player.addRemoteTextTrack(
        { kind: 'subtitles', src: address, srclang: language, label: language, mode: 'disabled' },
        true,
      );
    }
  });
}

function listCaptions(
  content: VideoContent | AudioContent | undefined,
  ownLanguage: string,
): Captions[] {
  const { caption_urls_by_lang = {}, generated_captions_url } = content ?? {};
  const captions = Object.entries(caption_urls_by_lang).map(([language, address]) => ({
    language,
    address,
  }));
  if (captions.length === 0 && generated_captions_url) {
    return [{ language: '', address: generated_captions_url }];
  }
  const isOwn = ({ language }: Captions) => Number(language.startsWith(ownLanguage));
  return captions.sort((one, other) => isOwn(other) - isOwn(one));
}
