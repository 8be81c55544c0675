/*
 * Turns a query or a result into the props of the preview panel. The functions are plain builders
 * without state: they choose the picture, the texts and the facts, and leave the layout to the
 * panel. Events and other results share the line that names their source. Facts that are missing
 * become falsy entries in the list and are filtered out at the end, so the order in the array is
 * the order on the card.
 */
import { t } from '#i18n/i18n.ts';
import { Keycap } from '#ui/design/keycap/keycap.tsx';
import type {
  PreviewAttribute,
  PreviewPanelProps,
} from '#ui/design/preview-panel/preview-panel.tsx';
import { SearchResultsSkeletonLoader } from '#ui/design/skeleton/search-results-skeleton-loader.tsx';
import { TypewriterText } from '#ui/design/typewriter-text/typewriter-text.tsx';
import { getBodyValue } from '../facts/body-value.ts';
import { toPerson } from '../facts/metadata-fact.tsx';
import { layoutOf } from '../facts/result-layouts.ts';
import { ResultConnectorIcon } from '../icons/connector-icon.tsx';
import { SearchResultIcon } from '../icons/search-result-icon.tsx';
import { SnippetText } from '../matches/snippet-text.tsx';
import { isNamed, type ShownResult } from '../shown-result.ts';
import { getResultTypeLabel } from '../texts/result-type-label.ts';
import { formatUpdatedAgo, getUpdateTime } from '../texts/update-times.ts';
import * as styles from './preview.css.ts';
import { PreviewImage } from './preview-image.tsx';
import {
  PreviewFacepile,
  PreviewIconSurface,
  PreviewPerson,
  PreviewValueText,
} from './preview-parts.tsx';

export function queryPreview(inputText: string, previewSubtitle: string): PreviewPanelProps {
  return {
    align: 'center',
    contentPreview: <TypewriterText text={inputText} animate={false} className={styles.typed} />,
    previewSubtitle,
  };
}

/** For the row that opens all results. With a text it also shows the key that does so. */
export function fullResultsPreview(subtitle?: string): PreviewPanelProps {
  // Built once for both cases: alone, or shrunk with the key on its corner. An empty subtitle
  // counts as none and gets the default text.
  const list = <SearchResultsSkeletonLoader animate={false} />;
  return {
    align: 'center',
    contentPreview: subtitle ? (
      <span className={styles.keyAndList}>
        <span className={styles.smallList}>{list}</span>
        <span className={styles.key}>
          <Keycap symbol="return" size="xlarge" variant="filled" withAccessibleLabel="Return" />
        </span>
      </span>
    ) : (
      list
    ),
    previewSubtitle: subtitle || t('search_preview_tagline_serp_in_launcher'),
  };
}

/**
 * Missing attendees become an empty list, which leaves out the guests altogether. Otherwise the
 * count covers all attendees, although the faces are limited. An event without a start time shows
 * the icon of its connector instead of its own.
 */
export function calendarEventPreview(event: ShownResult, isTooltip: boolean): PreviewPanelProps {
  const { location, attendees = [], startTime } = event;
  return {
    isTooltip,
    title: event.title,
    contentPreview: (
      <PreviewIconSurface
        icon={
          startTime ? (
            <SearchResultIcon result={event} size="3xlarge" />
          ) : (
            <ResultConnectorIcon result={event} size={72} />
          )
        }
      />
    ),
    attributes: [
      location && { label: t('where_label'), value: <PreviewValueText value={location} /> },
      attendees.length > 0 && {
        label: t('guests_label'),
        value: (
          <PreviewFacepile
            users={attendees.map(toPerson)}
            countText={t('num_guests', { count: attendees.length })}
          />
        ),
      },
      sourceOf(event),
    ].filter(isAttribute),
  };
}

export function itemPreview(result: ShownResult, isTooltip: boolean): PreviewPanelProps {
  const { lastModifier } = result;
  const time = getUpdateTime(result);
  // Only the first body field of the layout is used. If the layout has none, or the field has no
  // value, the panel gets no subtitle.
  const [field] = layoutOf(result).body;
  const passage = field && getBodyValue(field, result);
  return {
    isTooltip,
    title: result.title,
    subtitle: passage && <SnippetText textToHighlight={passage} />,
    contentPreview: <PreviewImage result={result} />,
    attributes: [
      time && {
        label: t('last_updated_label'),
        value: <PreviewValueText value={formatUpdatedAgo(time, isTooltip)} />,
      },
      sourceOf(result),
      lastModifier &&
        isNamed(lastModifier) && {
          label: t('updated_by_label'),
          value: <PreviewPerson person={lastModifier} />,
        },
    ].filter(isAttribute),
  };
}

/**
 * Needs both the connector, for the icon, and a label for the type. If either is missing the whole
 * fact goes, so that no half-empty line appears.
 */
function sourceOf(result: ShownResult): PreviewAttribute | undefined {
  const name = getResultTypeLabel(result);
  if (!result.connectorInfo || !name) return undefined;
  return {
    label: t('found_in_label'),
    value: (
      <span className={styles.value}>
        <ResultConnectorIcon result={result} size={16} />
        <PreviewValueText value={name} />
      </span>
    ),
  };
}

/**
 * Any truthy value passes as an attribute, so this is meant for lists written as "condition &&
 * attribute", where undefined, false and an empty location drop out.
 */
function isAttribute(attribute: unknown): attribute is PreviewAttribute {
  return Boolean(attribute);
}
