import { atom } from 'jotai';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { CurrentFile } from '../state/current-file.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { isArchiveEntryKey } from '../state/preview-key.ts';
import { getPreviewType, PreviewType } from '../state/preview-type.ts';
import { useSetViewerValue, type ViewerStore } from '../state/viewer-store.ts';
import { FilePreviewLifecycleEvent } from './lifecycle-event.ts';
import { previewPerfSession } from './preview-perf-session.ts';
import {
  createPreviewSessionRecord,
  getPreviewSession,
  normalizeExtensionForLogging,
  type PreviewSessionRecord,
  putPreviewSession,
} from './preview-session.ts';
import { useLogLifecycleEvent } from './use-lifecycle-log.ts';

/** The `file_preview_session_id` of what is on screen. */
export const currentPreviewSessionAtom = atom<string | undefined>(undefined);

/** The record of what is on screen. */
export function currentPreviewSession(store: ViewerStore): PreviewSessionRecord | undefined {
  return getPreviewSession(store.get(currentPreviewSessionAtom) ?? '');
}

/**
 * One look at the file on screen, by its id. Undefined until the file is known, and while another one has
 * just taken its place.
 */
export function usePreviewSession(
  { previewKey, metadata, preview, root }: CurrentFile,
  onPreviewSessionInitialized?: (previewSessionId: string) => void,
): string | undefined {
  const { loggingSessionId, deviceType, sourceSession } = useFileViewerContext();
  const setCurrent = useSetViewerValue(currentPreviewSessionAtom);
  const [session, setSession] = useState<{ id: string; of: string }>();
  const isKnown = Boolean(root.file && metadata);
  const name = isKnown ? previewKey?.serialized : undefined;
  const facts = useRef({ previewKey, metadata, preview, root, sourceSession });
  const onInitialized = useRef(onPreviewSessionInitialized);
  useLayoutEffect(() => {
    facts.current = { previewKey, metadata, preview, root, sourceSession };
    onInitialized.current = onPreviewSessionInitialized;
  });

  useLayoutEffect(() => {
    if (name === undefined) return;
    const { previewKey, metadata, preview, root, sourceSession } = facts.current;
    const fileName = isArchiveEntryKey(previewKey) ? previewKey.subpath : metadata?.file_name;
    const opened = isArchiveEntryKey(previewKey)
      ? { source_context: 'archive_file', page_start_ts: Date.now(), was_flipped: false }
      : sourceSession;
    const record = createPreviewSessionRecord({
      file_viewer_session_id: loggingSessionId,
      file_id: root.file?.file_id ?? '',
      sj_id: root.file?.sj_id,
      ns_id: root.file?.ns_id,
      device_type: deviceType,
      file_extension: normalizeExtensionForLogging(fileName ?? ''),
      file_preview_size: metadata?.size,
      extra: { ...opened, preview_type: getPreviewType(preview, fileName) },
    });
    const id = record.file_preview_session_id;
    putPreviewSession(id, record);
    setSession({ id, of: name });
    setCurrent(id);
    onInitialized.current?.(id);
  }, [name, loggingSessionId, deviceType, setCurrent]);

  const id = session && session.of === name ? session.id : undefined;
  const content = preview.content?.['.tag'];
  useEffect(() => {
    const record = id && getPreviewSession(id);
    if (!record || !content || record.extra.preview_type !== PreviewType.Other) return;
    const extra = { ...record.extra, preview_type: content };
    putPreviewSession(record.file_preview_session_id, { ...record, extra });
  }, [id, content]);
  return id;
}

/**
 * Logs the begin of a look at a file, and then that the file can be shown. True from then on: what draws it
 * logs steps that have to come later.
 */
export function useSupportStep(previewSessionId: string | undefined, isSupported: boolean) {
  const log = useLogLifecycleEvent();
  const [confirmed, setConfirmed] = useState<string>();
  useLayoutEffect(() => {
    if (previewSessionId)
      log(previewSessionId, FilePreviewLifecycleEvent.FilePreviewAttemptStarted);
  }, [log, previewSessionId]);
  useLayoutEffect(() => {
    if (!previewSessionId || !isSupported || confirmed === previewSessionId) return;
    log(previewSessionId, FilePreviewLifecycleEvent.FilePreviewSupportConfirmed);
    setConfirmed(previewSessionId);
  }, [log, previewSessionId, isSupported, confirmed]);
  return previewSessionId !== undefined && confirmed === previewSessionId;
}

/** Logs the end of a look at a file: when another one takes its place, or with the page. */
export function useSessionEnd(previewSessionId: string | undefined): void {
  const log = useLogLifecycleEvent();
  useEffect(() => {
    if (!previewSessionId) return;
    // `Preview` has started the first one; the end of the last look has ended it.
    if (!previewPerfSession.getStartEntry()) previewPerfSession.startLoggingSession();
    const end = () => {
      const last_event = getPreviewSession(previewSessionId)?.extra.last_event;
      const extra = last_event ? { last_event } : {};
      log(previewSessionId, FilePreviewLifecycleEvent.FilePreviewSessionEnded, extra);
      previewPerfSession.endCurrentSession();
    };
    window.addEventListener('beforeunload', end);
    return () => {
      window.removeEventListener('beforeunload', end);
      end();
    };
  }, [log, previewSessionId]);
}
