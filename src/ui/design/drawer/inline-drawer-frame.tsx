/*
 * Lays a part of the page and one drawer into a common frame and connects them by a context. The
 * drawer reports itself through dispatch, and the frame uses that record for its class names and
 * for the order of the two; bodyRef lets the drawer's motion reach the body.
 */
import {
  type ComponentPropsWithRef,
  Fragment,
  type ReactNode,
  useMemo,
  useReducer,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './drawer.css.ts';
import { emptyFrame, frameReducer, InlineDrawerFrameContext } from './inline-drawer-registry.ts';

export interface InlineDrawerFrameProps extends ComponentPropsWithRef<'div'> {
  /** One `InlineDrawer`. Nest frames for more. */
  withDrawer: ReactNode;
  /** What moves aside. */
  children?: ReactNode;
}

/** A part of the page that shares its room with a drawer. */
export function InlineDrawerFrame({
  withDrawer,
  className,
  children,
  ...others
}: InlineDrawerFrameProps) {
  const bodyRef = useRef<HTMLDivElement>(null);
  const [{ drawer }, dispatch] = useReducer(frameReducer, emptyFrame);
  // dispatch and bodyRef keep their identity, so the value is made once and doesn't by itself make
  // the drawer render again.
  const context = useMemo(() => ({ dispatch, bodyRef }), []);

  const body = (
    <div
      key="body"
      ref={bodyRef}
      className={joinClasses(
        'tvm-InlineDrawer-frame-body',
        styles.frameBody,
        drawer?.shouldAnimate && 'tvm-InlineDrawer-frame-body--shouldAnimate',
      )}
    >
      {children}
    </div>
  );
  // The keys let React move the two when their order changes. A left drawer is known only after it
  // has registered, and without keys the swap would mount the page and the drawer anew.
  const drawerElement = (
    <Fragment key="drawer">
      <InlineDrawerFrameContext value={context}>{withDrawer}</InlineDrawerFrameContext>
    </Fragment>
  );
  return (
    <div
      {...others}
      className={joinClasses(
        'tvm-InlineDrawer-frame',
        styles.frame,
        drawer?.isOpen && 'tvm-InlineDrawer-frame--isOpen',
        className,
      )}
    >
      {/* In the order in which they are read. */}
      {drawer?.alignment === 'left' ? [drawerElement, body] : [body, drawerElement]}
    </div>
  );
}
InlineDrawerFrame.displayName = 'Drawer.InlineDrawerFrame';
