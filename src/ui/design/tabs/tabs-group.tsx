import { type ComponentPropsWithRef, useRef } from 'react';
import type { ButtonProps } from '../button/button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { Overflow } from './overflow.tsx';
import { OverflowTrigger } from './overflow-trigger.tsx';
import * as styles from './tabs.css.ts';
import { TabsSelector } from './tabs-selector.tsx';

export interface TabsGroupProps extends ComponentPropsWithRef<'ul'> {
  /** "justified" shares the width equally; "responsive" puts what doesn't fit into a menu. */
  variant?: 'legacy' | 'justified' | 'responsive';
  /** A line under the row. */
  hasDivider?: boolean;
  hasHorizontalPadding?: boolean;
  /** "inset" where the surroundings would cut the ring off. */
  focusRingStyle?: 'outset' | 'inset';
  /** For the button of the overflow menu. */
  overflowTriggerProps?: Partial<ButtonProps>;
  containerClassName?: string;
}

/** The row of tabs. Name it by `aria-label`. */
export function TabsGroup({
  variant = 'legacy',
  hasDivider = true,
  hasHorizontalPadding = true,
  focusRingStyle = 'outset',
  overflowTriggerProps,
  containerClassName,
  className,
  children,
  ...others
}: TabsGroupProps) {
  const containerRef = useRef<HTMLDivElement>(null);
  const isResponsive = variant === 'responsive';
  const hasPadding = hasHorizontalPadding && variant !== 'justified';
  const groupClass = joinClasses(
    'tvm-Tabs-group',
    styles.group({ variant, hasDivider, hasHorizontalPadding: hasPadding, focusRingStyle }),
    !isResponsive && className,
    variant === 'justified' && 'tvm-Tabs-group--justified',
    hasDivider && 'tvm-Tabs-group--hasDivider',
    hasPadding && 'tvm-Tabs-group--hasHorizontalPadding',
  );

  return (
    <div ref={containerRef} className={joinClasses(styles.container, containerClassName)}>
      {isResponsive ? (
        <div className={groupClass}>
          <Overflow
            {...others}
            className={className}
            withOverflowTrigger={(props) => (
              <OverflowTrigger {...overflowTriggerProps} {...props} />
            )}
          >
            {children}
          </Overflow>
        </div>
      ) : (
        // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: a row of tabs is a list
        <ul role="tablist" {...others} className={joinClasses(groupClass, styles.row)}>
          {children}
        </ul>
      )}
      <TabsSelector rowRef={containerRef} />
    </div>
  );
}
TabsGroup.displayName = 'Tabs.Group';
