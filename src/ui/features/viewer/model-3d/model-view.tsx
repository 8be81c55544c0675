/*
 * Reads the bytes of a model and shows it on a canvas through a ModelScene. One effect owns the
 * scene from the reading to its disposal and starts over only for other bytes or another
 * extension. The other runs after each render, keeps the newest callbacks and size for the first,
 * and resizes the scene if there is one.
 */
import { useEffect, useRef } from 'react';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import * as styles from './model.css.ts';
import { ModelScene } from './model-scene.ts';
import { readModel } from './read-model.ts';

export interface ModelViewProps extends Pick<RendererProps, 'width' | 'height' | 'setLocalError'> {
  bytes: ArrayBuffer;
  /** In small letters, with its dot. */
  extension: string;
  name: string;
  onShown: () => void;
}

export function ModelView(props: ModelViewProps) {
  const { bytes, extension, name, width, height, onShown, setLocalError } = props;
  const canvas = useRef<HTMLCanvasElement>(null);
  const scene = useRef<ModelScene>(undefined);
  const latest = useRef({ onShown, setLocalError, width, height });
  useEffect(() => {
    latest.current = { onShown, setLocalError, width, height };
    scene.current?.resize(width, height);
  });
  useEffect(() => {
    const end = new AbortController();
    const show = async () => {
      const model = await readModel({ bytes, extension }, end.signal);
      // Reading takes time, and a scene made after the cleanup would never be disposed.
      if (end.signal.aborted || !canvas.current) return;
      scene.current = new ModelScene(canvas.current, model);
      // The size may have changed during the reading, when there was no scene to resize.
      scene.current.resize(latest.current.width, latest.current.height);
      latest.current.onShown();
    };
    show().catch((error: unknown) => {
      // An error from a reading that was ended no longer concerns what is shown.
      if (end.signal.aborted) return;
      const message = error instanceof Error ? error.message : String(error);
      const { Unknown } = PreviewErrorType;
      latest.current.setLocalError(
        error instanceof FilePreviewError
          ? error
          : new FilePreviewError(Unknown, PreviewErrorCategory.Render, message),
      );
    });
    return () => {
      end.abort();
      scene.current?.dispose();
      scene.current = undefined;
    };
  }, [bytes, extension]);
  return (
    <canvas ref={canvas} className={styles.canvas} role="img" aria-label={name} tabIndex={0} />
  );
}
