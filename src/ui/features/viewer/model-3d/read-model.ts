/*
 * Hands the bytes of a model to a worker and turns the packed answer into objects that can be
 * drawn. One promise gathers the ways this can end: an answer, an error in the worker, the time
 * limit or an abort. The first to come settles it, and later ones change nothing.
 */
import type { Object3D } from 'three';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import type { PackedModel } from './pack-model.ts';
import { unpackModel } from './unpack-model.ts';

export interface ModelRequest {
  bytes: ArrayBuffer;
  /** In small letters, with its dot. */
  extension: string;
}

export type ModelAnswer = { model: PackedModel } | { error: string };

/** Milliseconds after which a model is given up. */
const timeLimit = 40_000;

/** Reads a model in a thread of its own. */
export function readModel(request: ModelRequest, signal: AbortSignal): Promise<Object3D> {
  const thread = new Worker(new URL('./model-thread.ts', import.meta.url), { type: 'module' });
  const read = new Promise<Object3D>((resolve, reject) => {
    const fail = (type: PreviewErrorType, message?: string) =>
      reject(new FilePreviewError(type, PreviewErrorCategory.Render, message));
    const timer = setTimeout(() => fail(PreviewErrorType.FileTooLarge), timeLimit);
    signal.addEventListener('abort', () => {
      clearTimeout(timer);
      reject(signal.reason);
    });
    thread.onerror = (event) => {
      event.preventDefault();
      fail(PreviewErrorType.Unknown, event.message);
    };
    thread.onmessage = ({ data }: MessageEvent<ModelAnswer>) => {
      clearTimeout(timer);
      if ('error' in data) fail(PreviewErrorType.FileDamaged, data.error);
      else resolve(unpackModel(data.model));
    };
    // Without a list of what to transfer, the bytes are copied, so the caller can go on using its
    // buffer.
    thread.postMessage(request);
  });
  // However the promise settles, the worker ends with it; otherwise one that has run into the time
  // limit would go on computing.
  return read.finally(() => thread.terminate());
}
