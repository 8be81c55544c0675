/*
 * Checks the computed styles of texts and titles and the click handling of links in a real
 * browser. The style cases render sample words and look each one up by its text, so every word has
 * to be unique within its case.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Link } from './link.tsx';
import { Text } from './text.tsx';
import { Title } from './title.tsx';

it('gives paragraphs room, more after a title, none when told so', async () => {
  await renderInTheme(
    <>
      <Title>Title</Title>
      <Text tagName="p">first</Text>
      <Text tagName="p">second</Text>
      <Text tagName="p" _withMargins={false}>
        third
      </Text>
      <Title size="small">Small</Title>
      <Text tagName="p">fourth</Text>
    </>,
  );
  // The first paragraph follows a title of the default size and gets 16px, the fourth follows a
  // small one and keeps the usual 8px. These are computed margins, so collapsing between
  // neighbours does not change them.
  expect(['first', 'second', 'third', 'fourth'].map((text) => styleOf(text).marginTop)).toEqual([
    '16px',
    '8px',
    '0px',
    '8px',
  ]);
});

it('sets a label tighter than running text', async () => {
  await renderInTheme(
    <>
      <Text size="medium">running</Text>
      <Text size="medium" variant="label" isBold>
        label
      </Text>
    </>,
  );
  expect(styleOf('running').lineHeight).toBe('20px');
  expect(styleOf('label').lineHeight).toBe('18px');
  // The medium size carries a second class name, "standard", besides its own.
  expect(page.getByText('label').element()).toHaveClass(
    'tvm-Text--size-medium',
    'tvm-Text--size-standard',
    'tvm-Text--isBold',
  );
});

it('runs the function of a link instead of following it', async () => {
  const calls: string[] = [];
  const before = location.href;
  await renderInTheme(
    <Link
      href={() => calls.push('href')}
      onClick={(event) => calls.push(`${event.defaultPrevented}`)}
    >
      go
    </Link>,
  );
  await page.getByRole('link').click();
  // The order shows that href runs before onClick, and "true" that the default was already
  // prevented by then.
  expect(calls).toEqual(['href', 'true']);
  expect(location.href).toBe(before);
});

it('draws an inverse link without the primary colour', async () => {
  await renderInTheme(
    <Link href="#" inverse>
      go
    </Link>,
  );
  const link = page.getByRole('link').element();
  expect(link).not.toHaveClass('tvm-Link--primary');
  expect(link).toHaveClass('tvm-Theme--cancel-inverse');
});

function styleOf(text: string): CSSStyleDeclaration {
  // Without the exact match a query also finds substrings and ignores case.
  return getComputedStyle(page.getByText(text, { exact: true }).element());
}
