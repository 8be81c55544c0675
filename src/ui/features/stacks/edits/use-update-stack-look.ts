/*
 * Changes how a stack looks: its emoji, its colours and its cover. The emoji goes through
 * useApplyStackUpdates, which also reports the event, while the others call editStack directly
 * after checking that the stack can be addressed. Each hook catches its own failure, shows a
 * snackbar and reports the error, so callers get no rejection from a refused edit.
 */
import { useCallback } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { customColorIndex, isValidHexColor, plainHeaderColorIndex } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { stackEmojiEditEvent, stackIconUpdateEvent } from '../events/stack-events.ts';
import { useStacksV2Apis } from '../use-stack-switches.ts';
import { editStack } from './edit-stack.ts';
import { reportStackFailure } from './report-failure.ts';
import { type EditedStack, fieldUpdate, useApplyStackUpdates } from './use-apply-stack-updates.ts';

const log = tagged('stacks-hooks');

/** Takes an emoji, the name of an icon ("tvm.…"), or "emoji_cleared". */
export function useUpdateStackEmoji(
  edited: EditedStack,
): (emoji: string) => Promise<Stack | undefined> {
  const applyUpdates = useApplyStackUpdates(edited);
  return useCallback(
    async (emoji) => {
      try {
        // The event is used only for an existing stack. If this edit makes the stack, the event of
        // its making is reported instead.
        return await applyUpdates([fieldUpdate('emoji_update', emoji)], [stackEmojiEditEvent]);
      } catch (error) {
        showSnackbar({ title: t('failed_to_update_emoji') });
        reportStackFailure('Error updating stack emoji', error);
        return undefined;
      }
    },
    [applyUpdates],
  );
}

/** Whether there is a way to tell the cloud which stack is meant. */
export function isAddressable(stack: Stack | null | undefined, useV2: boolean): boolean {
  // A stack with only a sharing_id gives true with useV2 and false without it. A namespace_id is
  // enough in both cases.
  return Boolean(stack?.namespace_id || (useV2 && stack?.sharing_id));
}

export function useUpdateStackColorIndex(
  stack: Stack | null | undefined,
): (colorIndex: number) => Promise<void> {
  const useV2 = useStacksV2Apis();
  return useCallback(
    async (colorIndex) => {
      // Unlike the emoji, a colour index can't be the first edit that makes a stack: no request id
      // is passed on here.
      if (!isAddressable(stack, useV2)) {
        const message =
          'Stack namespace_id and sharing_id are undefined, cannot update color index';
        log.warnRemoteNoPii(message);
        return;
      }
      try {
        const updates = [fieldUpdate('color_index_update', colorIndex)];
        await editStack({ stack, useV2, updates });
      } catch (error) {
        showSnackbar({ title: t('failed_to_update_color') });
        reportStackFailure('Error updating stack color', error);
      }
    },
    [stack, useV2],
  );
}

export interface CustomColorOptions {
  stack: Stack | null | undefined;
  /**
   * Lets a custom colour be the first edit of a stack that has no id yet.
   */
  mutationRequestId?: string | undefined;
  useV2?: boolean;
}

/** Takes "#" and three or six hexadecimal digits. */
export function useUpdateStackCustomColor({
  stack,
  mutationRequestId,
  useV2 = false,
}: CustomColorOptions): (color: string) => Promise<void> {
  const { reportQepEvent } = useAnalytics();
  return useCallback(
    async (color) => {
      // Checked before anything is shown or sent, so a bad value leaves the stack untouched.
      if (!isValidHexColor(color)) {
        showSnackbar({ title: t('invalid_hex_color') });
        return;
      }
      // A stack that is still being made has no id, so its request id will do. With neither,
      // nothing tells which stack is meant.
      if (!isAddressable(stack, useV2) && !mutationRequestId) return;
      // Both go in one edit, so the colour and the index that stands for a custom colour are sent
      // together and are taken back together on failure.
      const updates = [
        fieldUpdate('custom_color_update', color),
        fieldUpdate('color_index_update', customColorIndex),
      ];
      try {
        await editStack({ stack, useV2, updates, mutationRequestId });
      } catch (error) {
        showSnackbar({ title: t('failed_to_update_color') });
        reportStackFailure('Error updating stack color', error);
        // Ends here so that the event below tells only of colours that were taken.
        return;
      }
      // The event's properties are drawn from the stack that was passed in, which is absent when
      // this edit makes it.
      if (!stack) return;
      // Looks at the stack as it was before the edit. A valid earlier colour makes this a
      // "custom_edit"; a missing or invalid one makes it "custom".
      const hadOne = isValidHexColor(stack.stack_data?.custom_color);
      const event = stackIconUpdateEvent({
        ...stackAnalyticsProperties(stack),
        actionSurfaceComponent: 'stacks_dropdown',
        featureLine: 'stacks',
        stackIconUpdate: hadOne ? 'custom_edit' : 'custom',
      });
      reportQepEvent(event);
    },
    [stack, mutationRequestId, useV2, reportQepEvent],
  );
}

/** Takes the cover off a stack, and the colour of its header with it. */
export function useRemoveStackBanner(): (stack: Stack) => Promise<void> {
  const useV2 = useStacksV2Apis();
  return useCallback(
    async (stack) => {
      // The stack comes with the call and not with the hook, so this can be judged only here.
      if (!isAddressable(stack, useV2)) {
        const message = 'Stack namespace_id and sharing_id are undefined, cannot remove banner';
        log.warnRemoteNoPii(message);
        return;
      }
      // The removal is itself a tagged value. It stands under update_type and not under the tag's
      // name, which is why fieldUpdate can't build that update.
      const removal = { '.tag': 'image_data_update_type_deactivate' };
      const updates = [
        fieldUpdate('color_index_update', plainHeaderColorIndex),
        { field: { '.tag': 'banner_update', update_type: removal } },
      ];
      try {
        await editStack({ stack, useV2, updates });
      } catch (error) {
        showSnackbar({ title: t('stack_banner_update_failure_generic') });
        reportStackFailure('Error removing stack banner', error);
      }
    },
    [useV2],
  );
}
