/*
 * Measures rendered buttons to check the distances in a group, its reversed order and that it
 * fills its container. Positions come from the boxes in the page, so the styles are tested
 * together with the component.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { Button } from '../button/button.tsx';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { ButtonGroup, type ButtonGroupProps } from './button-group.tsx';

/**
 * Elements come in document order, so the names show whether the buttons were really reordered.
 */
const buttonsIn = () =>
  page
    .getByRole('button')
    .elements()
    .map((element) => ({ name: element.textContent, box: element.getBoundingClientRect() }));

const choice: ButtonGroupProps['children'] = ({ getButtonProps }) => (
  <>
    <Button {...getButtonProps({ variant: 'primary' })}>one</Button>
    <Button {...getButtonProps({ variant: 'outline' })}>two</Button>
    <Button {...getButtonProps({ variant: 'transparent' })}>three</Button>
  </>
);

it('keeps its distances and can turn the order round', async () => {
  const { rerender } = await renderInTheme(<ButtonGroup>{choice}</ButtonGroup>);
  const [one, two, three] = buttonsIn().map(({ box }) => box);
  // The checks before the subtraction satisfy the types; a missing button gives undefined and
  // fails.
  expect(two && one && two.left - one.right).toBe(8);
  expect(three && two && three.left - two.right).toBe(16);
  await rerender(<ButtonGroup reverse>{choice}</ButtonGroup>);
  expect(buttonsIn().map(({ name }) => name)).toEqual(['three', 'two', 'one']);
  // A lone button has a text and an element as children. Reversing them would turn its label into
  // “allSave ”, so the group must leave it alone.
  await rerender(
    <ButtonGroup reverse>
      {({ getButtonProps }) => (
        <Button {...getButtonProps()}>
          Save <b>all</b>
        </Button>
      )}
    </ButtonGroup>,
  );
  expect(buttonsIn().map(({ name }) => name)).toEqual(['Save all']);
});

// The largest size and the vertical layout fill the width without being asked to. Small buttons
// don't get `fullWidth` themselves; the column stretches them.
it.each<Partial<ButtonGroupProps>>([
  { size: 'xlarge' },
  { fullWidth: true },
  { size: 'small', layout: 'vertical' },
])('fills its container with %j', async (props) => {
  await renderInTheme(
    <div style={{ width: 600 }}>
      <ButtonGroup {...props}>{choice}</ButtonGroup>
    </div>,
  );
  const boxes = buttonsIn().map(({ box }) => box);
  const left = Math.min(...boxes.map((box) => box.left));
  // With no decimals, a difference below half a pixel passes.
  expect(Math.max(...boxes.map((box) => box.right)) - left).toBeCloseTo(600, 0);
});
