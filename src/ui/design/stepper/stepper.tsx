/*
 * Shows one step of a list and moves through it by the actions of that step. A click runs the
 * action's own handler, then `perform`, which either moves through `goTo` or reports the end.
 * `goTo` notes the button that had the focus, tells the owner and sets the position; after the new
 * step is in the page, a layout effect hands the focus on to its buttons. The position is held
 * here and the owner is only told of it.
 */
import {
  type CSSProperties,
  cloneElement,
  Fragment,
  isValidElement,
  type MouseEvent,
  type ReactNode,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { handOverFocus } from '../element/hand-over-focus.ts';
import { Box } from '../layout/box.tsx';
import { Text } from '../text/text.tsx';
import type { SpacingName } from '../tokens/design-tokens.ts';
import { SplitPanes, type SplitPanesProps } from './split-panes.tsx';
import { StepLayout } from './step-layout.tsx';

export interface StepAction {
  /** As a rule a button. Its click does what `type` says. */
  element: ReactNode;
  type: 'next' | 'prev' | 'complete';
  /** Runs before the step changes. */
  onClick?: (event: MouseEvent) => void;
}

export interface Step {
  body: ReactNode;
  actions: readonly StepAction[];
  /** Shows something beside the step. */
  split?: Pick<SplitPanesProps, 'ratio'> & { actionSide: 'left' | 'right'; content: ReactNode };
}

export interface StepperProps {
  steps: readonly Step[];
  /** The last step is done. */
  onComplete?: () => void;
  /** Told the position of the step that comes, counted from 0. */
  onChangeStep?: (index: number) => void;
  paddingTop?: SpacingName;
  paddingBottom?: SpacingName;
  paddingLeft?: SpacingName;
  paddingRight?: SpacingName;
  showStepNumber?: boolean;
  height?: CSSProperties['height'];
}

/** Leads through steps, one at a time. */
export function Stepper({
  steps,
  onComplete,
  onChangeStep,
  paddingTop = 'Macro Large',
  paddingBottom = 'Macro Large',
  paddingLeft = 'Macro Large',
  paddingRight = 'Macro Large',
  showStepNumber = true,
  height = 'fit-content',
}: StepperProps) {
  const [wantedIndex, setIndex] = useState(0);
  // There may be fewer steps than before.
  const index = Math.min(wantedIndex, steps.length - 1);
  // With no steps the position is -1 and this is undefined, so nothing is shown. A wanted position
  // of 4 among three steps shows position 2 but stays stored, and counts again when the list
  // grows.
  const step = steps[index];
  const actionsRef = useRef<HTMLDivElement>(null);
  const pressedAction = useRef<Element>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another step has other buttons
  useLayoutEffect(() => {
    // Taken out at once, so that a later change of position from elsewhere moves no focus. Where
    // the button survived the change it still has the focus, and nothing is to be done.
    const pressed = pressedAction.current;
    pressedAction.current = null;
    if (!pressed || pressed === document.activeElement || !actionsRef.current) return;
    handOverFocus(pressed, actionsRef.current);
  }, [index]);

  if (!step) return null;

  function goTo(next: number) {
    const focused = document.activeElement;
    // Noted before the state changes, as the button may be gone afterwards. If the focus is
    // outside the actions, it is left where it is.
    pressedAction.current = actionsRef.current?.contains(focused) ? focused : null;
    onChangeStep?.(next);
    setIndex(next);
  }

  // With three steps, `next` at position 1 goes to 2, and at position 2 it completes. `complete`
  // reports the end from any step and does not move.
  function perform(type: StepAction['type']) {
    if (type === 'prev') {
      if (index > 0) goTo(index - 1);
    } else if (type === 'next' && index < steps.length - 1) {
      goTo(index + 1);
    } else {
      onComplete?.();
    }
  }

  const actions = step.actions.map(({ element, type, onClick }, position) => (
    <Fragment key={actionKey(step.actions, position)}>
      {isValidElement<{ onClick?: (event: MouseEvent) => void }>(element)
        ? cloneElement(element, {
            // Takes the place of an `onClick` on the element itself, so a caller's handler belongs
            // in the action. Content that is no element, such as a text, is shown without a click.
            onClick: (event) => {
              onClick?.(event);
              perform(type);
            },
          })
        : element}
    </Fragment>
  ));

  const box = (
    <Box
      paddingTop={paddingTop}
      paddingBottom={paddingBottom}
      paddingLeft={paddingLeft}
      paddingRight={paddingRight}
      width="100%"
      height="100%"
    >
      <StepLayout
        height={height}
        primaryActions={
          <div ref={actionsRef} style={{ display: 'contents' }}>
            {actions}
          </div>
        }
        withCounter={
          showStepNumber && (
            <Text color="subtle" size="small">
              {index + 1}
              {' of '}
              {steps.length}
            </Text>
          )
        }
      >
        {step.body}
      </StepLayout>
    </Box>
  );
  // Going between a step with a pane and one without changes the outermost component, so React
  // builds the buttons anew despite equal keys. The focus then depends on the layout effect.
  if (!step.split) return box;

  const { actionSide, content, ratio } = step.split;
  return actionSide === 'left' ? (
    <SplitPanes left={box} right={content} ratio={ratio} />
  ) : (
    <SplitPanes left={content} right={box} ratio={ratio} />
  );
}
Stepper.displayName = 'Stepper';

/** By what the action does, so that "next" keeps the focus from step to step. */
function actionKey(actions: readonly StepAction[], position: number): string {
  // The count keeps the keys of equal types apart: prev, next, next give `prev 0`, `next 0` and
  // `next 1`.
  const type = actions[position]?.type;
  const before = actions.slice(0, position).filter((action) => action.type === type);
  return `${type} ${before.length}`;
}
