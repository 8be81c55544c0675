import {
  createContext,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import * as styles from './two-column-layout.css.ts';

/** Pixels of the layout itself, below which everything stands in one column. */
const leastWidth = 720;

const LayoutContext = createContext({ isOneColumn: false });

/** How the nearest layout stands now. */
export const useTwoColumnLayout = () => useContext(LayoutContext);

export interface TwoColumnLayoutProps {
  mainChildren: ReactNode;
  /** Without it the main column has the whole width. */
  sidebarChildren?: ReactNode;
  /** Stands above both columns. */
  headerChildren?: ReactNode;
  /** The sidebar stays in view while the page scrolls. */
  isSidebarSticky?: boolean;
  className?: string;
}

/**
 * The grid of a page: a wide column, and a narrow one beside it where there is room. The narrow one
 * stands above where there is none.
 */
export function TwoColumnLayout({
  mainChildren,
  sidebarChildren,
  headerChildren,
  isSidebarSticky = false,
  className,
}: TwoColumnLayoutProps) {
  const hasSidebar = sidebarChildren !== undefined;
  const ref = useRef<HTMLDivElement>(null);
  const [isNarrow, setIsNarrow] = useState(false);
  useLayoutEffect(() => {
    const layout = ref.current;
    if (!hasSidebar || !layout) return;
    const look = () => setIsNarrow(layout.clientWidth < leastWidth);
    look();
    // In the next frame: what is drawn anew may change the size that is being told.
    const observer = new ResizeObserver(() => requestAnimationFrame(look));
    observer.observe(layout);
    return () => observer.disconnect();
  }, [hasSidebar]);
  const isOneColumn = !hasSidebar || isNarrow;
  return (
    <LayoutContext value={{ isOneColumn }}>
      <div ref={ref} className={joinClasses(styles.layout, className)}>
        {headerChildren}
        <div className={styles.columns} data-columns={isOneColumn ? 1 : 2}>
          <div className={styles.main}>{mainChildren}</div>
          {hasSidebar && (
            <aside className={styles.sidebar}>
              <div className={isSidebarSticky ? styles.sticky : undefined}>{sidebarChildren}</div>
            </aside>
          )}
        </div>
      </div>
    </LayoutContext>
  );
}
