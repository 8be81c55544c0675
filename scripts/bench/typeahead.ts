/*
 * Measures a typeahead search over generated documents, key by key, with MiniSearch on the same
 * documents as reference. Each size gets its own cache and library, both filled before the first
 * timing, so only searches are in the samples. The larger size is compared with the smaller one
 * instead of the library, which shows how the time grows with the number of items.
 */
import MiniSearch from 'minisearch';
import { firstValueFrom } from 'rxjs';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { TypeaheadCacheStore } from '#services/typeahead-search/cache/typeahead-cache-store.ts';
import { runSearch } from '#services/typeahead-search/search/run-search.ts';
import { prepareDocuments } from '#services/typeahead-search/sources/recommendations.ts';
import { typeaheadSources } from '#services/typeahead-search/sources/source-table.ts';
import type { RecommendedDocument } from '#typeahead/model.ts';
import type { Figure, Measurement } from './figure.ts';

/** Typed letter by letter. */
const queries = ['quarterly budget', 'budgte', 'roadmap 2026', 'zzzz'];
const words =
  'quarterly budget report plan meeting notes draft final invoice summary review team client project roadmap design sprint launch pricing contract'.split(
    ' ',
  );
const rounds = 10;
const localSources = new Set(['recommendations', 'suggested-queries', 'skeleton']);

/** From a key to the ranked list of what this machine knows, beside a full-text library. */
const measureTypeahead: Measurement = async () => {
  const small = await measure(20_000);
  // Five times the items, held against six times the small samples: 2 ms there allow 12 ms here, a
  // little more than linear growth.
  const large = await measure(100_000);
  return [
    {
      name: 'Typeahead: matching and ranking 20,000 items, per key',
      unit: 'ms',
      samples: small.times,
      reference: { name: 'minisearch, matching alone', samples: small.reference },
      aim: 5,
    },
    {
      name: 'The same with 100,000 items',
      unit: 'ms',
      samples: large.times,
      reference: {
        name: 'Six times as long as with 20,000',
        samples: small.times.map((t) => t * 6),
      },
    },
  ] satisfies Figure[];
};
export default measureTypeahead;

async function measure(count: number): Promise<{ times: number[]; reference: number[] }> {
  const documents = Array.from({ length: count }, (_, index) => createDocument(index));
  const cache = new TypeaheadCacheStore(nowhere);
  await cache.addItems('omnibox-recommendations', documents);
  prepareDocuments(cache.all('omnibox-recommendations'));
  // Only the sources named in `localSources` take part; the others in the table are left out.
  const sources = typeaheadSources.filter(({ id }) => localSources.has(id));
  const surroundings = { cache, sources, stacksSnapshot: undefined };
  // The time runs until the first result that the search emits; later ones are not waited for.
  const search = (query: string) =>
    firstValueFrom(runSearch(query, 'default', [], {}, surroundings));

  const library = new MiniSearch({ fields: ['title'], idField: 'uuid' });
  library.addAll(documents);

  const times: number[] = [];
  const reference: number[] = [];
  for (let round = 0; round < rounds; round++) {
    for (const query of queries) {
      // One search for each prefix, as after each key. The four queries have 38 prefixes, which
      // makes 380 samples in ten rounds.
      for (let length = 1; length <= query.length; length++) {
        const typed = query.slice(0, length);
        // In turns, so that whatever else the machine does disturbs both alike.
        times.push(await timeOf(() => search(typed)));
        reference.push(await timeOf(() => library.search(typed, { prefix: true, fuzzy: 0.2 })));
      }
    }
  }
  return { times, reference };
}

function createDocument(index: number): RecommendedDocument {
  // Fixed arithmetic instead of chance, so every run searches the same titles. Index 10 with step
  // 3 gives (30 + 1) % 20 = 11, "team"; its whole title is "team review review 10". The shifted
  // part keeps the words from simply repeating every 20 documents.
  const word = (step: number) => words[(index * step + (index >> step)) % words.length];
  const title = `${word(3)} ${word(5)} ${word(7)} ${index % 9973}`;
  return { uuid: String(index), title, url: `https://docs.example/${index}` };
}

async function timeOf(run: () => unknown): Promise<number> {
  const start = performance.now();
  // Waits for a promise and takes a plain value as well, so both searches go through the same
  // code.
  await run();
  return performance.now() - start;
}

/** Only the memory is measured. */
const nowhere: KvNamespace = {
  get: async () => undefined,
  set: async () => {},
  delete: async () => {},
  getAll: async () => undefined,
  clear: async () => {},
};
