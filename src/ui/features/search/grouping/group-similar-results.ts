import { layoutOf } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import { bigramSimilarity, getHighlightsText } from './highlight-likeness.ts';
import { areTitlesAlike, normalizeTitleForGrouping } from './title-likeness.ts';

/** A document with its copies, versions and drafts. */
export interface SimilarResults {
  /** The result that was changed last. */
  primary: PageResult;
  /** The other results, the latest first. */
  similar: readonly PageResult[];
}

export type GroupedResult = PageResult | SimilarResults;

export function isGroup(result: GroupedResult): result is SimilarResults {
  return 'primary' in result;
}

/** By these the others of a group are recognised, also when another one becomes its primary. */
interface Founder {
  title: string;
  highlights: string;
  members: PageResult[];
}

/** Within one app: what is compared with each result, so that long lists stay quick. */
const maxFounders = 50;

/** Puts near-duplicates of one app together. A group stands where its first member stood. */
export function groupSimilarResults(
  results: readonly PageResult[],
  highlightAgreement = 0.5,
): GroupedResult[] {
  const foundersByApp = new Map<string, Founder[]>();
  const groups: PageResult[][] = [];
  for (const result of results) {
    if (hasItsOwnTime(result)) {
      groups.push([result]);
      continue;
    }
    const title = normalizeTitleForGrouping(result.title);
    const highlights = getHighlightsText(result);
    const app = appOf(result);
    const founders = foundersByApp.get(app) ?? [];
    foundersByApp.set(app, founders);
    const known = founders
      .slice(0, maxFounders)
      .find(
        (founder) =>
          areTitlesAlike(founder.title, title) &&
          (!founder.highlights ||
            !highlights ||
            bigramSimilarity(founder.highlights, highlights) >= highlightAgreement),
      );
    if (known) known.members.push(result);
    else {
      const members = [result];
      founders.push({ title, highlights, members });
      groups.push(members);
    }
  }
  return groups.flatMap(toGroup);
}

/**
 * Messages, mails and meetings of one name are no versions of each other, and what tells them apart
 * would be missing: what was written, and when it takes place.
 */
function hasItsOwnTime(result: PageResult): boolean {
  const { subtitle } = layoutOf(result);
  // Films have a start only when they are recordings of meetings.
  return (
    subtitle.includes('timeAndDate') ||
    (subtitle.includes('startTime') && Boolean(result.startTime))
  );
}

function toGroup(members: readonly PageResult[]): GroupedResult | [] {
  // The first of equals stays in front, as the search has ranked it.
  const primary = members.reduce((latest, result) =>
    updateOf(result) > updateOf(latest) ? result : latest,
  );
  const similar = members
    .filter((result) => result !== primary)
    .sort((a, b) => updateOf(b) - updateOf(a) || creationOf(b) - creationOf(a));
  return similar.length > 0 ? { primary, similar } : primary;
}

function appOf({ connectorInfo }: PageResult): string {
  const type = connectorInfo?.connectorType;
  return typeof type === 'object' ? type['.tag'] : '';
}

const updateOf = ({ providerUpdateAtMs }: PageResult) => providerUpdateAtMs ?? 0;
const creationOf = ({ providerCreatedAtMs }: PageResult) => providerCreatedAtMs ?? 0;
