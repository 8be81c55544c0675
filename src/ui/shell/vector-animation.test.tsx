/*
 * Renders the animation with autoplay under reduced motion and expects the end to be reported
 * although nothing is played.
 */
import { expect, test, vi } from 'vitest';
import { MotionContext } from '#ui/design/motion/motion-context.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { welcomeDocument } from './login/welcome-document.ts';
import { VectorAnimation } from './vector-animation.tsx';

test('who wants less motion sees the end at once', async () => {
  // Played, it would take hours.
  const document = Promise.resolve({ ...welcomeDocument(false), op: 1_000_000 });
  const onComplete = vi.fn();
  const { container } = await renderInTheme(
    <MotionContext value={{ hasReducedMotion: true }}>
      <VectorAnimation rawDataPromise={document} autoplay onComplete={onComplete} />
    </MotionContext>,
  );
  // The component makes this call itself after going to the last frame. It does so only without
  // `loop`, which is therefore left out here.
  await vi.waitFor(() => expect(onComplete).toHaveBeenCalledOnce(), 20_000);
  expect(container.querySelector('svg')).not.toBeNull();
});
