import type { TypeaheadResult } from '#typeahead/model.ts';
import { kindOf } from '../kinds/row-kinds.ts';
import type { LaunchContext } from './launch-context.ts';

/** Opens what a row stands for. Fails when that didn't open. */
export async function launchRow(row: TypeaheadResult, context: LaunchContext): Promise<void> {
  // These two kinds note first that they were used.
  const asksItself = row.type === 'url-shortcut' || row.type === 'answer-suggestion';
  if (context.launchOverride && !asksItself) return context.launchOverride(row);
  await kindOf(row).launch(row, context);
}
