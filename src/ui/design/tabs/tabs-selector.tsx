/*
 * Draws one bar and moves it to wherever the selected tab stands in the row. A layout effect
 * measures tab and row after each rendering, and the resulting width and offset go into state,
 * which places the bar by inline style. Changes of size and late fonts trigger the same
 * measurement without a rendering.
 */
import {
  type RefObject,
  useCallback,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './tabs.css.ts';
import { TabsContext } from './tabs-context.ts';

/** Pixels. */
interface SelectorPlace {
  width: number;
  /** From the start of the row, so negative where it begins on the right. */
  offset: number;
}

/**
 * Used while the selected tab is in the overflow menu: without a width nothing is seen.
 */
const outOfView: SelectorPlace = { width: 0, offset: 999 };

/** The bar under the selected tab. */
export function TabsSelector({ rowRef }: { rowRef: RefObject<HTMLElement | null> }) {
  const { selectedTab, tabs, visibilityMap, selectorColor, shouldAnimate, setShouldAnimate } =
    useContext(TabsContext);
  const [place, setPlace] = useState<SelectorPlace>({ width: 0, offset: 0 });
  const isHidden = visibilityMap[selectedTab] === false;

  const measure = useCallback(() => {
    const row = rowRef.current;
    const tab = tabs.get(selectedTab);
    if (!row || !tab) return;
    const next = isHidden ? outOfView : placeOf(tab, row);
    // Keeping the old object for equal numbers lets React stop; a new one each time would render
    // and measure for ever.
    setPlace((current) =>
      current.width === next.width && current.offset === next.offset ? current : next,
    );
  }, [rowRef, tabs, selectedTab, isHidden]);

  // The observer lives through many renderings and would otherwise measure for the tab selected
  // when it was made.
  const latestMeasure = useRef(measure);
  // After every rendering, as any of them may have changed a label. The tabs register before.
  useLayoutEffect(() => {
    latestMeasure.current = measure;
    measure();
  });

  useEffect(() => {
    const row = rowRef.current;
    if (!row) return;
    let isGone = false;
    const observer = new ResizeObserver(() => {
      // While the row changes its size the bar jumps along; the next selection turns sliding on
      // again.
      setShouldAnimate(false);
      latestMeasure.current();
    });
    observer.observe(row);
    void document.fonts.ready.then(() => {
      if (!isGone) latestMeasure.current();
    });
    return () => {
      isGone = true;
      observer.disconnect();
    };
  }, [rowRef, setShouldAnimate]);

  // The mark appears in its place instead of sliding in from the start.
  const hadWidth = useRef(false);
  const isAnimated = shouldAnimate && hadWidth.current;
  useLayoutEffect(() => {
    if (place.width > 0) hadWidth.current = true;
  });

  return (
    <span
      data-testid="tvmTabsSelector"
      className={joinClasses(
        'tvm-Tabs-selector',
        styles.selector({ shouldAnimate: isAnimated }),
        isAnimated && 'tvm-Tabs-selector--shouldAnimate',
      )}
      style={{
        width: place.width,
        transform: `translateX(${place.offset}px)`,
        backgroundColor: selectorColor,
      }}
    />
  );
}

function placeOf(tab: HTMLElement, row: HTMLElement): SelectorPlace {
  const tabRect = tab.getBoundingClientRect();
  const rowRect = row.getBoundingClientRect();
  // With the row's right edge at 600 and the tab's at 480 the offset is -120.
  const isRightToLeft = getComputedStyle(row).direction === 'rtl';
  return {
    width: tabRect.width,
    offset: isRightToLeft ? tabRect.right - rowRect.right : tabRect.left - rowRect.left,
  };
}
