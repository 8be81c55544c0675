/*
 * Puts what the host passes in into the viewer's store and query cache, then draws whatever file
 * the viewer's state names. useGivenFile writes the atoms and a prewarmed answer in layout
 * effects, while PreviewWithSize reads file, metadata and preview back through useCurrentFile and
 * not from its props. Until enough is known a spinner stands in the frame. After that
 * PreviewRenderer gets the host's options, with editor, comments and active highlighter picked by
 * the viewer's state.
 */
import { type ReactNode, useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import type { PreviewedFile, PreviewRecord } from '#api/records/preview.ts';
import type { Tagged } from '#api/records/tagged.ts';
import {
  activeTextHighlighterAtom,
  type TextHighlighter,
} from '../document/selection/text-highlighter.ts';
import { PreviewKeys } from '../keys/preview-keys.tsx';
import { previewDataQuery } from '../queries/preview-data-query.ts';
import {
  type FileMetadata,
  givenFileAtom,
  givenMetadataAtom,
  previewFileInfoArg,
  type SharedLinkInfo,
  sharedLinkInfoAtom,
  useCurrentFile,
} from '../state/current-file.ts';
import { areCommentsVisibleAtom, useActiveEditPlugin } from '../state/edit-plugin.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { useViewerStore, useViewerValue } from '../state/viewer-store.ts';
import { usePreviewContentFrame } from './layout-slots.ts';
import { usePrefetchContent } from './prefetch-content.ts';
import { PreviewRenderer } from './preview-renderer.tsx';
import type {
  FileConfig,
  HostBranding,
  OverlayEditor,
  PlayerControls,
  PreviewCallbacks,
} from './renderer-props.ts';
import { useEditAddress } from './use-edit-address.ts';
import { ViewerLoading } from './viewer-loading.tsx';

export interface PreviewWithSizeProps {
  /** The file, when the host knows it. A shared link is enough. */
  fileInfo?: PreviewedFile | undefined;
  /**
   * Its size has to be there, and not 0, for prewarmedPreviewMetadata to be used. That needs
   * fileInfo as well.
   */
  fileMetadata?: FileMetadata | undefined;
  sharedLinkInfo?: SharedLinkInfo | undefined;
  /** What the host already holds of the cloud's answer: a preview, or why there is none. */
  prewarmedPreviewMetadata?: PreviewRecord | Tagged | undefined;
  fileConfig?: FileConfig | undefined;
  /** The editors of a host, by the names of their edit plugins. */
  editors?: Readonly<Record<string, OverlayEditor>> | undefined;
  /** Draws comments, while `areCommentsVisibleAtom` is set. */
  commentPlugin?: OverlayEditor | undefined;
  renderOverlay?: (() => ReactNode) | undefined;
  callbacks?: PreviewCallbacks | undefined;
  branding?: HostBranding | undefined;
  playerControls?: PlayerControls | undefined;
  ssrDocJumpToPageIndex?: number | undefined;
  /** What a host offers for selected texts, by its own names. Keep the record the same. */
  textHighlighters?: Readonly<Record<string, TextHighlighter | undefined>> | undefined;
  /** Pixels. */
  width: number;
  height: number;
}

export function PreviewWithSize(props: PreviewWithSizeProps) {
  const { fileConfig = {}, editors, callbacks = {}, branding = {} } = props;
  const { ssrDocJumpToPageIndex, width, height } = props;
  // Stands before the hooks that read the file, since React runs the layout effects of one
  // component in the order of its hooks.
  useGivenFile(props);
  const { root, preview } = useCurrentFile();
  usePrefetchContent({ width, height });
  const Frame = usePreviewContentFrame();
  // Undefined when the host has no editor by the name of the active plugin; keys and renderer then
  // act as if nobody were editing. An editor without editUI counts as editing for the keys, but
  // isn't handed to the renderer.
  const editor = editors?.[useActiveEditPlugin() ?? ''];
  const areCommentsVisible = useViewerValue(areCommentsVisibleAtom);
  useEditAddress(editors);
  const highlighters = useTextHighlighters(props.textHighlighters);
  // An error is enough by itself. It has to reach the renderer even when file or metadata never
  // came, or the spinner would stay.
  const isKnown = (root.file && root.metadata) || preview.error;
  return (
    <Frame>
      {root.metadata && (
        <PreviewKeys fileMetadata={root.metadata} isEditing={editor !== undefined} />
      )}
      {isKnown ? (
        <PreviewRenderer
          {...highlighters}
          fileConfig={fileConfig}
          callbacks={callbacks}
          branding={branding}
          playerControls={props.playerControls}
          ssrDocJumpToPageIndex={ssrDocJumpToPageIndex}
          width={width}
          height={height}
          activeOverlayEditor={editor?.editUI ? editor : undefined}
          commentPlugin={areCommentsVisible ? props.commentPlugin : undefined}
          renderOverlay={props.renderOverlay}
        />
      ) : (
        <ViewerLoading />
      )}
    </Frame>
  );
}

/** Highlighters that are set, and the one whose layer is open. */
function useTextHighlighters(given: PreviewWithSizeProps['textHighlighters']) {
  const activeTextHighlighter = given?.[useViewerValue(activeTextHighlighterAtom) ?? ''];
  // Filtering makes a new array, so the result is kept for as long as the host passes the same
  // record.
  const textHighlighters = useMemo(
    () => Object.values(given ?? {}).filter((highlighter) => highlighter !== undefined),
    [given],
  );
  return { textHighlighters, activeTextHighlighter };
}

/** Hands what the host gives to everything in the viewer. */
function useGivenFile(props: PreviewWithSizeProps): void {
  const { fileInfo, fileMetadata, sharedLinkInfo, prewarmedPreviewMetadata: prewarmed } = props;
  const { apiV2ClientShim: api, sourceSession } = useFileViewerContext();
  const store = useViewerStore();
  // Starts with the first file, so that mounting doesn't count as a flip.
  const last = useRef(fileInfo);

  // Layout effects fill the store before the browser paints. A link or file that the host leaves
  // out doesn't clear the one set before.
  useLayoutEffect(() => {
    if (sharedLinkInfo) store.set(sharedLinkInfoAtom, sharedLinkInfo);
  }, [store, sharedLinkInfo]);
  useLayoutEffect(() => {
    if (fileInfo) store.set(givenFileAtom, fileInfo);
  }, [store, fileInfo]);
  // Set even when undefined, unlike the two above, so that metadata of an earlier file doesn't
  // stay for the next.
  useLayoutEffect(() => store.set(givenMetadataAtom, fileMetadata), [store, fileMetadata]);

  useEffect(() => {
    const { file_id, url } = last.current ?? {};
    // Another id or another address makes a flip; a new object with the same two doesn't.
    if (last.current && fileInfo && (fileInfo.file_id !== file_id || fileInfo.url !== url)) {
      sourceSession.was_flipped = true;
    }
    // Gaps are skipped: after file A, then undefined, then file B, B is still compared with A and
    // counts as a flip.
    if (fileInfo) last.current = fileInfo;
  }, [fileInfo, sourceSession]);

  // Taken out as a number, so that a new metadata object with the same size doesn't write the
  // cache again.
  const size = fileMetadata?.size;
  useLayoutEffect(() => {
    const file = previewFileInfoArg(fileInfo, sharedLinkInfo);
    if (!file || !fileInfo || !prewarmed || !size) return;
    // A .tag marks the reason why there is no preview and is stored as err; a record without one
    // is stored as preview.
    const answer = '.tag' in prewarmed ? { err: prewarmed } : { preview: prewarmed };
    previewDataQuery.setQueryData({ file, api }, { file: fileInfo, file_size: size, ...answer });
  }, [api, fileInfo, sharedLinkInfo, prewarmed, size]);
}
