import {
  Children,
  type CSSProperties,
  cloneElement,
  type HTMLAttributes,
  isValidElement,
  type ReactNode,
  type Ref,
} from 'react';
import { chainHandlers } from './chain-handlers.ts';
import { joinClasses } from './join-classes.ts';
import { useMergedRef } from './use-merged-ref.ts';

type SlotProps = HTMLAttributes<HTMLElement> & { ref?: Ref<HTMLElement> | undefined };

/**
 * Lends its properties to its only child, so that a caller's own link or button is the element of
 * a component. What the child says itself wins; classes and styles add up, handlers run in turn.
 */
export function Slot({ children, ref, ...lent }: SlotProps & { children?: ReactNode }) {
  const child = Children.only(children);
  if (!isValidElement<SlotProps>(child)) {
    throw new Error('tvm-components - Invariant: `asChild` needs one element as its child');
  }
  const mergedRef = useMergedRef(ref, child.props.ref);
  return cloneElement(child, { ...mergeProps(lent, child.props), ref: mergedRef });
}

/** Properties of two sides for one element: what `own` says wins, but all handlers run. */
export function mergeProps(lent: SlotProps, own: SlotProps): SlotProps {
  const merged: Record<string, unknown> = { ...lent, ...own };
  for (const [name, handler] of Object.entries(lent)) {
    const ownHandler: unknown = Reflect.get(own, name);
    if (isHandler(handler) && isHandler(ownHandler)) {
      merged[name] = chainHandlers(ownHandler, handler);
    }
  }
  const style: CSSProperties | undefined =
    lent.style || own.style ? { ...lent.style, ...own.style } : undefined;
  return {
    ...merged,
    ...(style && { style }),
    className: joinClasses(lent.className, own.className),
  };
}

function isHandler(value: unknown): value is (event: unknown) => void {
  return typeof value === 'function';
}
