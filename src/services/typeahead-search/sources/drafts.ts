/*
 * Offers drafts from templates and from tones. Both sources put the built-in presets before those
 * of the compose service, report them to the debugger and pass them to `searchPresets`, which
 * drops repeated ids, matches and sorts. The order of that joining decides which preset wins when
 * two share an id.
 */
import { from, of } from 'rxjs';
import { getp } from '#mesh/services.ts';
import type { DraftPreset } from '#services/compose/contract.ts';
import { getBuiltInTemplates, getPresetVoices } from '#typeahead/draft-presets.ts';
import { twoStageMatch } from '#typeahead/matching/two-stage-match.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { templatePayloadId, tonePayloadId } from '#typeahead/row-ids.ts';
import { isOffered } from '../offered-services.ts';
import { makeScoredResult, sortRows } from './make-rows.ts';
import { defineTypeaheadSource } from './source.ts';

const mostPresets = 20;

export const searchDraftTemplates = defineTypeaheadSource(
  'draft-from-template',
  (query, mode, context) => {
    // In default mode templates are offered for an empty query alone. The empty list goes out at
    // once, so the first rows don't wait for this source.
    if (mode === 'default' && query) return of([]);
    const make = makeScoredResult('draft-from-template', query, mode, context);
    const toRow = ({ id, name }: DraftPreset) =>
      make(
        id,
        { uuid: templatePayloadId(id), templateId: id, title: name },
        { hits: context.cache.getHits(id) },
      );
    const search = async () => {
      // Without the compose service the built-in templates remain. If loading them fails, the
      // error reaches `runSources`, which turns the whole source into an empty list.
      const own = isOffered('compose') ? await getp('compose').loadAssistTemplates() : [];
      const presets = [...getBuiltInTemplates(), ...own];
      context.typeaheadDebugger.captureSourceAllResults('draft-from-template', presets.map(toRow));
      return searchPresets(query, presets, toRow);
    };
    return from(search());
  },
);

export const searchDraftTones = defineTypeaheadSource('draft-from-tone', (query, mode, context) => {
  const make = makeScoredResult('draft-from-tone', query, mode, context);
  const toRow = ({ id, name }: DraftPreset) =>
    make(
      id,
      { uuid: tonePayloadId(id), voiceId: id, title: name },
      { hits: context.cache.getHits(id) },
    );
  const search = async () => {
    const own = isOffered('compose') ? await getp('compose').loadComposeVoices() : [];
    const presets = [...getPresetVoices(), ...own];
    // Taken before repeated ids and misses are dropped, so the debugger can tell what the search
    // removed.
    context.typeaheadDebugger.captureSourceAllResults('draft-from-tone', presets.map(toRow));
    return searchPresets(query, presets, toRow);
  };
  return from(search());
});

/** The first preset of each id: what the user has made never hides what is built in. */
function searchPresets(
  query: string,
  presets: readonly DraftPreset[],
  toRow: (preset: DraftPreset) => TypeaheadResult,
): TypeaheadResult[] {
  // With built-in ids a, b and own ids b, c, the second b stands at place 2 but is first found at
  // place 1, so it goes and a, b, c remain.
  const candidates = presets
    .filter(({ id }, place) => presets.findIndex((preset) => preset.id === id) === place)
    .map((preset) => ({
      searchableStrings: [preset.name, preset.description],
      originalResult: preset,
    }));
  // The match picks at most 20 presets; the row scores then order those and can't bring back one
  // that was cut.
  return sortRows(twoStageMatch(query, candidates, { limit: mostPresets }).map(toRow));
}
