/*
 * Draws placeholder boxes inside the real card's own classes, so height, strip and padding come
 * from one stylesheet and the grid keeps its shape when the stacks arrive.
 */
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as card from './stack-grid-card.css.ts';

/** As large as a card of a stack. */
export function CardSkeleton() {
  // Nothing here sets the strip's colour variable.
  return (
    <div className={card.card}>
      <div className={card.strip}>
        <Skeleton.Box width={40} height={40} withBorderRadius="large" />
      </div>
      <div className={card.content}>
        <Skeleton.Box width={150} height={12} />
        <span className={card.meta}>
          <Skeleton.Box width={104} height={10} />
        </span>
        <span className={card.access}>
          <Skeleton.Box width={52} height={20} withBorderRadius="circular" />
        </span>
      </div>
    </div>
  );
}
