/*
 * Picks the icon of a search result by trying the kinds in a fixed order: a calendar day, an
 * author's face, a stack's tile, and last the general icon, which a preview picture may replace.
 * The last path runs through ResultThumbnailIcon, which decides whether to fetch, then
 * FetchedThumbnailIcon if so, and ends in PlainIcon, which adds the hover report and hands over to
 * ResultIcon. The first match wins, so an event with a valid start shows its day even if it also
 * has an author.
 */
import { lazy, memo, Suspense } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { fileTypeCategoryOf } from '#chat-model/attachment-rules.ts';
import { getUiLocale } from '#i18n/i18n.ts';
import { useLanguage } from '#i18n/use-translation.ts';
import { CalendarDateIcon } from '#ui/design/calendar-date/calendar-date-icon.tsx';
import { IconTile } from '#ui/design/icon-tile/icon-tile.tsx';
import type { TileSize } from '#ui/design/icon-tile/tile-size.ts';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { PersonAvatar } from '../people/person-avatar.tsx';
import {
  hasMessageAuthor,
  isNamed,
  isStackPageResult,
  isTimedEventResult,
  type ShownResult,
} from '../shown-result.ts';
import { sameClockHere } from '../texts/event-times.ts';
import { getResultTypeLabel } from '../texts/result-type-label.ts';
import { ResultConnectorIcon } from './connector-icon.tsx';
import { ResultIcon, type ResultIconProps, SourceBadge } from './result-icon.tsx';
import { usePreviewThumbnail } from './use-preview-thumbnail.ts';

export interface SearchResultIconProps
  extends Pick<
    ResultIconProps,
    'size' | 'hasBackground' | 'hasBorder' | 'isBadgeHidden' | 'overrideAlwaysBadge' | 'hidePopover'
  > {
  result: ShownResult;
  /** A picture of the result that needn't be fetched. */
  thumbnailUrl?: string | undefined;
  /**
   * True unless given. False stops only the fetch; a thumbnailUrl that is passed in still shows.
   */
  shouldFetchThumbnail?: boolean;
  /** Where the icon stands, for analytics. */
  actionSurfaceComponent?: string | undefined;
  /** Rows that come and go with each key fetch only pictures and films. */
  isTypeaheadDisplay?: boolean;
}

/** A day for events, a face for messages, a picture where there is one, else what kind of thing it is. */
export const SearchResultIcon = memo(function SearchResultIcon(props: SearchResultIconProps) {
  const { result, size = 'medium', hasBackground = true, hasBorder = false } = props;
  // The name of its app is a text.
  useLanguage();
  // Worked out on each render, after the language hook: memo skips renders while the props stay
  // the same, so without that hook a change of language could leave the old name standing.
  const appName = getResultTypeLabel(result);
  const day = isTimedEventResult(result) ? startDayOf(result) : undefined;
  if (day) return <EventDay result={result} day={day} size={size} appName={appName} />;
  if (hasMessageAuthor(result)) {
    // The size comes after the spread, so that an undefined one in the props doesn't undo the
    // default; avatarSizes needs a real key.
    return <AuthorIcon {...props} size={size} appName={appName} />;
  }
  if (isStackPageResult(result)) {
    return (
      <StackPageIcon
        result={result}
        size={size}
        hasBackground={hasBackground}
        hasBorder={hasBorder}
      />
    );
  }
  // The props go on as they came, without the defaults taken above. ResultIcon sets the same ones
  // itself (medium, with background, no border), so a change of default has to be made in both
  // places.
  return <ResultThumbnailIcon {...props} badgeTooltipTitle={appName} />;
});

/** What draws the signs of stacks is large, and few searches find one. */
const OwnStackIcon = lazy(async () => ({
  default: (await import('./own-stack-icon.tsx')).OwnStackIcon,
}));

function StackPageIcon({ result, size, ...tile }: StackPageIconProps) {
  // Serves twice: while the code for stack tiles loads, and afterwards for a stack that isn't
  // among the user's own. The tile therefore doesn't change in between for those.
  const plain = (
    <IconTile
      {...tile}
      size={size}
      backgroundColor="Opacity Surface"
      content={<UIIcon src={Stack} size={size === 'small' ? 'small' : 'medium'} />}
    />
  );
  return (
    <Suspense fallback={plain}>
      <OwnStackIcon shareId={result.id3p} size={size} fallback={plain} />
    </Suspense>
  );
}

interface StackPageIconProps
  extends Pick<SearchResultIconProps, 'result' | 'hasBackground' | 'hasBorder'> {
  size: TileSize;
}

interface EventDayProps {
  result: ShownResult;
  day: Date;
  size: TileSize;
  appName: string;
}

function EventDay({ result, day, size, appName }: EventDayProps) {
  return (
    <CalendarDateIcon
      size={size}
      date={day}
      dateFormatterFn={dayTexts}
      title={appName}
      badge={<ResultConnectorIcon result={result} size={size === 'medium' ? 10 : 12} />}
    />
  );
}

/** Undefined for a time that is none. */
function startDayOf({ startTime, isAllDay }: ShownResult): Date | undefined {
  const time = startTime ?? 0;
  const day = new Date(isAllDay ? sameClockHere(time) : time);
  // An invalid date has NaN as its time. Returning undefined lets SearchResultIcon go on to the
  // other kinds instead of drawing a broken day.
  return Number.isNaN(day.getTime()) ? undefined : day;
}

function dayTexts(date: Date) {
  // Read at each call, so the texts follow the current language: in English a day gives "Mon" and
  // "5", in Japanese the number comes as "5日".
  const locale = getUiLocale();
  return {
    namedDay: date.toLocaleDateString(locale, { weekday: 'short' }),
    numericDay: date.toLocaleDateString(locale, { day: 'numeric' }),
  };
}

function AuthorIcon({
  result,
  size,
  appName,
  isBadgeHidden = false,
  overrideAlwaysBadge = false,
}: SearchResultIconProps & { size: TileSize; appName: string }) {
  // The sender goes before the creator, and one without a name is passed over. If neither has a
  // name, the avatar gets an empty person.
  const author = [result.sender, result.creator].find(isNamed) ?? {};
  return (
    <IconTile
      size={size}
      shapeVariant="circle"
      shouldConstrainContent={false}
      overrideAlwaysBadge={overrideAlwaysBadge}
      content={<PersonAvatar person={author} size={avatarSizes[size]} hasNoOutline />}
      withBadge={
        !isBadgeHidden && (
          <SourceBadge size={size} tip={appName}>
            <ResultConnectorIcon result={result} size={size === 'small' ? 10 : 12} />
          </SourceBadge>
        )
      }
    />
  );
}

/**
 * Avatars stop growing at large, however big the tile is. The satisfies clause makes a new tile
 * size fail to compile until it has an entry here.
 */
const avatarSizes = {
  small: 'small',
  medium: 'medium',
  large: 'large',
  xlarge: 'large',
  '2xlarge': 'large',
  '3xlarge': 'large',
} as const satisfies Record<TileSize, ShownAvatarSize>;

type ShownAvatarSize = 'small' | 'medium' | 'large';

interface ResultThumbnailIconProps extends SearchResultIconProps {
  badgeTooltipTitle: string;
}

function ResultThumbnailIcon(props: ResultThumbnailIconProps) {
  const { result, thumbnailUrl, shouldFetchThumbnail = true, isTypeaheadDisplay = false } = props;
  // In a typeahead row a PDF with a preview address keeps its plain icon, while a result of type
  // "image/png" is fetched. Elsewhere both are.
  const isWanted = shouldFetchThumbnail && (!isTypeaheadDisplay || isSeen(result));
  if (thumbnailUrl || !isWanted || !result.previewUrl) return <PlainIcon {...props} />;
  return <FetchedThumbnailIcon {...props} previewUrl={result.previewUrl} />;
}

/** By itself, since most results have no picture. */
function FetchedThumbnailIcon({
  previewUrl,
  ...others
}: ResultThumbnailIconProps & { previewUrl: string }) {
  // The image is undefined while it loads and after a failure, and ResultIcon then shows the usual
  // icon. At 512 pixels it also serves the larger picture in the tooltip, which is at most 280 by
  // 200.
  const { base64Image } = usePreviewThumbnail(previewUrl, 512);
  return <PlainIcon {...others} thumbnailUrl={base64Image} />;
}

/**
 * The two fetch settings are taken out here so that they don't reach ResultIcon, and the surface
 * name goes into the report alone.
 */
function PlainIcon({
  result,
  shouldFetchThumbnail: _fetch,
  isTypeaheadDisplay: _display,
  actionSurfaceComponent,
  ...others
}: ResultThumbnailIconProps) {
  const { reportQepEvent, searchSessionManager } = useAnalytics();
  // Runs only for icons that show a picture, since ResultIcon drops the handler otherwise. The
  // session is read at the moment of hovering, not when the row was drawn.
  function reportHover() {
    reportQepEvent({
      class: 'vesk',
      action: 'hover',
      object: 'vesk_result_thumbnail',
      properties: {
        searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
        actionSurfaceComponent,
        featureLine: 'search',
      },
    });
  }
  return <ResultIcon {...others} content={result} onThumbnailHover={reportHover} />;
}

/** Pictures and films are recognised by how they look. */
function isSeen({ fileTypeInfo, mimeType }: ShownResult): boolean {
  // Either sign is enough: the category of the file type id, or a MIME type that begins with
  // "image/" or "video/". A missing MIME type is read as empty and doesn't match.
  const category = fileTypeCategoryOf(fileTypeInfo?.id);
  return category === 'image' || category === 'video' || /^(image|video)\//.test(mimeType ?? '');
}
