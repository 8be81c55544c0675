/*
 * Drives a carousel of four slides in a browser and checks which changes of slide start, end or
 * are ignored. A helper renders it and keeps the actions that the render function receives, so the
 * tests call them directly. `onSlide` tells of a start and `onSlideTransitioned` of an end; the
 * end is waited for, as it comes from transition events or effects.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { MotionContext } from '../motion/motion-context.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Carousel, type CarouselActions, CarouselContainer } from './carousel.tsx';
import { CarouselButton, CarouselSlide, CarouselSlideColumn } from './carousel-slide.tsx';

async function renderCarousel({ defaultIndex = 0, hasReducedMotion = false }) {
  const onSlide = vi.fn();
  const onSlideTransitioned = vi.fn();
  const latest: { current?: CarouselActions } = {};
  await renderInTheme(
    <MotionContext value={{ hasReducedMotion }}>
      <Carousel
        totalSlides={4}
        defaultIndex={defaultIndex}
        height={200}
        width={400}
        showPager
        onSlide={onSlide}
        onSlideTransitioned={onSlideTransitioned}
      >
        {(actions) => {
          // Replaced at each rendering, so `carousel()` gives the state that was drawn last.
          latest.current = actions;
          return (
            <CarouselContainer>
              {['a', 'b', 'c', 'd'].map((name) => (
                <CarouselSlide key={name} data-testid={name}>
                  <CarouselSlideColumn>
                    <CarouselButton>{name}</CarouselButton>
                  </CarouselSlideColumn>
                  <CarouselSlideColumn />
                </CarouselSlide>
              ))}
            </CarouselContainer>
          );
        }}
      </Carousel>
    </MotionContext>,
  );
  const carousel = () => {
    if (!latest.current) throw new Error('not drawn');
    return latest.current;
  };
  return { carousel, onSlide, onSlideTransitioned };
}

it.each([false, true])('moves one slide at a time, with reduced motion: %s', async (reduced) => {
  const { carousel, onSlide, onSlideTransitioned } = await renderCarousel({
    hasReducedMotion: reduced,
  });
  await userEvent.tab();
  await expect.element(page.getByRole('button', { name: 'a' })).toHaveFocus();
  const { goToNext, goToPrevious } = carousel();
  // All three calls come before a new rendering. From slide 0 the first asks for -1, which doesn't
  // exist; the second starts the way to 1; the third finds that change under way and is dropped.
  // One call of `onSlide` is left.
  goToPrevious();
  goToNext();
  goToNext();
  expect(onSlide.mock.calls).toEqual([[1]]);
  await vi.waitFor(() => expect(onSlideTransitioned.mock.calls).toEqual([[1]]), 20_000);
  // Needs a wait of its own: the callback runs right after the state is set, before the new state
  // is drawn.
  await vi.waitFor(() => expect(carousel().isTransitioningFrom).toBe(-1), 20_000);
  await expect.element(page.getByText('2 of 4')).toBeVisible();
  await expect.element(page.getByTestId('a')).not.toBeVisible();
  // The buttons of the other slides are hidden, and a query by role leaves them out.
  expect(page.getByRole('button').elements()).toHaveLength(1);
  // During the change the button has a `tabindex` of -1, which goes away at rest.
  await expect.element(page.getByRole('button', { name: 'b' })).not.toHaveAttribute('tabindex');
  // Whoever pressed a button of the first slide goes on at this one.
  await expect.element(page.getByRole('button', { name: 'b' })).toHaveFocus();
});

it('ignores slides that are not there, and never gets stuck', async () => {
  const { carousel, onSlide, onSlideTransitioned } = await renderCarousel({ defaultIndex: 3 });
  // Slide 3 is the last, so the next would be 4. Force doesn't help 7, which is out of range, and
  // without force the active slide is no target.
  carousel().goToNext();
  carousel().goToSlide(7, true);
  carousel().goToSlide(3);
  expect(onSlide).not.toHaveBeenCalled();
  // There is no way from a slide to itself, so nothing moves.
  carousel().goToSlide(3, true);
  // Both columns report their arrival from an effect. On the last slide the first report is
  // enough, and the second finds the carousel at rest, hence a single call.
  await vi.waitFor(() => expect(onSlideTransitioned.mock.calls).toEqual([[3]]), 20_000);
  carousel().goToPrevious();
  await vi.waitFor(() => expect(onSlideTransitioned).toHaveBeenLastCalledWith(2), 20_000);
});
