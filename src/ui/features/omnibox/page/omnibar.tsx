import { type ReactNode, useRef } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Tracer } from '#ui/design/tracer/tracer.tsx';
import * as styles from './omnibar.css.ts';
import { useEntrance } from './use-entrance.ts';

/** Of the line round the bar when it appears. */
const outlineSeconds = 0.4;

export interface OmnibarProps {
  /** The field. */
  children: ReactNode;
  look: 'raised' | 'quiet';
  /** The field may have several lines. */
  isMultiLine: boolean;
  /** The user has begun to work. */
  isTypeaheadOpen: boolean;
  /** A list continues the bar below. */
  hasList: boolean;
  /** Below the field, such as what the user may attach. There is room for them unless undefined. */
  controls: ReactNode | undefined;
  /** At the end of the controls or, where there are none, of the field. */
  sendControls: ReactNode;
  /** The bar appears step by step. */
  animateIn: boolean;
  afterAnimationComplete: (() => void) | undefined;
}

/** The frame around the field of a page, and all that belongs to the text. */
export function Omnibar({
  children,
  look,
  isMultiLine,
  isTypeaheadOpen,
  hasList,
  controls,
  sendControls,
  animateIn,
  afterAnimationComplete,
}: OmnibarProps) {
  const ref = useRef<HTMLDivElement>(null);
  const { stage, end } = useEntrance(animateIn, afterAnimationComplete);
  // Who begins to work doesn't wait for it.
  if (isTypeaheadOpen && stage === 'outline') end('outline');
  const hasAccessories = controls !== undefined;
  const entering = styles.entering[stage];
  return (
    <div ref={ref} className={styles.bar({ look })} data-open={hasList}>
      {animateIn && (
        <Tracer
          parentRef={ref}
          animate={stage === 'outline'}
          duration={outlineSeconds}
          onAnimationComplete={() => end('outline')}
        />
      )}
      <div
        className={joinClasses(styles.line({ look, isMultiLine }), entering.content)}
        onAnimationEnd={() => end('content')}
      >
        {children}
        {!hasAccessories && sendControls}
      </div>
      {hasAccessories && (
        <div
          className={joinClasses(styles.accessoriesRow, entering.controls)}
          onAnimationEnd={() => end('controls')}
        >
          {controls}
          <span className={styles.spring} />
          {sendControls}
        </div>
      )}
    </div>
  );
}
