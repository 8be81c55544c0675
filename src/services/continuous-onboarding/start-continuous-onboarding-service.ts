/*
 * Reads the user's checklist of first steps from the cloud and marks milestones in it as done or
 * not done. Failures don't reach the caller: they are logged, and the answer is undefined for the
 * checklist or false for a mark. Nothing is kept here, so each question goes to the cloud.
 */
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';

const logger = tagged('service-continuous-onboarding');

export function startContinuousOnboardingService() {
  const api = getp('hvk-api');
  // Builds both marking methods, which differ only in their route and in the name that the log
  // shows.
  const update =
    (
      name: 'markChecklistMilestoneComplete' | 'markChecklistMilestoneIncomplete',
      route:
        | 'continuousOnboardingMilestoneSetComplete'
        | 'continuousOnboardingMilestoneSetIncomplete',
    ) =>
    async (milestones: string[]) => {
      try {
        await api.callApiV2(route, { milestones });
        return true;
      } catch (error) {
        logger.errorRemoteNoPii(`${name} - Failed to update setup checklist progress`, error);
        return false;
      }
    };

  return provide(
    'continuous-onboarding',
    {
      async getOnboardingChecklist(surface) {
        try {
          const { progression } = await api.callApiV2('growthGetContinuousOnboarding', {
            surface,
            show_modules_completed_before_seen: true,
          });
          return progression?.module_ids?.flatMap((id) => {
            const module = progression.module_map?.[id];
            // An id in the order of modules without an entry in the map is skipped, and the others
            // keep their order.
            if (!module) return [];
            // The cloud counts in seconds: 1,700,000 becomes 1,700,000,000 ms. When the time is
            // absent or 0, completedAtMs is left out altogether.
            const { completed_module_goals_time: seconds } = module;
            return [
              {
                moduleId: module.module_id ?? id,
                milestoneKeys: module.milestone_keys ?? [],
                isComplete: module.completed_module_goals ?? false,
                ...(seconds && { completedAtMs: seconds * 1000 }),
              },
            ];
          });
        } catch (error) {
          const text = `getOnboardingChecklist - Failed to fetch ${surface} progress`;
          logger.errorRemoteNoPii(text, error);
          return undefined;
        }
      },
      markChecklistMilestoneComplete: update(
        'markChecklistMilestoneComplete',
        'continuousOnboardingMilestoneSetComplete',
      ),
      markChecklistMilestoneIncomplete: update(
        'markChecklistMilestoneIncomplete',
        'continuousOnboardingMilestoneSetIncomplete',
      ),
    },
    { dependencies: ['hvk-api'] },
  );
}
