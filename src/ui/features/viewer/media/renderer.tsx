/*
 * Shows a recording in the viewer, or reports an error in its place when the preview key points
 * into an archive. For the rest, usePlayer builds a player in a div that this code renders, and
 * the other hooks wait until that player exists. They give it its volume and its last time, hand
 * it to the viewer's handles and report success once its metadata has loaded. Times are kept in a
 * map of the module, so they outlast the component; volume and mute live in the viewer's store.
 */
import { useEffect, useRef } from 'react';
import { useSetViewerHandles } from '../controls/viewer-handles.tsx';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import { ContentHeader } from '../preview/content-frame.tsx';
import type { RendererProps } from '../preview/renderer-props.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { isRecordingContent } from '../state/is-recording-content.ts';
import { isArchiveEntryKey } from '../state/preview-key.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useOpenTranscriptFromUrl } from '../state/sidebars.ts';
import { useViewerStore } from '../state/viewer-store.ts';
import * as styles from './media.css.ts';
import { mutedAtom, volumeAtom } from './media-state.ts';
import { MediaView } from './media-view.tsx';
import { mediaAddress, withWindowSizeParam } from './player/media-address.ts';
import { bindPlayerEvents } from './player/player-events.ts';
import { usePlayer } from './player/use-player.ts';

/** A film or a sound, with its controls. The cloud prepares none for those in archives. */
export function Renderer(props: RendererProps) {
  return isArchiveEntryKey(props.previewKey) ? (
    <NestedRecording {...props} />
  ) : (
    <PreviewAudioVideo {...props} />
  );
}

/**
 * Renders nothing itself: the error goes to the parent through setLocalError, from an effect
 * because a parent's state must not be set while a child renders.
 */
function NestedRecording({ previewSessionId, setLocalError }: RendererProps) {
  useLogDownloadStep(previewSessionId, true);
  useEffect(() => {
    const { NestedFiletypeNotSupported: type } = PreviewErrorType;
    setLocalError(new FilePreviewError(type, PreviewErrorCategory.Render));
  }, [setLocalError]);
  return null;
}

function PreviewAudioVideo(props: RendererProps) {
  const { previewMetadata, previewSessionId, fileMetadata } = props;
  const { content } = previewMetadata;
  const isRecording = isRecordingContent(content);
  const container = useRef<HTMLDivElement>(null);
  const player = usePlayer(container, {
    address: (isRecording && mediaAddress(content, props.featureConfig)) || '',
    poster:
      content?.['.tag'] === 'video' ? withWindowSizeParam(content.poster_url_tmpl) : undefined,
    isAudio: previewMetadata.previewType === PreviewType.Audio,
    label: fileMetadata.file_name,
  });
  const { setVideoPlayer } = useSetViewerHandles();
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  useLogDownloadStep(previewSessionId, true);
  // Effects run in the order of their hooks. When a player appears, it gets its volume and its
  // last time before the effect below hands it to setVideoPlayer.
  useRestoredVolume(player);
  useRestoredTime(player, props.previewKey);
  useOpenTranscriptFromUrl();
  useEffect(() => {
    if (!player) return;
    setVideoPlayer(player);
    const unbind = bindPlayerEvents(player, { loadedmetadata: report }, true);
    // Runs when the player changes or the component goes: the handle is cleared, so that nobody is
    // left holding this player through it.
    return () => {
      unbind();
      setVideoPlayer();
    };
  }, [player, report, setVideoPlayer]);
  return (
    <ContentHeader header={props.branding.header}>
      <div className={styles.view}>
        <MediaView {...props} player={player}>
          <div ref={container} className={styles.player} />
        </MediaView>
      </div>
    </ContentHeader>
  );
}

/** Seconds, by the files' keys. Of this window, until it closes. */
const lastTimes = new Map<string, number>();

/** Who goes to another file and back goes on from there. */
function useRestoredTime(
  player: ReturnType<typeof usePlayer>,
  { serialized }: RendererProps['previewKey'],
): void {
  useEffect(() => {
    if (!player) return;
    const last = lastTimes.get(serialized);
    // Both undefined and 0 leave the player at its start, so there is no seek for a file that is
    // new or was played to its end.
    if (last) player.currentTime(last);
    return bindPlayerEvents(player, {
      // Left at 75 seconds of 300, a file goes on from 75. Once it has ended, 0 is stored instead
      // of 300, or it would reopen at its very end.
      timeupdate: () => lastTimes.set(serialized, player.ended() ? 0 : (player.currentTime() ?? 0)),
    });
  }, [player, serialized]);
}

/** As loud as the user has left the last one. */
function useRestoredVolume(player: ReturnType<typeof usePlayer>): void {
  const { preferencesClient } = useFileViewerContext().optionalIOClients;
  const store = useViewerStore();
  useEffect(() => {
    if (!player) return;
    // Without a preferences client, or without its video part, the store keeps the values it
    // already has.
    const { video } = preferencesClient ?? {};
    if (video) {
      store.set(volumeAtom, video.getVolumeState());
      store.set(mutedAtom, video.getMutedState());
    }
    // Read through the store, not subscribed to: later changes of the atoms don't run this effect
    // again.
    player.volume(store.get(volumeAtom));
    player.muted(store.get(mutedAtom));
  }, [player, preferencesClient, store]);
}
