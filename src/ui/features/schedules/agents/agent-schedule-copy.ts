import { defaultScheduleCopy, type ScheduleCopy } from '../manager/schedule-copy.ts';

/** What dialogs say of the schedules of agents. */
export const agentScheduleCopy: ScheduleCopy = {
  ...defaultScheduleCopy,
  addLabel: 'apps_v3_schedule_add',
  createTitle: 'apps_v3_schedule_modal_title',
  emptyLabel: 'apps_v3_schedule_empty',
  inputEmptyLabel: 'apps_v3_schedule_default_title',
  inputLabel: 'apps_v3_schedule_input_label',
  inputPlaceholder: 'apps_v3_schedule_input_placeholder',
};
