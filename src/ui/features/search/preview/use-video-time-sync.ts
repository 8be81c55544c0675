/*
 * Joins the transcript to the video element through shared atoms: seek requests go to the element,
 * and its time and playing state come back. The element may appear late, so binding is retried
 * until it is found or the attempts run out. Times in the atoms are in seconds.
 */
import { atom, useAtomValue, useSetAtom, useStore } from 'jotai';
import { type RefObject, useEffect } from 'react';
import { videoTranscriptAtoms } from '#ui/features/results/entry.ts';

/** Milliseconds between two looks for the film. */
const retryMs = { container: 50, video: 100, later: 2000 };
/**
 * Shared by the quick retries and the slow interval.
 */
const maxAttempts = 20;

const { currentVideoTime, isVideoPlaying, videoStartTime } = videoTranscriptAtoms;

/** Seconds; a new object for each request, also for the same time again. */
const seekRequestAtom = atom<{ time: number } | undefined>(undefined);

/** Leads the film that is shown to a time, in seconds. */
export function useRequestVideoSeek(): (time: number) => void {
  const request = useSetAtom(seekRequestAtom);
  return (time) => request({ time });
}

/** Keeps what the window knows of the film in step with the video element in a container. */
export function useVideoTimeSync(containerRef: RefObject<HTMLElement | null>, isEnabled: boolean) {
  const store = useStore();
  const startTime = useAtomValue(videoStartTime);
  const seekRequest = useAtomValue(seekRequestAtom);

  // The shared time is set first, so the transcript moves to the requested place even when no
  // video is there yet.
  useEffect(() => {
    if (!seekRequest) return;
    store.set(currentVideoTime, seekRequest.time);
    const video = containerRef.current?.querySelector('video');
    if (video) video.currentTime = seekRequest.time;
  }, [seekRequest, store, containerRef]);

  useEffect(() => {
    // Before any start from 0 on, so no line is active until the film reports its time.
    store.set(currentVideoTime, -1);
    if (!isEnabled) return;
    let attempts = 0;
    let retry: ReturnType<typeof setTimeout> | undefined;
    // One abort removes all four listeners.
    const listeners = new AbortController();
    let isBound = false;

    const bind = () => {
      // The interval can call this while a retry is pending; clearing it keeps a single chain of
      // retries.
      clearTimeout(retry);
      if (isBound || attempts >= maxAttempts) return;
      attempts += 1;
      const container = containerRef.current;
      const video = container?.querySelector('video');
      if (!video) {
        retry = setTimeout(bind, container ? retryMs.video : retryMs.container);
        return;
      }
      isBound = true;
      const { signal } = listeners;
      const setPlaying = (isPlaying: boolean) => () => store.set(isVideoPlaying, isPlaying);
      const follow = () => store.set(currentVideoTime, video.currentTime);
      video.addEventListener('timeupdate', follow, { signal });
      video.addEventListener('play', setPlaying(true), { signal });
      video.addEventListener('pause', setPlaying(false), { signal });
      video.addEventListener('ended', setPlaying(false), { signal });
      // A start time is used once. Setting it to 0 runs this effect again, which binds afresh
      // without the jump.
      if (!startTime) return;
      video.currentTime = startTime;
      store.set(currentVideoTime, startTime);
      store.set(videoStartTime, 0);
    };
    bind();
    // Skipped while there is no container, so these looks use up no attempts then.
    const later = setInterval(() => containerRef.current && bind(), retryMs.later);
    return () => {
      listeners.abort();
      clearTimeout(retry);
      clearInterval(later);
    };
  }, [store, containerRef, isEnabled, startTime]);
}
