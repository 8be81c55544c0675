import { useEffect, useRef, useState } from 'react';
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

/**
 * Gives the player its captions, hidden at first, those in the user's language before all others.
 *
 * @param content undefined until there are captions
 * @returns whether the player has them
 */
export function useCaptionTracks(
  player: Player,
  content: VideoContent | AudioContent | undefined,
): boolean {
  const language = useIntl().locale.slice(0, 2);
  const [hasTracks, setHasTracks] = useState(false);
  const latest = useRef(content);
  useEffect(() => {
    latest.current = content;
  });
  const isThere = content !== undefined;
  useEffect(() => {
    // The addresses are renewed each hour; the captions are loaded by then.
    const tracks = isThere ? listCaptions(latest.current, language) : [];
    if (tracks.length > 0) addTracks(player, tracks, () => setHasTracks(true));
  }, [player, isThere, language]);

  const { apiV2ClientShim: api } = useFileViewerContext();
  const fileId = useCurrentFileRecord()?.fileId;
  const hasOthers =
    content?.transcript_url !== undefined && listCaptions(content, language).length === 0;
  const { data } = editableCaptionsQuery.useQuery(
    hasOthers && fileId ? { fileId, api } : undefined,
  );
  useEffect(() => {
    if (data === undefined) return;
    const address = URL.createObjectURL(new Blob([data], { type: 'text/vtt' }));
    addTracks(player, [{ language: '', address }], () => setHasTracks(true));
    return () => URL.revokeObjectURL(address);
  }, [player, data]);
  return hasTracks;
}

function addTracks(player: Player, tracks: readonly Captions[], onAdded: () => void): void {
  // Before that it would forget them.
  player.ready(() => {
    for (const { language, address } of tracks) {
      const element = player.addRemoteTextTrack(
        { kind: 'subtitles', src: address, srclang: language, label: language, mode: 'disabled' },
        true,
      );
      // The player draws them only when something moves, and the film may rest.
      element.addEventListener('load', () => player.trigger('texttrackchange'));
    }
    onAdded();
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
