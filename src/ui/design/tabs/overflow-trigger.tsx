import { useContext } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button, type ButtonProps } from '../button/button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './tabs.css.ts';
import { TabsContext } from './tabs-context.ts';

/** Opens the menu of the tabs that don't fit. It is marked while the selected one is there. */
export function OverflowTrigger({ className, ...others }: Partial<ButtonProps>) {
  const { t } = useTranslation();
  const { selectedTab, visibilityMap } = useContext(TabsContext);
  const hasSelectedTab = visibilityMap[selectedTab] === false;
  return (
    <Button
      variant="borderless"
      withDropdownIcon
      {...others}
      className={joinClasses(styles.overflowTrigger({ hasSelectedTab }), className)}
    >
      {others.children ?? t('more')}
    </Button>
  );
}
