import type { Stack } from '#api/records/stack.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { StackNamespaceMigration } from './contract.ts';

interface ParsedMigration {
  migration?: StackNamespaceMigration;
  malformedReason?: string;
}

export interface StackNamespaceMigrations {
  /** The stacks, without those that have moved as they were before. */
  stacks: Stack[];
  migrations: StackNamespaceMigration[];
  malformedReasons: string[];
}

const log = tagged('stacks-sync');

/** The id of where it was goes along with such a stack. */
type MigratedStack = Stack & { deprecated_namespace_id?: string | null };

/** Finds what has moved among the stacks that the cloud answers. */
export function processStackNamespaceMigrations(
  stacks: readonly Stack[],
): StackNamespaceMigrations {
  const parsed = stacks.map(parseStackNamespaceMigration);
  const migrations = parsed.flatMap(({ migration }) => migration ?? []);
  const deprecated = new Set(migrations.map((migration) => migration.deprecatedNamespaceId));
  return {
    stacks: stacks.filter(({ namespace_id = '' }) => !deprecated.has(namespace_id)),
    migrations,
    malformedReasons: parsed.flatMap(({ malformedReason }) => malformedReason ?? []),
  };
}

/** Empty for a stack that never moved. */
export function parseStackNamespaceMigration(stack: MigratedStack): ParsedMigration {
  if (!('deprecated_namespace_id' in stack)) return {};
  const { deprecated_namespace_id, namespace_id, sharing_id } = stack;
  if (!deprecated_namespace_id) return { malformedReason: 'missing deprecated namespace' };
  if (!namespace_id) return { malformedReason: 'missing new namespace' };
  if (deprecated_namespace_id === namespace_id) {
    return { malformedReason: 'self-referential namespace' };
  }
  const migration = {
    newNamespaceId: namespace_id,
    deprecatedNamespaceId: deprecated_namespace_id,
  };
  return sharing_id
    ? { migration: { ...migration, sharingId: sharing_id } }
    : { migration, malformedReason: 'missing sharing id' };
}

/** Logs what can't be followed. */
export function reportMalformedMigrations({ malformedReasons }: StackNamespaceMigrations): void {
  for (const reason of malformedReasons) {
    log.warnRemoteNoPii(`Malformed stack namespace migration: ${reason}`);
  }
}
