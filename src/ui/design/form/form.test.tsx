/*
 * Measures form parts in a real browser, because distances, wrapping and collapsed margins exist
 * only after layout. Each test draws its own small tree in the theme and compares the boxes of
 * what it finds by text or role. The expected pixels follow from the spacings in the style files,
 * so a change there has to be made here too.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { Button } from '../button/button.tsx';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { FormLabel } from './form-label.tsx';
import { FormRow } from './form-row.tsx';
import { LabelGroup } from './label-group.tsx';

/**
 * Exact, so that a longer text containing the same words does not match as well.
 */
const boxOf = (text: string) =>
  page.getByText(text, { exact: true }).element().getBoundingClientRect();

it('lays rows side by side and buttons at the end of the last', async () => {
  await renderInTheme(
    <div style={{ width: 416 }}>
      <FormRow split>
        <FormRow>left</FormRow>
        <FormRow>right</FormRow>
      </FormRow>
      <FormRow variant="button" isFooter>
        <Button variant="opacity">Cancel</Button>
        <Button variant="primary">Save</Button>
      </FormRow>
    </div>,
  );
  // 416 less the gap of 16 leaves 400, half for each row.
  expect([boxOf('left').width, boxOf('right').width]).toEqual([200, 200]);
  expect(boxOf('right').left - boxOf('left').right).toBe(16);
  const [cancel, save] = ['Cancel', 'Save'].map((name) =>
    page.getByRole('button', { name }).element().getBoundingClientRect(),
  );
  expect(cancel && save && save.left - cancel.right).toBe(8);
  // The footer pushes its buttons to the end, so the last one closes flush with the right half
  // above.
  expect(save?.right).toBe(boxOf('right').right);
  // The margins of two rows overlap.
  expect(cancel && cancel.top - boxOf('left').bottom).toBe(32);
});

it('names the control before it and the field after it', async () => {
  await renderInTheme(
    <FormLabel
      subtext="or e-mail"
      withControl={<input type="checkbox" />}
      withInput={<input type="text" />}
    >
      Name
    </FormLabel>,
  );
  // A label names the first form element inside it, here the check box. The name also proves the
  // space between label and subtext.
  const box = page
    .getByRole('checkbox', { name: 'Name or e-mail' })
    .element()
    .getBoundingClientRect();
  const text = boxOf('or e-mail');
  const field = page.getByRole('textbox').element().getBoundingClientRect();
  expect(text.left).toBeGreaterThan(box.right);
  // The field's basis of 100% makes it wrap to a line of its own.
  expect(field.top).toBeGreaterThanOrEqual(text.bottom);
});

it('puts the second text of a large group four pixels below the first', async () => {
  await renderInTheme(<LabelGroup size="large" withText="Ada" withSubtext="Design" />);
  const [label, subtext] = ['Ada', 'Design'].map((text) =>
    page.getByText(text).element().parentElement?.getBoundingClientRect(),
  );
  // The boxes compared are those of the elements around the two texts.
  expect(label && subtext && subtext.top - label.bottom).toBe(4);
  await expect.element(page.getByText('Design')).toHaveStyle({ fontSize: '14px' });
});
