import { type ComponentPropsWithRef, useContext, useMemo } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Slot } from '../element/slot.tsx';
import type { RadiusName } from '../tokens/design-tokens.ts';
import * as styles from './list.css.ts';
import { ListAccessory, ListContent } from './list-cells.tsx';
import { ListItem, ListLabel } from './list-item.tsx';
import {
  ListContext,
  type ListSettings,
  type PaddingProps,
  splitPadding,
} from './list-settings.ts';

export interface ListProps extends PaddingProps, ComponentPropsWithRef<'span'> {
  /** Whether the rows can be chosen. By default as in the list around this one. */
  isSelectable?: boolean | undefined;
  /** Room above and below the content of each row: 4, 8, 12 and 16 pixels. */
  spacing?: ListSettings['spacing'];
  verticalAlign?: ListSettings['verticalAlign'];
  /** Of the rows. An outer list decides for the lists inside it. */
  borderRadius?: RadiusName;
  /** The only child is the list's element. */
  asChild?: boolean;
}

/** Rows below each other. */
export function List({
  isSelectable,
  spacing = 'medium',
  verticalAlign = 'center',
  borderRadius = 'None',
  asChild = false,
  className,
  style,
  ...props
}: ListProps) {
  const outer = useContext(ListContext);
  const settings = useMemo(
    () => ({
      isSelectable: isSelectable ?? outer.isSelectable,
      spacing,
      verticalAlign,
      borderRadius: outer.borderRadius === 'None' ? borderRadius : outer.borderRadius,
    }),
    [isSelectable, outer, spacing, verticalAlign, borderRadius],
  );
  const [padding, others] = splitPadding(props);
  const Element = asChild ? Slot : 'span';
  return (
    <ListContext value={settings}>
      <Element
        role="list"
        {...others}
        className={joinClasses(
          'tvm-List',
          styles.list,
          settings.borderRadius !== 'None' && styles.roundedList,
          className,
        )}
        style={{ ...style, ...padding }}
      />
    </ListContext>
  );
}
List.displayName = 'List';
List.Item = ListItem;
List.Label = ListLabel;
List.Content = ListContent;
List.Accessory = ListAccessory;
