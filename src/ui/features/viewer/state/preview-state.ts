/*
 * Turns what is known of a file into one state for the viewer: a kind of preview, or the error
 * kind with its reason. An error met locally ends the matter at once; otherwise getPreviewType
 * names the kind, findError looks for a reason against it, and a reason found replaces the kind.
 * The network state is read during the call, so the same facts can give another result later. The
 * ready-made states below are shared objects, so nobody may change them in place.
 */
import type { PreviewRecord } from '#api/records/preview.ts';
import type { Tagged } from '#api/records/tagged.ts';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { isOnline } from '../errors/is-online.ts';
import { getDottedExtension, unsupportedExtensions } from './file-extensions.ts';
import { getPreviewType, PreviewType } from './preview-type.ts';
import { isWithinPreviewSizeLimit, type PreviewSizeLimits } from './size-limits.ts';

/** What the cloud says of a file, and what that means for the viewer. */
export interface PreviewState extends PreviewRecord {
  /** "error" whenever there is an error. */
  previewType: PreviewType;
  error?: FilePreviewError | undefined;
  /** Bytes. */
  size?: number | undefined;
}

export interface PreviewFacts {
  preview?: PreviewRecord | undefined;
  /** What the cloud answered in place of a preview. */
  routeError?: Tagged | undefined;
  /** What showing the file has already run into. */
  localError?: FilePreviewError | undefined;
  fileName?: string | undefined;
  /** Bytes. 0 is always small enough. */
  size?: number | undefined;
  limits?: PreviewSizeLimits | undefined;
}

/** Decides whether a file can be shown, and which reason is told when it can't. */
export function resolvePreviewState(facts: PreviewFacts): PreviewState {
  // The result then has neither the record's fields nor the size, even if both are known.
  if (facts.localError) return failedPreview(facts.localError);
  const previewType = getPreviewType(facts.preview, facts.fileName);
  const error = findError(facts, previewType);
  const { preview, size } = facts;
  // The record is spread first, so that size, kind and error win over fields of the same name. An
  // undefined preview adds nothing.
  return { ...preview, size, previewType: error ? PreviewType.Error : previewType, error };
}

export function failedPreview(error: FilePreviewError): PreviewState {
  return { previewType: PreviewType.Error, error };
}

/**
 * Must stand above the constants that call it while the module loads; failedPreview is a hoisted
 * function and could stand anywhere.
 */
const downloadFailure = (type: PreviewErrorType, message?: string) =>
  failedPreview(new FilePreviewError(type, PreviewErrorCategory.Download, message));

export const loadingPreview: PreviewState = { previewType: PreviewType.Loading };

/** The cloud couldn't even be asked about the file. */
export const unansweredPreview = downloadFailure(
  PreviewErrorType.PreviewsDataApiFailure,
  'The cloud has not answered',
);

/** There is no such file, or not for this user. */
export const missingPreview = downloadFailure(PreviewErrorType.FileNotProvided);

/**
 * The first reason that applies is told, so the order counts. Encryption goes before all others,
 * while the remaining answers of the cloud come last: content_not_uploaded for a name without an
 * ending is told as NoExtension.
 */
function findError(facts: PreviewFacts, type: PreviewType): FilePreviewError | undefined {
  const { preview, routeError, fileName, size, limits } = facts;
  const extension = getDottedExtension(fileName) || (preview?.file_type_extension ?? '');
  const fromRoute = routeError && errorFromRoute(routeError);
  if (fromRoute?.type === PreviewErrorType.FileEncrypted) return fromRoute;
  if (!extension) return refusal(PreviewErrorType.NoExtension, 'Missing file extension');
  if (!isOnline()) {
    return refusal(PreviewErrorType.UserOffline, 'There is a network connectivity issue');
  }
  // An ending on the unsupported list is refused even if the cloud has named a supported kind.
  if (!supportedTypes.has(type) || unsupportedExtensions.has(extension.toLowerCase())) {
    return refusal(PreviewErrorType.UnsupportedPreviewType, 'Unsupported preview type');
  }
  if (limits && fileName && size && !isWithinPreviewSizeLimit(extension, size, type, limits)) {
    return refusal(PreviewErrorType.FileTooLarge, 'Unsupported file size');
  }
  // The kind may come from the name alone, so "a.txt" can get this far with nothing from the
  // cloud.
  if (!preview && !routeError) {
    return refusal(PreviewErrorType.MissingContentMetadata, 'Missing data');
  }
  return fromRoute;
}

function errorFromRoute({ '.tag': tag }: Tagged): FilePreviewError {
  // Without hasOwn, a tag such as "toString" would find an inherited member. Tags that aren't
  // listed become PreviewsDataApiFailure.
  return refusal(
    (Object.hasOwn(typesByTag, tag) && typesByTag[tag]) || PreviewErrorType.PreviewsDataApiFailure,
    `Got error from preview api: ${tag}`,
  );
}

const refusal = (type: PreviewErrorType, message: string) =>
  new FilePreviewError(type, PreviewErrorCategory.Support, message);

const typesByTag: Readonly<Record<string, PreviewErrorType>> = {
  unsupported_file_error: PreviewErrorType.UnsupportedPreviewType,
  encrypted_file_error: PreviewErrorType.FileEncrypted,
  content_not_uploaded: PreviewErrorType.FileUploading,
};

/**
 * Restricted, Other, Error and Loading are left out, so findError refuses them.
 */
const supportedTypes: ReadonlySet<PreviewType> = new Set([
  PreviewType.Archive,
  PreviewType.Audio,
  PreviewType.CloudDoc,
  PreviewType.Excel,
  PreviewType.Image,
  PreviewType.Linkfile,
  PreviewType.RawHTML,
  PreviewType.SsrDoc,
  PreviewType.Text,
  PreviewType.ThreeDimensional,
  PreviewType.Video,
]);
