import type { MotionDefinition } from './use-motion.ts';

const running = new WeakMap<HTMLElement, Animation>();

/**
 * Plays the keyframes on the element, from where it is at this moment, and leaves it in the end
 * state. Resolves when that is reached, also when another motion of the element takes over.
 */
export async function playKeyframes(
  element: HTMLElement,
  { keyFrames, options }: MotionDefinition,
  isInstant: boolean,
): Promise<void> {
  stopWhereItIs(element);
  const duration = isInstant ? 0 : options.duration;
  const delay = options.delay ?? 0;
  // Animations wait for frames, and a hidden page has none.
  if (duration + delay === 0 || document.hidden) {
    for (const [property, values] of Object.entries(keyFrames)) {
      element.style.setProperty(property, String(Array.isArray(values) ? values.at(-1) : values));
    }
    return;
  }
  const animation = element.animate(
    Object.fromEntries(
      Object.entries(keyFrames).map(([property, values]) => [
        property,
        Array.isArray(values) ? [...values] : [values],
      ]),
    ),
    { duration, delay, easing: `cubic-bezier(${options.ease.join(', ')})`, fill: 'both' },
  );
  running.set(element, animation);
  await new Promise<void>((resolve) => {
    animation.oncancel = () => resolve();
    animation.onfinish = () => {
      stopWhereItIs(element);
      resolve();
    };
  });
}

/** Writes the present values into the element's own style, where the next motion starts. */
function stopWhereItIs(element: HTMLElement): void {
  const animation = running.get(element);
  if (!animation) return;
  running.delete(element);
  // An element that isn't drawn has no values to keep, and asking for them throws.
  if (element.isConnected && element.checkVisibility()) animation.commitStyles();
  animation.cancel();
}
