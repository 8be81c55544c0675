import { atom, getDefaultStore } from 'jotai';

type Parameter = string | number | boolean | readonly (string | number)[] | undefined;

/** What goes with the next report: screens note here what support would ask for. */
const parametersAtom = atom<Readonly<Record<string, Parameter>>>({});

export function addFeedbackParams(parameters: Readonly<Record<string, Parameter>>): void {
  getDefaultStore().set(parametersAtom, (known) => ({ ...known, ...parameters }));
}

/** Forgets the others. */
export function resetFeedbackParams(parameters: Readonly<Record<string, Parameter>>): void {
  getDefaultStore().set(parametersAtom, parameters);
}

export function feedbackParameterLines(): string[] {
  return Object.entries(getDefaultStore().get(parametersAtom)).map(
    ([key, value]) => `*${key}*: ${value}`,
  );
}
