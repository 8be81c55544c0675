/*
 * Answers a short search from the search box with the best three items and with filters to narrow
 * it further. `understandQuery` splits the text into words and filters for the search itself,
 * while `findQueryParts` supplies the person and app offered as filters. If nothing is understood
 * or found, the result is undefined.
 */
import type { SearchFilter } from '#api/search-filter.ts';
import { capitalize } from '#runtime/text/capitalize.ts';
import { appCatalogue } from '../../apps/app-catalogue.ts';
import { Connections } from '../../apps/connections.ts';
import { findQueryParts } from '../../search/query-parts.ts';
import { understandQuery } from '../../search/query-understanding.ts';
import { toHit } from '../../search/search-hit.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';

const mostShown = 3;

/** A search such as "slides from Maya" asks for things: it gets the first of them, and filters for the rest. */
export const narrowSearch: Skill = ({ text, source }, context) => {
  if (source !== 'serp-omnibox' || /\?|^\W*(?:wh|how|is|are|do|can|make|write)/i.test(text)) {
    return undefined;
  }
  const understood = understandQuery(text);
  if (!understood) return undefined;
  const apps = new Connections(context).searchableTypes();
  const found = new Workspace(context.store).search(understood.rest, {
    filters: understood.filters,
    apps,
    limit: mostShown,
  });
  if (found.length === 0) return undefined;
  const { author, app } = findQueryParts(text);
  // The tag is compared by its ending, so whatever stands before "file_type" doesn't matter.
  const type = understood.detected.find(({ nlp_filter_type: kind }) =>
    kind['.tag'].endsWith('file_type'),
  )?.filter_value;
  // These are for the reader to choose from. The search above has used `understood.filters` and
  // doesn't depend on them.
  const filters: SearchFilter[] = [];
  if (type) {
    const label = capitalize(type);
    filters.push({ id: type, type: 'contentType', parameters: { key: type, label } });
  }
  if (app) {
    // An app without a catalogue entry is shown by its identifier.
    const parameters = { connectorId: app, displayName: appCatalogue[app]?.displayName ?? app };
    filters.push({ id: app, type: 'connector', parameters });
  }
  if (author) {
    const { email, name: displayName } = author;
    filters.push({ id: email, type: 'person', parameters: { email, displayName } });
  }
  const content = {
    title: capitalize(text),
    text: 'These fit best:',
    filters,
    results: found.map(({ item }) => toHit(item, context)),
  };
  // The best hit decides the project for the follow-ups. Without a project there are none.
  const { project } = found[0]?.item ?? {};
  const followUps = project ? [`What is new in ${project}?`, `Who leads ${project}?`] : [];
  return { text: '', json: { content }, followUps };
};
