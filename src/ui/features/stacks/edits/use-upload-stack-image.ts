/*
 * Sends an image file as the new logo or banner of a stack. Both exported hooks hand their tag and
 * failure message to one private hook, whose callback checks the file, sets the caller's flag,
 * reads the file as base64 and passes it to `editStack` as a single field update. What goes wrong
 * after the checks ends in a snackbar, so the returned promise doesn't tell success from failure.
 */
import { useCallback } from 'react';
import { apiErrorTag, isApiResponseError } from '#api/api-response-error.ts';
import type { Stack } from '#api/records/stack.ts';
import { type PlainMessageKey, t } from '#i18n/i18n.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { readAsBase64 } from '#ui/page/read-blob.ts';
import { stacksActionEvent } from '../events/stack-events.ts';
import { useStackEventReporter } from '../events/use-stack-event-reporter.ts';
import { useStacksV2Apis } from '../use-stack-switches.ts';
import { editStack } from './edit-stack.ts';
import { reportStackFailure } from './report-failure.ts';
import { isAddressable } from './use-update-stack-look.ts';

/** Bytes. */
const largestImage = 8 * 1024 * 1024;
const imageTypes: ReadonlySet<string> = new Set([
  ...['image/png', 'image/jpeg', 'image/gif', 'image/tiff'],
]);

export interface StackImageUpload {
  stack: Stack | null | undefined;
  /** While one image is sent, no other is taken. The caller keeps this. */
  isUploading: boolean;
  setIsUploading: (isUploading: boolean) => void;
}

export function useUploadStackLogo(
  upload: StackImageUpload,
): (file: File | null | undefined) => Promise<void> {
  return useUploadStackImage(upload, 'logo_update', 'stack_logo_update_failure_generic');
}

export function useUploadStackBanner(
  upload: StackImageUpload,
): (file: File | null | undefined) => Promise<void> {
  return useUploadStackImage(upload, 'banner_update', 'stack_banner_update_failure_generic');
}

function useUploadStackImage(
  { stack, isUploading, setIsUploading }: StackImageUpload,
  tag: 'logo_update' | 'banner_update',
  genericFailure: PlainMessageKey,
) {
  const useV2 = useStacksV2Apis();
  const report = useStackEventReporter(stack);
  return useCallback(
    async (file: File | null | undefined) => {
      // Without a file, as after a cancelled choice, nothing happens and nothing is shown. The
      // flag is the one of the render that made this callback.
      if (!file || isUploading || !isAddressable(stack, useV2)) return;
      const fault = faultOf(file);
      if (fault) {
        showSnackbar({ title: t(fault) });
        return;
      }
      setIsUploading(true);
      try {
        const content_base64 = await readAsBase64(file);
        const content = {
          content_base64,
          content_type: file.type,
          content_size: content_base64.length,
        };
        await editStack({ stack, useV2, updates: [{ field: { '.tag': tag, ...content } }] });
        if (tag === 'banner_update') {
          report(stacksActionEvent({ stacksAction: 'upload_stack_cover', featureLine: 'stacks' }));
        }
      } catch (error) {
        const refusal = refusalOf(error);
        if (!refusal) reportStackFailure('Error updating stack logo', error);
        showSnackbar({ title: t(refusal ?? genericFailure) });
      } finally {
        // Runs after success and failure alike: a flag left at true would make the first check
        // turn down each later file.
        setIsUploading(false);
      }
    },
    [stack, isUploading, setIsUploading, useV2, report, tag, genericFailure],
  );
}

/**
 * Size is checked first, so a PDF of 9 MiB is called too large, not of a wrong format. Exactly
 * 8,388,608 bytes still pass.
 */
function faultOf({ size, type }: File): PlainMessageKey | undefined {
  if (size > largestImage) return 'stack_image_file_too_large';
  return imageTypes.has(type) ? undefined : 'stack_image_file_format_error';
}

/** Some images are only found to be wrong by the cloud. */
function refusalOf(error: unknown): PlainMessageKey | undefined {
  // Errors of another kind, such as a file that can't be read, get the generic message and are
  // reported.
  if (!isApiResponseError(error)) return undefined;
  if (error.status === 429) return 'stack_image_file_too_large';
  const isArgument = error.status === 409 && apiErrorTag(error.error) === 'invalid_argument';
  return isArgument ? 'stack_image_file_format_error' : undefined;
}
