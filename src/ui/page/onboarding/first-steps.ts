import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('first-steps');

/** How the cloud calls the checklist of new users. */
export const nuxChecklistId = 'vesk_nux_v2_checklist';

/** What new users try first, by the module and the milestone that the cloud keeps for it. */
export const nuxChecklistItems = {
  connect_apps: { moduleId: 'connect_apps', milestoneId: 'connected_app' },
  ask_question: { moduleId: 'ask_question', milestoneId: 'asked_question' },
  draft_with_vesk: { moduleId: 'draft_with_vesk', milestoneId: 'drafted_document' },
  create_stack: { moduleId: 'create_stack', milestoneId: 'created_stack' },
  download_desktop: { moduleId: 'download_desktop', milestoneId: 'opened_desktop' },
  enable_extension: { moduleId: 'enable_extension', milestoneId: 'enabled_extension' },
} as const;

export type NuxChecklistItem = keyof typeof nuxChecklistItems;

/** Ticks a step for good. Nobody waits for it. */
export function noteFirstStep(item: NuxChecklistItem): void {
  getp('continuous-onboarding')
    .markChecklistMilestoneComplete([nuxChecklistItems[item].milestoneId])
    .catch((error: unknown) => log.warnRemoteNoPii('A first step was not noted', error));
}
