import { type ReactNode, useRef } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { useLanguage } from '#i18n/use-translation.ts';
import { useIsCutOff } from '#ui/design/element/use-is-cut-off.ts';
import { useCutOffTip } from '../matches/use-cut-off-tip.tsx';
import { isEventResult, type PersonHandler, type ShownResult } from '../shown-result.ts';
import { formatCalendarSubtitle } from '../texts/event-times.ts';
import { getLocalPathSegments, getVirtualPath, hasPathSegments } from '../texts/result-paths.ts';
import * as styles from './facts.css.ts';
import { MetadataFact, shortenPath } from './metadata-fact.tsx';
import { getMetadataField, type MetadataField } from './metadata-field.ts';
import { layoutOf, type SubtitleField } from './result-layouts.ts';

export interface ResultMetadataLineProps {
  result: ShownResult;
  /** The facts to show. By default those that belong to things of its kind. */
  subtitleFields?: readonly SubtitleField[] | undefined;
  onClickPerson?: PersonHandler | undefined;
  activeFilters?: readonly SearchFilter[] | undefined;
  /** How the user is called: direct messages name only the others. */
  currentUserNames?: readonly string[] | undefined;
  /** Similar results stand below, so that the age of this one is what counts. */
  hasSimilarResults?: boolean | undefined;
}

/** Short facts about a result on one line. What doesn't fit shows in a tooltip. */
export function ResultMetadataLine({
  result,
  subtitleFields,
  onClickPerson,
  activeFilters,
  currentUserNames = [],
  hasSimilarResults = false,
}: ResultMetadataLineProps) {
  useLanguage();
  const ref = useRef<HTMLDivElement>(null);
  const isCutOff = useIsCutOff(ref);
  let isUpdaterNamed = false;
  const fields = fieldsOf(result, subtitleFields).flatMap((name) => {
    const context = { activeFilters, isHighlighted: hasSimilarResults, isUpdaterNamed };
    const field = getMetadataField(name, result, context);
    isUpdaterNamed ||= field?.tag === 'person' && field.i18nKey === 'result_updated_by';
    return field ?? [];
  });
  const facts: MetadataField[] = isEventResult(result)
    ? [{ tag: 'text', title: formatCalendarSubtitle(result) }]
    : fields;
  const draw = (isWhole: boolean): ReactNode =>
    facts.map((field, index) => {
      // Each kind of fact has its place.
      const key = `${index} ${field.tag}`;
      const props = { field, result, onClickPerson, currentUserNames, isWhole };
      return <MetadataFact key={key} {...props} />;
    });
  const hasLongPath = facts.some(
    (field) => field.tag === 'path' && shortenPath(field.pathSegments, false).includes('…'),
  );

  const { triggerProps, tip } = useCutOffTip({
    triggerRef: ref,
    title: <span className={styles.wholeLine}>{draw(true)}</span>,
    isNeeded: isCutOff || hasLongPath,
    openHoverDelay: 300,
    placement: 'top',
  });

  return (
    <>
      <div {...triggerProps} ref={ref} className={styles.line} data-is-cut-off={isCutOff}>
        {draw(false)}
      </div>
      {tip}
    </>
  );
}

/** Of a file the way to it says where it is; of one on this machine nothing else is known for sure. */
function fieldsOf(
  result: ShownResult,
  given: readonly SubtitleField[] = layoutOf(result).subtitle,
): readonly SubtitleField[] {
  if (getLocalPathSegments(result).length > 0) return ['path'];
  if (!hasPathSegments(getVirtualPath(result))) return given;
  return ['path', ...given.filter((field) => field !== 'path' && field !== 'location')];
}
