/*
 * Turns flag values into texts for the developer table and chosen texts back into values. Both
 * functions have to use the same words, or a choice would come back as a plain text.
 */
import { FEATURE_ON_VALUES } from '#runtime/flags/registry.ts';
import type { FeatureValue } from '#services/experimentation/contract.ts';

/** A flag's value as developers read and choose it. */
export interface FlagValueTexts {
  short: string;
  long: string;
  options: readonly string[];
}

const booleans = ['FALSE', 'TRUE'];
const noValue = 'UNDEF';

export function describeFlagValue(value: FeatureValue, allowsNoValue: boolean): FlagValueTexts {
  switch (typeof value) {
    case 'boolean': {
      const text = value ? 'TRUE' : 'FALSE';
      return { short: text, long: text, options: booleans };
    }
    case 'string':
      // The set drops repeats: with 'OFF' as the value, 'OFF' is offered once and stands first.
      return {
        short: value,
        long: value,
        options: [...new Set([value, 'OFF', ...FEATURE_ON_VALUES])],
      };
    case 'number':
      return { short: String(value), long: String(value), options: [String(value)] };
    case 'object':
      // The typeof of null is 'object' too, so null goes on to the result for no value.
      if (value !== null) return { short: 'OBJECT', long: JSON.stringify(value), options: [] };
  }
  return {
    short: noValue,
    long: 'undefined',
    options: allowsNoValue ? [noValue, ...booleans, ...FEATURE_ON_VALUES] : [],
  };
}

/** The value that an option stands for, of the kind that the flag has. */
export function parseFlagOption(option: string, served: FeatureValue): FeatureValue {
  if (option === noValue) return undefined;
  if (option === 'TRUE') return true;
  if (option === 'FALSE') return false;
  // With 5 served, '10' becomes the number 10. With a text served it stays '10'.
  return typeof served === 'number' ? Number(option) : option;
}
