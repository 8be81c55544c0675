import type { Observable } from 'rxjs';
import type { Surface, VeskExperience } from '#runtime/environment-context.ts';
import type { OnboardingValues } from './onboarding-values.ts';

export type { OnboardingValues } from './onboarding-values.ts';

export interface QibOnboardingState {
  variant: string;
  /** "COMPLETE" at the end. */
  stage: string;
}

export interface StacksOnboardingState {
  createdStack: boolean;
  startedChat: boolean;
  addedItem: boolean;
  viewedSplash: boolean;
  querySuggestionsTooltipDismissed: boolean;
  seenStackSharingInfoModal: boolean;
  seenNuxModal: boolean;
}

/** How far the user has got to know the application: on this machine and, for some of it, anywhere. */
export interface OnboardingService {
  get<Key extends keyof OnboardingValues>(key: Key): Promise<OnboardingValues[Key]>;
  getAll(): Promise<OnboardingValues>;
  set<Key extends keyof OnboardingValues>(key: Key, value: OnboardingValues[Key]): Promise<void>;
  setAll(values: OnboardingValues): Promise<void>;
  clear(): Promise<void>;
  /** All values after each change. */
  onboardingValuesObservable(): Observable<OnboardingValues>;

  // Times are milliseconds since the epoch; 0 and undefined mean never.
  /** When the user first signed in to a surface; to this application if none is given. */
  getFirstLoginTime(surface?: Surface, experience?: VeskExperience): Promise<number | undefined>;
  isUsersFirstLogin(): Promise<boolean>;
  /** Whether the user's first sign-in was less than a day ago. */
  isUsersDay0(): Promise<boolean>;
  markVeskUserFirstUseTimestamp(time?: number): Promise<void>;
  resetVeskUserFirstUseTimestamp(): Promise<void>;
  resetDesktopFirstLoginTimestamp(): Promise<void>;

  markVeskWelcomeModalCompleteIfNecessary(version: number): Promise<void>;
  getLatestWelcomeModalComplete(): Promise<number>;
  getUserOnboardingState(): Promise<string | undefined>;
  markVeskUserQivOnboardingCompleteIfNecessary(variant: string): Promise<void>;
  markVeskUserStackRecipientCompleteIfNecessary(): Promise<void>;
  getQibOnboardingState(): Promise<QibOnboardingState>;
  setQibOnboardingState(state: QibOnboardingState): Promise<void>;
  markVeskUserQibOnboardingCompleteIfNecessary(variant: string): Promise<void>;
  getStacksOnboardingState(): Promise<Partial<StacksOnboardingState> | undefined>;
  setStacksOnboardingState(state: StacksOnboardingState): Promise<void>;
  getHasSeenCorvaneHomepageAnimation(): Promise<boolean>;
  setHasSeenCorvaneHomepageAnimation(hasSeen: boolean): Promise<void>;
  getSmartChipsTourCompleted(): Promise<boolean>;
  setSmartChipsTourCompleted(): Promise<void>;
  resetSmartChipsTourCompleted(): Promise<void>;

  fetchTeamLogoUrl(): Promise<string | undefined>;
  /** Starts afresh for another account than the last one. */
  ensureUserHvkId(accountId: string): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    onboarding: OnboardingService;
  }
}
