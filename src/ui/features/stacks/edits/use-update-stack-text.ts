/*
 * Changes a stack's name or description through one shared hook, steered by a small record for
 * each field. A text passes the check of rights, then cleaning, then the limit, and only then goes
 * to useApplyStackUpdates. Each way of failing shows a snackbar and answers false. Text is put
 * aside for copying when the right to edit is missing or the cloud's refusal is final.
 */
import { useCallback } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  type StackEventBuilder,
  stackDescriptionEditEvent,
  stackNameEditEvent,
} from '../events/stack-events.ts';
import { isLostForGood, keepForCopying } from './keep-for-copying.ts';
import { reportStackFailure } from './report-failure.ts';
import { type EditedStack, fieldUpdate, useApplyStackUpdates } from './use-apply-stack-updates.ts';

const log = tagged('stacks-hooks');

export interface StackTextOptions extends EditedStack {
  canEdit: boolean;
}

/** Answers false when the text stays as it was: the user has been told why. */
export type UpdateStackText = (text: string) => Promise<Stack | false>;

/** Most UTF-16 code units that the cloud takes. */
export const longestStackName = 180;
export const longestStackDescription = 4000;

interface TextField {
  tag: string;
  limit: number;
  clean: (text: string) => string;
  event: StackEventBuilder;
  failure: string;
}

const nameField: TextField = {
  tag: 'name_update',
  limit: longestStackName,
  // "  One\n\n\nname " becomes "One\nname". Three blanks become an empty text, which the default
  // name replaces, so a name is never sent empty.
  clean: (text) => text.trim().replace(/[\r\n]+/g, '\n') || t('untitled_stack'),
  event: stackNameEditEvent,
  failure: 'Error updating stack name',
};

const descriptionField: TextField = {
  tag: 'description_update',
  limit: longestStackDescription,
  // Inner line breaks stay, and an empty result is allowed: that is how a description is removed.
  clean: (text) => text.trim(),
  event: stackDescriptionEditEvent,
  failure: 'Error updating stack description',
};

/** Renames a stack. Without a name it is called "Untitled Stack". */
export function useUpdateStackName(options: StackTextOptions): UpdateStackText {
  return useUpdateText(options, nameField);
}

export function useUpdateStackDescription(options: StackTextOptions): UpdateStackText {
  return useUpdateText(options, descriptionField);
}

function useUpdateText({ canEdit, ...edited }: StackTextOptions, field: TextField) {
  // The object is new on each render, but the hook takes its fields apart and depends on those, so
  // the callback changes only when one of them does.
  const applyUpdates = useApplyStackUpdates(edited);
  // Taken from the stack before the edit, since the answer may already carry an id.
  const isNew = !edited.stack?.namespace_id;
  return useCallback<UpdateStackText>(
    async function update(text) {
      if (!canEdit) {
        log.warnRemoteNoPii('Trying to edit a stack without permission');
        showSnackbar({ title: t('no_permission_to_edit_stack') });
        // Users may have lost the right while they were writing.
        keepForCopying(text);
        return false;
      }
      const value = field.clean(text);
      // Measured after cleaning, so blanks around the text don't count: 180 letters with spaces at
      // both ends still pass as a name.
      if (value.length > field.limit) {
        showSnackbar({ title: t('input_too_long') });
        return false;
      }
      try {
        const changed = await applyUpdates([fieldUpdate(field.tag, value)], [field.event]);
        const { namespace_id, stack_data } = changed;
        // A temporary id in the answer means that the cloud hasn't made the stack yet, so the user
        // is told that it will come later.
        if (isNew && isTemporaryId(namespace_id) && stack_data?.name) {
          showSnackbar({ title: t('stack_created_later', { stackName: stack_data.name }) });
        }
        return changed;
      } catch (error) {
        showSnackbar({
          title: t('failed_to_update_stack'),
          // What was typed is nowhere else any more.
          buttons: [{ label: t('retry'), onClick: () => void update(text) }],
        });
        // For a status of 403, 404 or 409. The text is kept as it was typed, not as it was
        // cleaned.
        if (isLostForGood(error)) keepForCopying(text);
        reportStackFailure(field.failure, error);
        return false;
      }
    },
    [canEdit, applyUpdates, field, isNew],
  );
}
