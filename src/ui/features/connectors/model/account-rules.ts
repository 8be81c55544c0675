import { useMemo } from 'react';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { useFeatureValue } from '#ui/page/flags/use-feature.ts';

/** Each of them is another server, so several are the rule. */
const alwaysSeveral: ReadonlySet<string> = new Set(['remote_mcp']);

/** May hold several accounts at once. */
export function allowsMultipleConnections(type: string): boolean {
  return alwaysSeveral.has(type);
}

/**
 * The types of which the user may connect another account; "*" stands for all. The flag is either on,
 * for all, or names them, parted by commas.
 */
export function useMultiAccountConnectorTypes(): readonly string[] {
  const value = useFeatureValue(
    'vesk_connectors_2026_04_20_granular_multi_connection_per_connector',
  );
  return useMemo(() => {
    if (isFeatureOn(value)) return ['*'];
    if (typeof value !== 'string' || value === 'OFF') return [];
    return value
      .split(',')
      .map((type) => type.trim())
      .filter(Boolean);
  }, [value]);
}

/** Tells whether the user may add another account of a type. */
export function useCanAddAccountOfType(): (type: string) => boolean {
  const types = useMultiAccountConnectorTypes();
  return useMemo(
    () => (type) => types.includes('*') || types.includes(type) || allowsMultipleConnections(type),
    [types],
  );
}
