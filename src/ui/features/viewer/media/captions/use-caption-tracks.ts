import { useEffect, useState } from 'react';
import { useIntl } from 'react-intl';
import type { AudioContent, VideoContent } from '#api/records/preview.ts';
import type { Player } from '../player/player.ts';

/** Gives the player its captions, hidden at first, those in the user's language before all others. */
export function useCaptionTracks(
  player: Player,
  content: VideoContent | AudioContent | undefined,
): void {
  const { locale } = useIntl();
  // The addresses are renewed each hour; the captions are loaded by then.
  const [tracks] = useState(() => listCaptions(content, locale.slice(0, 2)));
  useEffect(() => {
    // Before that it would forget them.
    player.ready(() => {
      for (const { language, address } of tracks) {
        player.addRemoteTextTrack(
          { kind: 'subtitles', src: address, srclang: language, label: language, mode: 'disabled' },
          true,
        );
      }
    });
  }, [player, tracks]);
}

function listCaptions(content: VideoContent | AudioContent | undefined, ownLanguage: string) {
  const { caption_urls_by_lang = {}, generated_captions_url } = content ?? {};
  const captions = Object.entries(caption_urls_by_lang).map(([language, address]) => ({
    ...{ language, address },
  }));
  if (captions.length === 0 && generated_captions_url) {
    return [{ language: '', address: generated_captions_url }];
  }
  const isOwn = ({ language }: { language: string }) => Number(language.startsWith(ownLanguage));
  return captions.sort((one, other) => isOwn(other) - isOwn(one));
}
