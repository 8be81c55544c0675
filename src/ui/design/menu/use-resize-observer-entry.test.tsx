/*
 * Draws a box whose only text is the content width the hook last reported, then checks in a real
 * browser that the text follows a first width of 100 and a rerender at 150.
 */
import { expect, it, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { useResizeObserverEntry } from './use-resize-observer-entry.ts';

function Measured({ width }: { width: number }) {
  const { nodeRef, observerEntry } = useResizeObserverEntry();
  return (
    <div ref={nodeRef} style={{ width }}>
      {observerEntry?.contentRect.width}
    </div>
  );
}

it('follows the size of its element', async () => {
  const { container, rerender } = await render(<Measured width={100} />);
  await vi.waitFor(() => expect(container.textContent).toBe('100'), 20_000);
  await rerender(<Measured width={150} />);
  await vi.waitFor(() => expect(container.textContent).toBe('150'), 20_000);
});
