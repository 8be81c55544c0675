/*
 * Checks the registry against the proto folder and samples the generated descriptors: that sources
 * are registered, that declaration order survives, and that numbers resolve to names or to
 * undefined.
 */
import { readdir } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { AgenticApps } from './agentic-apps.ts';
import { AnswersWorkflowProcessNameSchema } from './answer-workflow.ts';
import { enumName } from './enum-name.ts';
import { schemaRegistry } from './registry.ts';
import { RecordTypeSchema, SearchResultSchema, SourceIndexTypeSchema } from './search-result.ts';

test('the registry holds every schema', async () => {
  const sources = await readdir(new URL('proto', import.meta.url), { recursive: true });
  // Descriptors name their file without the extension, so it is added to match the paths in the
  // folder.
  const registered = new Set([...schemaRegistry].map((type) => `${type.file.name}.proto`));
  expect(sources.filter((path) => path.endsWith('.proto') && !registered.has(path))).toEqual([]);
  // Identity matters here: a lookup by name gives the very object that other code imports.
  expect(schemaRegistry.getEnum('vesk.RecordType')).toBe(RecordTypeSchema);
});

test('declarations keep their order, whatever their numbers', () => {
  // Number 5 is declared last; sorting by number would move it between 4 and 6.
  expect(RecordTypeSchema.values.map((value) => value.number)).toEqual([
    0, 1, 2, 3, 4, 6, 7, 8, 9, 10, 5,
  ]);
  expect(SearchResultSchema.fields.slice(0, 6).map((field) => field.number)).toEqual([
    1, 2, 3, 24, 4, 5,
  ]);
  expect(AgenticApps.methods.map((method) => method.localName).slice(0, 3)).toEqual([
    'createApp',
    'getApp',
    'listApps',
  ]);
});

test.each([
  [AnswersWorkflowProcessNameSchema, 86, 'SEARCH_MESSAGES_UPSTREAM'],
  [AnswersWorkflowProcessNameSchema, 70, undefined],
  [SourceIndexTypeSchema, 4, 'SHARED_USP'],
])('%s names %i %s', (schema, value, name) => {
  expect(enumName(schema, value)).toBe(name);
});
