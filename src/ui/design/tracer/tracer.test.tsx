/*
 * Renders the tracer in a real parent and checks its callbacks, the CSS variables it derives from
 * the parent, and the parents in which it draws nothing. The measuring happens in effects and
 * observers, so the tests wait for results where a change has to come through.
 */
import { type CSSProperties, useRef } from 'react';
import { expect, it, vi } from 'vitest';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Tracer, type TracerProps } from './tracer.tsx';

/**
 * The border lies within the 202 by 102 pixels, which leaves 200 by 100 inside: a path of 2 * (200
 * + 100) = 600 pixels. The radii of 12 lose the 1 pixel of border and become 11, while 0 stays 0.
 */
const traceable: CSSProperties = {
  boxSizing: 'border-box',
  position: 'relative',
  isolation: 'isolate',
  width: 202,
  height: 102,
  border: '1px solid black',
  borderRadius: '12px 12px 0 0',
  backgroundColor: 'rgb(1, 2, 3)',
};

/**
 * `style` is spread last, so a case can override a single property and keep the rest traceable.
 */
function Example({ style, ...props }: Omit<TracerProps, 'parentRef'> & { style?: CSSProperties }) {
  const parentRef = useRef<HTMLDivElement>(null);
  return (
    <div ref={parentRef} style={{ ...traceable, ...style }}>
      <Tracer {...props} parentRef={parentRef} className="tracer" />
    </div>
  );
}

it('runs once each time it is asked to', async () => {
  const onAnimationStart = vi.fn();
  const onAnimationComplete = vi.fn();
  const props = { duration: 0.05, onAnimationStart, onAnimationComplete };
  const { rerender } = await renderInTheme(<Example {...props} />);
  for (const run of [1, 2]) {
    await rerender(<Example {...props} animate />);
    // Completion comes with the end of the fade, which takes 400 ms after the 50 ms of tracing.
    await vi.waitFor(() => expect(onAnimationComplete).toHaveBeenCalledTimes(run), 20_000);
    expect(onAnimationStart).toHaveBeenCalledTimes(run);
    // `animate` has to go back to false, since only a change to true clears the completed state.
    await rerender(<Example {...props} />);
    // Off and on again within one frame is no change for the browser.
    await vi.waitFor(() => expect(document.getAnimations()).toEqual([]), 20_000);
  }
});

it('follows the size and the look of its parent', async () => {
  const { container, rerender } = await renderInTheme(<Example />);
  const tracer = () => container.querySelector<HTMLElement>('.tracer');
  const variable = (name: string) => tracer()?.style.getPropertyValue(`--tracer-${name}`);
  await vi.waitFor(() => expect(variable('border-radius')).toBe('11px 11px 0px 0px'), 20_000);
  expect(variable('path-length')).toBe('600px');
  expect(variable('background')).toBe('rgb(1, 2, 3)');
  // Now 300 pixels are inside the border, and 2 * (300 + 100) gives 800.
  await rerender(<Example style={{ width: 302, backgroundColor: 'rgb(4, 5, 6)' }} />);
  await vi.waitFor(() => expect(variable('path-length')).toBe('800px'), 20_000);
  expect(variable('background')).toBe('rgb(4, 5, 6)');
  await rerender(<Example style={{ backgroundColor: 'transparent' }} />);
  await vi.waitFor(() => expect(tracer()).toBeNull(), 20_000);
});

// Each row breaks one condition of the measuring and leaves the others met.
it.each<[string, CSSProperties]>([
  ['no background', { backgroundColor: 'transparent' }],
  ['no position', { position: 'static' }],
  ['no stacking context', { isolation: 'auto' }],
])('draws nothing in a parent with %s', async (_, style) => {
  const { container } = await renderInTheme(<Example style={style} animate />);
  expect(container.querySelector('.tracer')).toBeNull();
});
