/*
 * Shows the passages of a result and, for recordings, the transcript segments that matched.
 * `ResultBody` asks `getBodyValue` for each field of the layout, then decides whether those
 * passages, the segments or both are rendered. `TranscriptSegments` keeps its own expanded state,
 * so each row starts with one segment and opens the others in place.
 */
import { type MouseEvent, useState } from 'react';
import type { TranscriptSegment } from '#api/search-result.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Transcript } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { getBodyValue } from '../facts/body-value.ts';
import type { BodyField } from '../facts/result-layouts.ts';
import { SnippetText } from '../matches/snippet-text.tsx';
import { isMessageResult, type ShownResult } from '../shown-result.ts';
import { formatMediaTimestamp } from '../texts/clock-times.ts';
import * as styles from './row.css.ts';

export interface ResultBodyProps {
  result: ShownResult;
  bodyFields: readonly BodyField[];
  /**
   * Small when left out. `SearchResultRow` passes none, so its own `size` changes the title but
   * not these passages.
   */
  size?: 'small' | 'medium';
}

/** The passages for which a result was found. */
export function ResultBody({ result, bodyFields, size = 'small' }: ResultBodyProps) {
  const showsTranscript = useFeatureEnabled('vesk_2025_11_05_show_transcript_highlights');
  const isMessage = isMessageResult(result);
  // A field may give one text, several or nothing: `flatMap` joins lists into one and the empty
  // array drops a missing value.
  const passages = bodyFields.flatMap((field) => getBodyValue(field, result) ?? []);
  const { segments = [] } = result.transcriptHighlights ?? {};
  // Needs the feature flag, a result that isn't a message, and at least one segment. Without
  // `transcriptHighlights` the list is empty, so this is false and the passages stay.
  const hasTranscript = showsTranscript && !isMessage && segments.length > 0;
  // What is said in a film is more than how it begins.
  const shown = hasTranscript && !result.highlights?.body ? [] : passages;
  return (
    <>
      {shown.map((text) => (
        <div key={text} className={styles.body}>
          <SnippetText textToHighlight={text} textSize={size} removeBoldText={isMessage} />
        </div>
      ))}
      {hasTranscript && <TranscriptSegments segments={segments} size={size} />}
    </>
  );
}

interface TranscriptSegmentsProps {
  segments: readonly TranscriptSegment[];
  size: 'small' | 'medium';
}

function TranscriptSegments({ segments, size }: TranscriptSegmentsProps) {
  const { t } = useTranslation();
  const [isExpanded, setIsExpanded] = useState(false);
  // How many segments the button stands for: three segments give `+2 more`, a single one gives 0
  // and no button.
  const rest = segments.length - 1;

  // Expanding is one way: the button goes away with the collapsed state, and nothing sets it back
  // while the component stays mounted.
  function expand(event: MouseEvent) {
    // The row would open.
    event.stopPropagation();
    event.preventDefault();
    setIsExpanded(true);
  }

  return (
    <>
      {(isExpanded ? segments : segments.slice(0, 1)).map(({ startTimeSeconds = 0, text = '' }) => (
        <div key={startTimeSeconds} className={styles.segment}>
          <span className={styles.segmentHead}>
            {formatMediaTimestamp(startTimeSeconds)}
            <UIIcon src={Transcript} width={14} height={14} />
          </span>
          <SnippetText textToHighlight={text} textSize={size} />
        </div>
      ))}
      {!isExpanded && rest > 0 && (
        <StylelessButton className={styles.segment} onClick={expand}>
          <Text variant="label" size="small" color="subtle" isBold>
            {t('plus_num_more', { count: rest })}
          </Text>
        </StylelessButton>
      )}
    </>
  );
}
