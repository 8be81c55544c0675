/*
 * Names the texts that a schedule dialog needs and fills them in for cowork sessions. Holding keys
 * and not finished texts leaves translating to the component that shows them, as the delete dialog
 * does with `t(copy.deleteConfirmTitle)`. Every key is required, so a new one must also be given
 * in the default set.
 */
import type { PlainMessageKey } from '#i18n/i18n.ts';

/** The texts of the dialog, by their keys. */
export interface ScheduleCopy {
  /**
   * The fallback for a failure without a message of its own, such as an error that isn't an answer
   * of the API.
   */
  actionError: PlainMessageKey;
  addLabel: PlainMessageKey;
  createSaveLabel: PlainMessageKey;
  createTitle: PlainMessageKey;
  /**
   * The frequency editor names its custom entry by a fixed key, so another text here doesn't
   * change it there.
   */
  customScheduleLabel: PlainMessageKey;
  deleteConfirmMessage: PlainMessageKey;
  deleteConfirmTitle: PlainMessageKey;
  /**
   * Stands on the button that confirms; `deleteLabel` is a separate text that the confirmation
   * doesn't take.
   */
  deleteButtonLabel: PlainMessageKey;
  deleteLabel: PlainMessageKey;
  editLabel: PlainMessageKey;
  editSaveLabel: PlainMessageKey;
  editTitle: PlainMessageKey;
  emptyLabel: PlainMessageKey;
  inputEmptyLabel: PlainMessageKey;
  inputLabel: PlainMessageKey;
  inputPlaceholder: PlainMessageKey;
  listErrorLabel: PlainMessageKey;
  listTitle: PlainMessageKey;
  loadingLabel: PlainMessageKey;
  pauseLabel: PlainMessageKey;
  resumeLabel: PlainMessageKey;
  saveError: PlainMessageKey;
}

/** For cowork sessions; others change single texts. */
export const defaultScheduleCopy: ScheduleCopy = {
  actionError: 'cowork_schedule_action_error',
  addLabel: 'cowork_schedules_add',
  createSaveLabel: 'cowork_schedule_modal_save',
  createTitle: 'cowork_schedule_modal_title',
  customScheduleLabel: 'cowork_schedule_list_custom',
  deleteConfirmMessage: 'cowork_schedule_list_delete_confirm',
  deleteConfirmTitle: 'cowork_schedule_list_delete_confirm_title',
  deleteButtonLabel: 'cowork_schedule_delete_button',
  deleteLabel: 'cowork_schedule_list_delete',
  editLabel: 'cowork_schedules_edit',
  editSaveLabel: 'cowork_schedules_save',
  editTitle: 'cowork_schedules_edit_title',
  emptyLabel: 'cowork_schedule_list_empty',
  inputEmptyLabel: 'schedule_input_empty',
  inputLabel: 'cowork_schedule_modal_message_label',
  inputPlaceholder: 'cowork_schedule_modal_message_placeholder',
  listErrorLabel: 'cowork_schedule_list_error',
  listTitle: 'cowork_schedule_list_title',
  loadingLabel: 'cowork_schedule_list_loading',
  pauseLabel: 'cowork_schedule_list_pause',
  resumeLabel: 'cowork_schedule_list_resume',
  saveError: 'cowork_schedule_save_error',
};
