import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';

const logger = tagged('targeted-user-ids');

/** Public ids of the users whom the rules of a flag's definition name; undefined when none are. */
export function extractTargetedUserIds(definition: unknown): string[] | undefined {
  try {
    if (!isRecord(definition) || !Array.isArray(definition.rules)) return undefined;
    const ids = new Set<string>();
    for (const rule of definition.rules) {
      visit(rule.condition, ids);
      for (const parent of rule.parentConditions ?? []) visit(parent.condition, ids);
    }
    return ids.size ? [...ids] : undefined;
  } catch (error) {
    logger.warnRemoteNoPii('extractTargetedUserIds failed', error);
    return undefined;
  }
}

function visit(node: unknown, ids: Set<string>): void {
  if (Array.isArray(node)) {
    for (const element of node) visit(element, ids);
  } else if (isRecord(node)) {
    for (const [key, value] of Object.entries(node)) {
      if (key === 'public_user_id') addNamedIds(value, ids);
      // Operators of the condition language, such as "$or".
      else if (key.startsWith('$')) visit(value, ids);
    }
  }
}

/** One id, or several below operators that mean these users. */
function addNamedIds(value: unknown, ids: Set<string>): void {
  if (typeof value === 'string') ids.add(value);
  else if (Array.isArray(value)) for (const element of value) addNamedIds(element, ids);
  else if (isRecord(value)) for (const key of ['$eq', '$in', '$ini']) addNamedIds(value[key], ids);
}
