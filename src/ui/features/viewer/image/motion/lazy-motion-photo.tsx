/*
 * Fetches a photo and its film side by side and hands the bytes to MotionPhoto as they arrive;
 * either stays undefined until then, or if its request fails. Another source or unmounting aborts
 * both requests. Failures of the requests and of playing go through the same report function.
 */
import { useCallback, useEffect, useState } from 'react';
import { normalizeExtensionForLogging } from '../../logging/preview-session.ts';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { PreviewType } from '../../state/preview-type.ts';
import { fetchMotionPhotoBytes } from './fetch-motion-photo-bytes.ts';
import { MotionPhoto } from './motion-photo.tsx';

export interface LazyMotionPhotoProps {
  /** The width of the picture on screen, in "vw". */
  layerViewportScale: number;
  photoSrc: string;
  videoSrc: string;
  filename: string;
}

type Bytes = Uint8Array<ArrayBuffer> | undefined;

/** Gets the photo and its film. */
export function LazyMotionPhoto(props: LazyMotionPhotoProps) {
  const { layerViewportScale, photoSrc, videoSrc, filename } = props;
  const { logUserAction, optionalIOClients } = useFileViewerContext();
  const { reportExceptionClient } = optionalIOClients;
  const [photoBytes, setPhotoBytes] = useState<Bytes>();
  const [videoBytes, setVideoBytes] = useState<Bytes>();
  // Memoised because the loading effect depends on it: a new function in each render would start
  // both requests again. Only the extension of the file name is passed on, or "unknown" without a
  // name.
  const report = useCallback(
    (error: Error) => {
      const extension = filename ? normalizeExtensionForLogging(filename) : 'unknown';
      reportExceptionClient?.reportException(error, PreviewType.Image, extension, 'non-critical');
    },
    [reportExceptionClient, filename],
  );
  useEffect(() => {
    const controller = new AbortController();
    const { signal } = controller;
    const load = async (url: string, set: (bytes: Bytes) => void) => {
      const bytes = await fetchMotionPhotoBytes(url, signal, report);
      // The bytes of the next film may already be there.
      if (!signal.aborted) set(bytes);
    };
    // Cleared first, so that a new film is never paired with the bytes of the previous photo.
    setPhotoBytes(undefined);
    setVideoBytes(undefined);
    void load(videoSrc, setVideoBytes);
    void load(photoSrc, setPhotoBytes);
    return () => controller.abort();
  }, [photoSrc, videoSrc, report]);
  const onRequestPlay = useCallback(
    () => logUserAction(ViewerUserAction.MotionPhotoRequestPlay),
    [logUserAction],
  );
  // MotionPhoto calls this from an effect that depends on it, so a new function would log the same
  // film as ready once more.
  const onReady = useCallback(
    () => logUserAction(ViewerUserAction.MotionPhotoReady),
    [logUserAction],
  );
  return (
    <MotionPhoto
      layerViewportScale={layerViewportScale}
      photoBytes={photoBytes}
      videoBytes={videoBytes}
      onRequestPlay={onRequestPlay}
      onReady={onReady}
      onError={report}
    />
  );
}
