export interface ChecklistModule {
  moduleId: string;
  milestoneKeys: string[];
  isComplete: boolean;
  /** Milliseconds since the epoch. */
  completedAtMs?: number;
}

/** The checklist of first steps that the cloud keeps. */
export interface ContinuousOnboardingService {
  /** Undefined when there is no checklist, or when it can't be had. */
  getOnboardingChecklist(surface: string): Promise<ChecklistModule[] | undefined>;
  /** True when the cloud has noted it. */
  markChecklistMilestoneComplete(milestones: string[]): Promise<boolean>;
  markChecklistMilestoneIncomplete(milestones: string[]): Promise<boolean>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'continuous-onboarding': ContinuousOnboardingService;
  }
}
