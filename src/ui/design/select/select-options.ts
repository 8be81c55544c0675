import { Children, Fragment, isValidElement, type ReactElement, type ReactNode } from 'react';

export interface SelectOptionProps {
  value: string;
  /** The label. */
  children?: ReactNode;
  /** Beside the label, and in the trigger while the option is selected. */
  withAccessory?: ReactNode;
  disabled?: boolean;
}

/** The options among the children of a select, in order, also those in groups. */
export function optionsOf(children: ReactNode, groupType: unknown): SelectOptionProps[] {
  return Children.toArray(children).flatMap((child) => {
    if (!isValidElement<{ children?: ReactNode }>(child)) return [];
    if (child.type === Fragment) {
      throw new Error(
        "tvm-components: The Select component doesn't accept a Fragment as a child.\n" +
          'Consider providing an array instead.',
      );
    }
    if (child.type === groupType) return optionsOf(child.props.children, groupType);
    return isOption(child) ? [child.props] : [];
  });
}

function isOption(child: ReactElement): child is ReactElement<SelectOptionProps> {
  return typeof child.type !== 'string';
}
