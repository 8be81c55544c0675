/*
 * Lists what is known of one result as rows of label and value, first from the result itself and
 * then from its file's metadata, with the actions that suit it below. Rows without a value are
 * dropped before the list is cut, so the cut and the expand button count filled rows only. The
 * summarize button needs both a handler from the caller and a result that can be summarized, and
 * the strip of similar pictures appears for images alone.
 */
import { Fragment, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { Button } from '#ui/design/button/button.tsx';
import { getResultConnectorDisplayName } from '#ui/features/connectors/entry.ts';
import { formatTimeAgo, isSummarizableResult, nameOf } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import {
  compareMediaMetadataFields,
  getMediaMetadataFields,
  type MediaMetadataField,
} from './media-metadata.ts';
import * as styles from './preview.css.ts';
import { SimilarImagesStrip } from './similar-images-strip.tsx';

export interface ResultDetailsProps {
  result: PageResult;
  onSummarize?: ((result: PageResult) => void) | undefined;
}

/** Before "Show more". */
const firstCount = 8;

/** What is known of a picture or a film. */
export function ResultDetails({ result, onSummarize }: ResultDetailsProps) {
  const { t } = useTranslation();
  const [isExpanded, setIsExpanded] = useState(false);
  const { creator, lastModifier, providerCreatedAtMs, providerUpdateAtMs, fileTypeInfo } = result;
  const fields = getMediaMetadataFields();
  // Keys that the field table does not hold give no row. A field without a renderer, or whose
  // renderer returns null or undefined, shows the raw value.
  const fromFile = metadataOf(result).flatMap(([key, value]) => {
    const field = fields[key];
    return field ? { label: field.label, value: field.render?.(value) ?? value } : [];
  });
  // Up to six rows come before those of the file. With all six filled and five more from the file
  // there are eleven: eight show at first, two of them from the file, and the button reveals the
  // rest.
  const attributes = [
    { label: t('media_metadata_source_label'), value: getResultConnectorDisplayName(result) },
    { label: t('media_metadata_type_label'), value: fileTypeInfo?.displayName },
    { label: t('media_metadata_created_by_label'), value: creator && nameOf(creator) },
    {
      label: t('media_metadata_date_created_label'),
      value: providerCreatedAtMs && formatTimeAgo(providerCreatedAtMs),
    },
    { label: t('media_metadata_updated_by_label'), value: lastModifier && nameOf(lastModifier) },
    {
      label: t('media_metadata_last_updated_label'),
      value: providerUpdateAtMs && formatTimeAgo(providerUpdateAtMs),
    },
    ...fromFile,
  ].filter(({ value }) => value);
  // The strip is keyed by uuid, so React mounts a new one when another picture opens and an
  // expanded strip starts cut again.
  return (
    <>
      <dl className={styles.details}>
        {(isExpanded ? attributes : attributes.slice(0, firstCount)).map(({ label, value }) => (
          <Fragment key={label}>
            <dt className={styles.detailName}>{label}</dt>
            <dd className={styles.detailValue}>{value}</dd>
          </Fragment>
        ))}
      </dl>
      {attributes.length > firstCount && (
        <Button variant="borderless" size="small" onClick={() => setIsExpanded(!isExpanded)}>
          {t(isExpanded ? 'media_metadata_show_less' : 'media_metadata_show_more')}
        </Button>
      )}
      {onSummarize && isSummarizableResult(result) && (
        <Button
          variant="opacity"
          size="small"
          className={styles.summarize}
          onClick={() => onSummarize(result)}
        >
          {t('stack_item_summarize')}
        </Button>
      )}
      {fileTypeInfo?.id === 'image' && <SimilarImagesStrip key={result.uuid} result={result} />}
    </>
  );
}

/** What the picture's own file says, by the names that it has in the cloud. */
function metadataOf({ media }: PageResult): MediaMetadataField[] {
  // Takes the media object and the records directly inside it, but none nested deeper. Missing
  // media leaves no records and so no rows.
  const records = [media, ...Object.values(media ?? {})].filter(isRecord);
  return records
    .flatMap(Object.entries)
    .flatMap(([key, value]): MediaMetadataField[] => {
      // The field table is looked up by names in this form: cameraModel becomes camera_model.
      const name = key.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
      // Nested objects, lists and booleans give nothing here; a record directly under media is
      // read through its own entries instead.
      return typeof value === 'string' || typeof value === 'number' ? [[name, value]] : [];
    })
    .sort(compareMediaMetadataFields);
}
