/*
 * Holds findForbiddenImports to a table of importing file, imported path and whether that is
 * allowed. Only strings are compared, so the files need not exist.
 */
import { expect, test } from 'vitest';
import { findForbiddenImports } from './import-rules.ts';

// The fourth row is forbidden because its path becomes `src/ui/features/results/row.tsx`, which is
// neither in the chat folder nor an `entry.ts`.
test.each([
  ['src/ui/features/chat/page.tsx', '#ui/features/results/entry.ts', true],
  ['src/ui/features/chat/page.tsx', '../results/entry.ts', true],
  ['src/ui/features/chat/page.tsx', './list/row.tsx', true],
  ['src/ui/features/chat/page.tsx', '../results/row.tsx', false],
  ['src/ui/features/chat/page.tsx', '../../../services/people/contract.ts', true],
  ['src/ui/features/chat/page.tsx', '../../../services/people/start-people-service.ts', false],
  ['src/ui/shell/navigation/column.tsx', '#ui/features/chat/page.tsx', false],
  ['src/services/people/start.ts', '#host/host.ts', true],
  ['src/services/people/start.ts', '#host/create-host.ts', false],
  ['src/mesh/node.ts', '#runtime/logging/logger.ts', false],
])('%s imports %s: %s', (file, imported, isAllowed) => {
  expect(findForbiddenImports(file, `import { a } from '${imported}';`)).toHaveLength(
    isAllowed ? 0 : 1,
  );
  // The same pair once more as a dynamic import, which must be judged alike.
  expect(findForbiddenImports(file, `const a = await import('${imported}');`)).toHaveLength(
    isAllowed ? 0 : 1,
  );
});
