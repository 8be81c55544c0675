/*
 * Shows a carousel with a pager and buttons to go back and forth. The carousel hands its actions
 * and the active index to a render function, which draws one slide for each entry of `steps` and
 * gives the actions to the buttons. The length of `steps` also sets the number of slides and where
 * `Next` is disabled, so a further entry needs no other change.
 */
import type { Examples } from '../gallery/examples.ts';
import { Carousel, CarouselContainer } from './carousel.tsx';
import {
  CarouselActionRow,
  CarouselBody,
  CarouselContent,
  CarouselTitle,
} from './carousel-parts.tsx';
import { CarouselButton, CarouselSlide, CarouselSlideColumn } from './carousel-slide.tsx';

/**
 * The titles serve as React keys too, so they must differ. `as const` keeps each entry a pair of
 * strings.
 */
const steps = [
  ['Find anything', 'One search over your files, messages and meetings.'],
  ['Keep it together', 'Put what belongs together into a stack.'],
  ['Ask about it', 'Get an answer with the places that it comes from.'],
] as const;

export const examples: Examples = {
  // Every second slide is inverted: the right column stands out on slides 0 and 2, the left one on
  // slide 1.
  Carousel: () => (
    <Carousel totalSlides={steps.length} height={280} width={560} showPager>
      {({ goToNext, goToPrevious, activeSlide }) => (
        <CarouselContainer>
          {steps.map(([title, text], index) => (
            <CarouselSlide key={title} inverted={index % 2 === 1}>
              <CarouselSlideColumn>
                <CarouselContent>
                  <CarouselTitle tagName="h3">{title}</CarouselTitle>
                  <CarouselBody>{text}</CarouselBody>
                </CarouselContent>
                <CarouselActionRow>
                  <CarouselButton
                    variant="opacity"
                    disabled={activeSlide === 0}
                    onClick={goToPrevious}
                  >
                    Back
                  </CarouselButton>
                  <CarouselButton
                    variant="primary"
                    disabled={activeSlide === steps.length - 1}
                    onClick={goToNext}
                  >
                    Next
                  </CarouselButton>
                </CarouselActionRow>
              </CarouselSlideColumn>
              <CarouselSlideColumn>
                <CarouselBody size="xlarge">{index + 1}</CarouselBody>
              </CarouselSlideColumn>
            </CarouselSlide>
          ))}
        </CarouselContainer>
      )}
    </Carousel>
  ),
};
