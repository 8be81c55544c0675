/*
 * Asks the cloud's search for stacks by what has been typed so far and reduces the answer to id
 * and title, in the order received. A failed call rejects, so the caller has to handle it.
 */
import { getp } from '#mesh/services.ts';

export interface FoundStack {
  shareId: string;
  title: string;
}

/** Stacks whose names fit, also those that the user hasn't opened yet. */
export async function searchStacks(query: string): Promise<FoundStack[]> {
  const { results = [] } = await getp('hvk-api').callApiV2('nzqSearch', {
    query_text: query,
    filters: [{ filter: { '.tag': 'connector_filter', connector_id: 'veskstacks' } }],
    query_options: {
      disable_spell_correction: true,
      purpose: { '.tag': 'purpose_typeahead' },
    },
    search_vertical: { '.tag': 'default_search_vertical' },
    client_context: { client_id: { '.tag': 'client_id_vesk' } },
  });
  // Results of another kind or without an id are dropped, since they couldn't be opened; a missing
  // title becomes an empty string.
  return results.flatMap(({ query_result: found }) => {
    if (found?.['.tag'] !== 'search_result') return [];
    const { id_3p: shareId, title = '' } = found;
    return shareId ? [{ shareId, title }] : [];
  });
}
