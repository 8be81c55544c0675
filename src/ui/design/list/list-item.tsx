import { type ComponentPropsWithRef, type ReactNode, useContext } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Slot } from '../element/slot.tsx';
import { Text } from '../text/text.tsx';
import { designTokens } from '../tokens/design-tokens.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './list.css.ts';
import { ListContent } from './list-cells.tsx';
import {
  ListContext,
  type ListSettings,
  type PaddingProps,
  splitPadding,
} from './list-settings.ts';

const gaps = { xsmall: 4, small: 8, medium: 12, large: 16 };

export interface ListItemProps extends PaddingProps, ComponentPropsWithRef<'span'> {
  /** Shows only where the row can be selected. */
  isSelected?: boolean;
  /** These three properties are by default as the list says. */
  isSelectable?: boolean | undefined;
  spacing?: ListSettings['spacing'];
  verticalAlign?: ListSettings['verticalAlign'];
  minHeight?: number | string;
  /** Between the elements of the row: 4, 8, 12 and 16 pixels, or a number of them. */
  gap?: keyof typeof gaps | number;
  /** Stands below the row and belongs to it. */
  withSubList?: ReactNode;
  /** For the element around the row and its list. */
  wrapperProps?: ComponentPropsWithRef<'span'>;
  /** The only child is the row: a link, a button. */
  asChild?: boolean;
}

/** One row of a list. */
export function ListItem({
  isSelected = false,
  isSelectable: ownIsSelectable,
  spacing: ownSpacing,
  verticalAlign: ownVerticalAlign,
  minHeight = 'auto',
  gap = 'medium',
  withSubList,
  wrapperProps,
  asChild = false,
  className,
  style,
  ...props
}: ListItemProps) {
  const settings = useContext(ListContext);
  const isSelectable = ownIsSelectable ?? settings.isSelectable;
  const spacing = ownSpacing ?? settings.spacing;
  const verticalAlign = ownVerticalAlign ?? settings.verticalAlign;
  const isRounded = settings.borderRadius !== 'None';
  const [padding, others] = splitPadding(props);
  const Element = asChild ? Slot : 'span';
  return (
    // biome-ignore lint/a11y/useSemanticElements: a list may stand in running text, an <li> not
    <span
      role="listitem"
      {...wrapperProps}
      className={joinClasses(
        'tvm-List-item-wrapper',
        styles.wrapper,
        wrapperProps?.className,
        isRounded && styles.roundedWrapper,
      )}
    >
      <Element
        {...others}
        className={joinClasses(
          'tvm-List-item',
          `tvm-List-item--${spacing}`,
          `tvm-list-item--align${verticalAlign === 'top' ? 'Top' : 'Center'}`,
          styles.row({ verticalAlign, spacing, isSelectable, isSelected }),
          className,
          isSelectable && isSelected && 'tvm-List-item--isSelected',
          isSelectable && 'tvm-List-item--isSelectable',
          isRounded && styles.roundedRow,
        )}
        style={{
          ...padding,
          ...(minHeight !== 'auto' && { minHeight }),
          ...style,
          ...inlineVars({
            [styles.gap]: `${typeof gap === 'number' ? gap : gaps[gap]}px`,
            [styles.radius]: isRounded ? designTokens.Radius[settings.borderRadius] : null,
          }),
        }}
      />
      {withSubList}
    </span>
  );
}
ListItem.displayName = 'Item';

export interface ListLabelProps extends Omit<ListItemProps, 'isSelectable' | 'isSelected'> {
  /** Drawn as a heading, in place of the children. */
  withText?: ReactNode;
}

/** A row that names those below it. */
export function ListLabel({ withText, children, ...others }: ListLabelProps) {
  return (
    <ListItem {...others} isSelectable={false}>
      {withText ? (
        <ListContent>
          <Text variant="label" size="small" color="subtle" isBold>
            {withText}
          </Text>
        </ListContent>
      ) : (
        children
      )}
    </ListItem>
  );
}
ListLabel.displayName = 'List.Label';
