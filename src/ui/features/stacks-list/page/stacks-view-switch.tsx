/*
 * Lets the user switch between cards and rows and stores the choice as a setting. The stored value
 * is the single source: the button's icon, its label and the checked menu item are all derived
 * from it on each render. A choice also goes to analytics and into a status text for screen
 * readers, which is cleared after a moment.
 */
import { useEffect, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Grid, List } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { stacksActionEvent } from '#ui/features/stacks/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';

/** Numbers, since users' choices are stored. */
export const StackPageView = { list: 0, grid: 1 } as const;

/**
 * The order is that of the menu. The second entry is also the fallback for the current view, so
 * reordering them would change the default.
 */
const views = [
  { value: StackPageView.grid, labelKey: 'all_stacks_grid_view', name: 'grid', icon: Grid },
  { value: StackPageView.list, labelKey: 'all_stacks_list_view', name: 'list', icon: List },
] as const;

/** Milliseconds. */
const announcedMs = 2000;

/** Cards or rows. */
export function StacksViewSwitch() {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { settings, set } = useSettings('stackPageViewPreference');
  const [announced, setAnnounced] = useState('');
  // Clears the text after two seconds, so that it doesn't linger for someone reading through the
  // page and the same words count as a change next time. A new choice within that time cancels the
  // old timer and gets its full two seconds.
  useEffect(() => {
    if (!announced) return;
    const timer = setTimeout(() => setAnnounced(''), announcedMs);
    return () => clearTimeout(timer);
  }, [announced]);
  // Settings that haven't loaded, or a number that is neither 0 nor 1, lead to the list.
  const current =
    views.find(({ value }) => value === settings?.stackPageViewPreference) ?? views[1];

  function choose(view: (typeof views)[number]) {
    // Comparing by identity works because both objects come from views. Picking the current view
    // again stores, announces and reports nothing.
    if (view === current) return;
    void set('stackPageViewPreference', view.value);
    setAnnounced(t('sections_layout_view_selected', { viewName: t(view.labelKey) }));
    const event = stacksActionEvent({
      featureLine: 'stacks',
      actionSurfaceComponent: 'stacks',
      stacksAction: 'change_view_type',
      viewType: view.name,
    });
    reportQepEvent(event);
  }

  // The status element stays in the page even when empty, as screen readers announce changes to a
  // live region more reliably than one that has just been added.
  return (
    <>
      <Menu.Wrapper<(typeof views)[number]> onSelection={choose}>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <Tooltip title={t('all_stacks_layout')} ariaDescription="">
              <IconButton
                variant="borderless"
                iconSize={18}
                {...getTriggerProps()}
                aria-label={t('all_stacks_select_view_type', { viewType: t(current.labelKey) })}
              >
                <UIIcon src={current.icon} />
              </IconButton>
            </Tooltip>
            <Menu.Content {...getContentProps()} placement="bottom-end" minWidth={180}>
              <Menu.Segment>
                {views.map((view) => (
                  <Menu.SelectItem
                    key={view.value}
                    value={view}
                    selected={view === current}
                    withLeftAccessory={<UIIcon src={view.icon} size="small" />}
                  >
                    {t(view.labelKey)}
                  </Menu.SelectItem>
                ))}
              </Menu.Segment>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>
      <span role="status" aria-live="polite" aria-atomic="true" className={visuallyHidden}>
        {announced}
      </span>
    </>
  );
}
