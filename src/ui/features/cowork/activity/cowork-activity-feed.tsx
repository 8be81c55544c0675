/*
 * Draws the activities of a folder as menu rows that hand the chosen activity back to the caller.
 * The list comes from the polling hook, and until it has data the menu shows a failure, a waiting
 * sign or a note instead. Each row joins the sentence about the activity with its time and, where
 * it differs from the root, its folder.
 */
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getInitials } from '#runtime/text/person-name.ts';
import type { CoworkActivity } from '#services/cowork-agent/contract.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { MenuFailure, MenuNote, MenuWaiting } from '../folders/menu-states.tsx';
import { folderNameOf } from '../page/folder-name.ts';
import * as styles from './activity.css.ts';
import { describeActivity } from './describe-activity.ts';
import { activityKey, useActivityFeed } from './use-activity-feed.ts';

export interface CoworkActivityFeedProps {
  rootDirectory: string;
  onSelect: (activity: CoworkActivity) => void;
}

/** Who has done what in a folder. The content of a menu. */
export function CoworkActivityFeed({ rootDirectory, onSelect }: CoworkActivityFeedProps) {
  const { t } = useTranslation();
  const { data, isError, isFetching, refetch } = useActivityFeed(rootDirectory);
  // Without data, a retry after a failure shows the waiting sign again, since fetching rules out
  // the failure. The note is left for a query that isn't running, as when an interval of 0
  // disables it. Once there is data, a failed poll leaves the list in place.
  if (!data) {
    return isError && !isFetching ? (
      <MenuFailure text={t('cowork_activity_load_failed')} onRetry={() => void refetch()} />
    ) : isFetching ? (
      <MenuWaiting label={t('cowork_loading_activity')} />
    ) : (
      <MenuNote>{t('cowork_no_activity_yet')}</MenuNote>
    );
  }
  if (data.length === 0) return <MenuNote>{t('cowork_no_activity_yet')}</MenuNote>;
  return (
    <Menu.Segment>
      {data.map((activity) => (
        <ActivityListRow
          key={activityKey(activity)}
          activity={activity}
          rootDirectory={rootDirectory}
          onSelect={onSelect}
        />
      ))}
    </Menu.Segment>
  );
}

function ActivityListRow({
  activity,
  rootDirectory,
  onSelect,
}: CoworkActivityFeedProps & { activity: CoworkActivity }) {
  const { t } = useTranslation();
  const { actorDisplayName, actorPhotoUrl, containingPath, timestampUs } = activity;
  // Paths that differ only in case count as the same folder, so "/harbor" under the root "/Harbor"
  // gets no folder text.
  const isBelow = containingPath.toLowerCase() !== rootDirectory.toLowerCase();
  // Microseconds become milliseconds here. A time of 0 or less yields false, which the filter
  // below drops together with its separator.
  const details = [
    timestampUs > 0 && formatTimeAgo(timestampUs / 1000, { abbreviateDate: true }),
    isBelow && t('cowork_activity_in_folder', { folder: folderNameOf(containingPath, t) }),
  ];
  return (
    <Menu.ActionItem
      withLeftAccessory={
        <Avatar size="small" hasNoOutline alt="" src={actorPhotoUrl || undefined}>
          {getInitials(actorDisplayName || '?')}
        </Avatar>
      }
      withTitle={<span className={styles.title}>{describeActivity(activity, t)}</span>}
      withSubtitle={<span className={styles.detail}>{details.filter(Boolean).join(' · ')}</span>}
      onClick={() => onSelect(activity)}
    />
  );
}
