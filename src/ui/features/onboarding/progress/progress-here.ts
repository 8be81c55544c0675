import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { readLocalStorageJson } from '#ui/page/settings/local-settings.ts';
import { isStep, type OnboardingPlan } from './onboarding-plan.ts';

const log = tagged('desktop-onboarding-progress');

/** By account: several people may use this machine. */
const keyOf = (accountId: string) => `onboardingProgress.${accountId}`;

/** Whether the user has nothing left to see before the start page, and the cloud knows of it. */
export function isSettled(accountId: string): boolean {
  return readLocalStorageJson(keyOf(accountId)) === 'COMPLETE';
}

export function settle(accountId: string): void {
  keep(accountId, 'COMPLETE');
}

/** Whether the user has been through it here, and the cloud has still to hear of that. */
export function hasEnded(accountId: string): boolean {
  return readLocalStorageJson(keyOf(accountId)) === 'ENDED';
}

export function keepEnd(accountId: string): void {
  keep(accountId, 'ENDED');
}

/** Whether the user's onboarding is due here, also when nothing of it has been shown yet. */
export function hasBegun(accountId: string): boolean {
  const progress = readLocalStorageJson(keyOf(accountId));
  return progress === 'NEW' || isPlan(progress);
}

/** Before it is known what the onboarding consists of. */
export function keepBeginning(accountId: string): void {
  keep(accountId, 'NEW');
}

/** The onboarding that was begun on this machine and isn't through. It is there without the cloud. */
export function readPlan(accountId: string): OnboardingPlan | undefined {
  const plan = readLocalStorageJson(keyOf(accountId));
  return isPlan(plan) ? plan : undefined;
}

export function keepPlan(accountId: string, plan: OnboardingPlan): void {
  keep(accountId, plan);
}

export function forget(accountId: string): void {
  localStorage.removeItem(keyOf(accountId));
}

function keep(accountId: string, value: OnboardingPlan | 'NEW' | 'ENDED' | 'COMPLETE'): void {
  try {
    localStorage.setItem(keyOf(accountId), JSON.stringify(value));
  } catch (error) {
    log.warnRemoteNoPii('The progress of the onboarding is lost with this page', error);
  }
}

function isPlan(value: unknown): value is OnboardingPlan {
  return (
    isRecord(value) &&
    Array.isArray(value.steps) &&
    value.steps.every(isStep) &&
    isStep(value.current) &&
    value.steps.includes(value.current) &&
    typeof value.countBefore === 'number'
  );
}
