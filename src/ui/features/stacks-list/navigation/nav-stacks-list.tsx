/*
 * Lists the given stacks in the navigation, with ways to make a new one and to open the page of
 * all. The caller chooses and orders the stacks; this code only tells loading, empty and filled
 * apart. Each way out first calls onLeave, which lets a surrounding popover close, and then starts
 * the new stack or reports the event. The rows themselves are links, so their click handlers don't
 * navigate.
 */
import { useAtomValue } from 'jotai';
import { useLocation } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getStackShareId, isStackPinned } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Pin, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { StackOptions } from '#ui/features/stack-sharing/entry.ts';
import {
  StackIcon,
  StackTile,
  stackOpenEvent,
  stacksPageOpenEvent,
  useStackEventReporter,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import * as navigation from '#ui/shell/navigation/global-navigation.css.ts';
import {
  NavigationRowSkeletons,
  NavigationSection,
} from '#ui/shell/navigation/navigation-section.tsx';
import { SubNavButton } from '#ui/shell/navigation/sub-nav-button.tsx';
import { contentBlurActiveAtom } from '#ui/shell/state/content-blur.ts';
import { StackPageFilter } from '../data/stack-filter.ts';
import { useStartNewStack } from '../new/use-start-new-stack.ts';

export interface NavStacksListProps {
  /** Undefined until the stacks are loaded. */
  stacks: readonly Stack[] | undefined;
  /** Called before another page is opened. */
  onLeave?: () => void;
}

export function NavStacksList({ stacks, onLeave }: NavStacksListProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const startNewStack = useStartNewStack();
  // False while the stacks are undefined, so a list that is still loading doesn't offer the row
  // for a first stack.
  const hasNone = stacks?.length === 0;
  // Serves both the plus button and the row of the empty list; hasNone passes on whether the user
  // had any stacks to show.
  const create = () => {
    onLeave?.();
    startNewStack('sidebar', 'sidebar', hasNone);
  };
  // Runs beside the link to /stacks. The setting is written without waiting for it, so the page
  // opens without delay.
  const openAll = () => {
    onLeave?.();
    // The button says "all", whatever was chosen on that page before.
    void setSetting('stackPageFilterPreference', StackPageFilter.all);
    reportQepEvent(stacksPageOpenEvent({ featureLine: 'global_nav' }));
  };
  // Undefined stacks give two skeleton rows, an empty list gives the row for making one, and a
  // filled list gives a row for each stack. The heading with its plus button and the row for all
  // stacks stand there in each case.
  return (
    <div data-testid="nav-recent-stacks">
      <NavigationSection
        title={t('stacks')}
        action={
          <Tooltip title={t('create_stack')}>
            <IconButton
              variant="borderless"
              size="small"
              aria-label={t('create_stack')}
              onClick={create}
            >
              <UIIcon src={Plus} size="small" />
            </IconButton>
          </Tooltip>
        }
      >
        {!stacks && <NavigationRowSkeletons widths={[130, 110]} hasTile />}
        {hasNone && (
          <SubNavButton
            navTab="createStack"
            title={t('create_stack')}
            accessoryIcon={<StackIcon size={20} />}
            onClick={create}
          />
        )}
        {stacks?.map((stack) => (
          <NavStackRow key={stack.namespace_id} stack={stack} onOpen={onLeave} />
        ))}
        <SubNavButton
          navTab="viewAllStacks"
          title={t('all_stacks')}
          to="/stacks"
          isSelectable={false}
          noContentMargin
          accessoryIcon={<span className={navigation.tileSpace} />}
          textColor="subtle"
          onClick={openAll}
        />
      </NavigationSection>
    </div>
  );
}

/**
 * A component of its own because the event reporter is a hook bound to one stack, and hooks can't
 * be called inside the map above.
 */
function NavStackRow({ stack, onOpen }: { stack: Stack; onOpen: (() => void) | undefined }) {
  const { t } = useTranslation();
  const report = useStackEventReporter(stack);
  const { pathname } = useLocation();
  const useV2Apis = useStacksV2Apis();
  // Used as the link and to mark the current row. The comparison is exact: for the id abc only
  // /stacks/abc marks it, not /stacks/abc/more or /e/stacks/abc.
  const path = `/stacks/${getStackShareId(stack)}`;
  // useAtomValue stands among the props but is still a hook that runs at each render, so it must
  // not be put behind a condition.
  return (
    <SubNavButton
      navTab="stack"
      title={getStackName(stack)}
      isTitleBlurred={useAtomValue(contentBlurActiveAtom)}
      to={path}
      isActiveOverride={pathname === path}
      accessoryIcon={<StackTile stack={stack} size={20} />}
      onClick={() => {
        // Closes a surrounding popover before the opening is reported; the link takes care of the
        // page.
        onOpen?.();
        report(stackOpenEvent({ featureLine: 'global_nav', actionSurfaceComponent: 'sidebar' }));
      }}
      rightSide={
        <>
          {isStackPinned(stack) && (
            <span role="img" aria-label={t('pinned')} className={navigation.rowSign}>
              <UIIcon src={Pin} width={14} height={14} />
            </span>
          )}
          <span className={navigation.rowMenu}>
            <StackOptions
              stack={stack}
              useV2Apis={useV2Apis}
              buttonProps={{ variant: 'borderless', shape: 'standard', size: 'small' }}
            />
          </span>
        </>
      }
    />
  );
}
