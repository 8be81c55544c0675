import type { AnimationItem } from 'lottie-web';
import {
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { usePrefersReducedMotion } from '#ui/design/theme/use-prefers-reduced-motion.ts';

const log = tagged('vector-animation');

export interface VectorAnimationProps {
  /** The document, or the module that has it as its default export. */
  rawDataPromise: Promise<object>;
  autoplay?: boolean;
  loop?: boolean;
  /** Stands there until the document and the player have come. */
  fallback?: ReactNode;
  className?: string;
  alt?: string;
  onDataLoad?: () => void;
  onComplete?: () => void;
  /** Starts and stops the player. Null until it is loaded. */
  ref?: Ref<AnimationItem | null>;
}

/**
 * Plays a vector animation. The player is loaded with the first one; without it nothing is drawn. Who
 * wants less motion sees its end at once.
 */
export function VectorAnimation({
  rawDataPromise,
  autoplay = false,
  loop = false,
  fallback = null,
  className,
  alt,
  onDataLoad,
  onComplete,
  ref,
}: VectorAnimationProps) {
  const elementRef = useRef<HTMLDivElement>(null);
  const [player, setPlayer] = useState<AnimationItem | null>(null);
  const { hasReducedMotion } = usePrefersReducedMotion();
  const tellLoaded = useEffectEvent(() => onDataLoad?.());
  const tellComplete = useEffectEvent(() => onComplete?.());
  useImperativeHandle<AnimationItem | null, AnimationItem | null>(ref, () => player, [player]);

  useEffect(() => {
    let isCurrent = true;
    let item: AnimationItem | undefined;
    const load = async () => {
      const [module, { default: lottie }] = await Promise.all([
        rawDataPromise,
        import('lottie-web/build/player/lottie_light.js'),
      ]);
      const animationData = 'default' in module ? module.default : module;
      const container = elementRef.current;
      if (!isCurrent || !container || !animationData) return;
      tellLoaded();
      item = lottie.loadAnimation({
        container,
        animationData,
        autoplay: autoplay && !hasReducedMotion,
        loop,
        renderer: 'svg',
      });
      item.addEventListener('complete', () => tellComplete());
      setPlayer(item);
      if (!autoplay || !hasReducedMotion) return;
      item.goToAndStop(item.totalFrames - 1, true);
      if (!loop) tellComplete();
    };
    load().catch((error: unknown) => {
      log.errorRemoteNoPii('An animation could not be loaded', error);
    });
    return () => {
      isCurrent = false;
      item?.destroy();
      setPlayer(null);
    };
  }, [rawDataPromise, autoplay, loop, hasReducedMotion]);

  return (
    <div
      className={className}
      {...(alt ? { role: 'img', 'aria-label': alt } : { 'aria-hidden': true })}
    >
      <div ref={elementRef} />
      {!player && fallback}
    </div>
  );
}
