/*
 * Checks the layout components in a real browser by what it computes: styles, edges and sizes of
 * elements drawn inside the theme. Most expectations are pixel distances between elements found by
 * test id, which `box` measures. Tests that depend on the window width set it before they render,
 * and a shared hook puts it back afterwards. The pure helpers for tags and ratios are called
 * directly.
 */
import { afterEach, describe, expect, it, onTestFinished } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { atomProperties, entriesOf } from '../tokens/atom-properties.ts';
import { atoms } from '../tokens/atoms.ts';
import { AspectRatio } from './aspect-ratio.tsx';
import { Cluster } from './cluster.tsx';
import { Column } from './column.tsx';
import { resolveContentTag } from './content-model.ts';
import { gridRatioColumns } from './grid-ratio-columns.ts';
import { Layer, LayerContext } from './layer.tsx';
import { Split, type SplitProps } from './split.tsx';

// Without this, a test that narrows the window would leave the next ones at its width.
afterEach(() => page.viewport(1280, 800));

describe('atoms', () => {
  it('lets a longhand win over its shorthand, and a later state over an earlier one', async () => {
    // The padding names 8px for all sides and the longhand takes the top back to 0, which the
    // browser reports as "0px 8px 8px".
    await renderInTheme(
      <>
        <button
          type="button"
          className={atoms({
            padding: 'Micro Small',
            paddingTop: '0',
            color: { hover: 'Text Subtle', focus: 'Text Base' },
          })}
        >
          Both
        </button>
        <i className={atoms({ color: 'Text Base' })}>reference</i>
      </>,
    );
    const button = page.getByRole('button');
    expect(getComputedStyle(button.element()).padding).toBe('0px 8px 8px');
    // The click leaves the button both hovered and focused, so both colour rules match and the
    // later state, focus, has to win. The reference element supplies the resolved colour, so no
    // colour value is written down here.
    await button.click();
    const reference = page.getByText('reference').element();
    await expect
      .poll(() => getComputedStyle(button.element()).color)
      .toBe(getComputedStyle(reference).color);
  });

  it('has rules for all values, which win over a plain start and lose to the classes of features', async () => {
    // One class for each value of each property, so a value without a rule shows up by its class
    // name.
    const classes = Object.entries(atomProperties).flatMap(([property, values]) =>
      entriesOf(values).map(([name]) => atoms({ [property]: name })),
    );
    // Gives the classes that no style sheet has a rule for. The pattern takes the class name right
    // before the opening brace, with or without the closing bracket of a `:where()`.
    const withoutRule = () => {
      const rules = [...document.styleSheets].flatMap((sheet) => [...sheet.cssRules]);
      const present = new Set(
        rules.flatMap((rule) => rule.cssText.match(/[\w-]+(?=\)? \{)/) ?? []),
      );
      return classes.filter((name) => !present.has(name));
    };
    // Polled, so style sheets that arrive late still count.
    await expect.poll(withoutRule).toEqual([]);

    const addRule = (rule: string, place: 'append' | 'prepend') => {
      const sheet = document.createElement('style');
      sheet.textContent = rule;
      document.head[place](sheet);
      onTestFinished(() => sheet.remove());
    };
    // Both rules stand where order alone would pick the wrong winner: the feature's class first,
    // the plain start last. Specificity must therefore decide, with an atom between `.own` and
    // `:where(.own)`. The top margin then comes from the feature (1px) and the bottom one from the
    // atom (28px).
    addRule('.own { margin-top: 1px }', 'prepend');
    addRule(':where(.own) { margin: 0 }', 'append');
    await renderInTheme(<p className={`own ${atoms({ marginY: '28' })}`}>here</p>);
    const { marginTop, marginBottom } = getComputedStyle(page.getByText('here').element());
    expect([marginTop, marginBottom]).toEqual(['1px', '28px']);
  });

  // The casts get past the type checker, so that the check at run time is what is tested.
  it('refuses names and values that no class stands for', () => {
    expect(() => atoms({ padding: 'micro small' as 'Micro Small' })).toThrow();
    expect(() => atoms({ zoom: '2' } as object)).toThrow();
  });
});

describe('Column and Split', () => {
  it('puts the gap between children, also inside a row with a larger one', async () => {
    await renderInTheme(
      <Split gap="Macro XLarge">
        <Column gap="Micro Small">
          <div data-testid="a">a</div>
          <div data-testid="b">b</div>
        </Column>
        <Split>
          <span data-testid="c">c</span>
          <span data-testid="d">d</span>
        </Split>
      </Split>,
    );
    // 8px inside the column, 48px between the items of the outer row, and 0 in the inner row,
    // which has no gap. The inner row resets the gap variable; otherwise it would inherit the
    // 48px.
    expect(box('b').top - box('a').bottom).toBe(8);
    expect(box('c').left - box('b').right).toBe(48);
    expect(box('d').left - box('c').right).toBe(0);
  });

  // Each case gives a name, the properties, the window width, and the expected direction and
  // `align-items`. A plain direction reads only the alignment of the narrowest width, so the
  // "center" from medium is not used. In the last case the items stand below each other, so
  // `align-items` comes from `alignX` "right" and is "flex-end".
  it.each<[string, Partial<SplitProps>, number, 'row' | 'column', string]>([
    [
      'a plain direction takes the first alignment',
      { alignY: { medium: 'center' } },
      1280,
      'row',
      'flex-start',
    ],
    [
      'a change of direction takes the alignment of its width',
      { alignY: { medium: 'center' }, direction: { xsmall: 'vertical', medium: 'horizontal' } },
      1280,
      'row',
      'center',
    ],
    [
      'below that width nothing has changed',
      { alignY: { medium: 'center' }, direction: { xsmall: 'vertical', medium: 'horizontal' } },
      700,
      'column',
      'flex-end',
    ],
  ])('%s', async (_, props, width, direction, alignItems) => {
    await page.viewport(width, 600);
    await renderInTheme(
      <Split alignX="right" {...props}>
        <span data-testid="item">item</span>
      </Split>,
    );
    // `Split` draws two elements; the parent of the item is the inner one, which is the flex
    // container.
    const row = page.getByTestId('item').element().parentElement;
    const style = getComputedStyle(row as Element);
    expect([style.flexDirection, style.alignItems]).toEqual([direction, alignItems]);
  });

  it('makes the same gap without the gap property', async () => {
    await renderInTheme(
      <Split gap="8" isFlexGap={false}>
        <Split.Item data-testid="a">a</Split.Item>
        <Split.Item data-testid="b" width="fill">
          b
        </Split.Item>
      </Split>,
    );
    // With a gap of 8px each item has a margin of 4px on every side, and two of them meet between
    // the items.
    expect(box('b').left - box('a').right).toBe(8);
    // The row's margin of -4px cancels the outer margin of the first item, so it starts flush with
    // the outer element, two levels up.
    expect(box('a').left).toBe(
      page.getByTestId('a').element().parentElement?.parentElement?.getBoundingClientRect().left,
    );
  });

  // A default parameter replaces only undefined, so null has to be caught by `Cluster` itself.
  it('centres a cluster even when the alignment is given as null', async () => {
    await renderInTheme(
      <Cluster alignY={null}>
        <span data-testid="item">item</span>
      </Cluster>,
    );
    const row = page.getByTestId('item').element().parentElement as Element;
    expect(getComputedStyle(row).alignItems).toBe('center');
    expect(getComputedStyle(row).flexWrap).toBe('wrap');
  });
});

describe('Layer', () => {
  // The base of 1000010 plus 11 gives 1000021 for the outer layer, and the default step of 1 gives
  // 1000022 for the inner one. The inner layer gets its base through the context, not from its
  // place in the page.
  it('adds its level to that of the layer around it and moves to the given root', async () => {
    const portalRootElement = document.body.appendChild(document.createElement('section'));
    await renderInTheme(
      <LayerContext value={{ zIndex: 1_000_010, portalRootElement }}>
        <Layer _elevateByZ={11} data-testid="outer">
          <Layer data-testid="inner">inner</Layer>
        </Layer>
      </LayerContext>,
    );
    const outer = page.getByTestId('outer').element() as HTMLElement;
    expect(outer.style.zIndex).toBe('1000021');
    // Between the layer and the root stands one element that carries the theme's class, as the
    // root may lie outside the themed part of the page.
    expect(outer.parentElement?.parentElement).toBe(portalRootElement);
    expect(outer.parentElement?.className).toContain('tvm-Theme-vis2023--');
    expect((page.getByTestId('inner').element() as HTMLElement).style.zIndex).toBe('1000022');
  });
});

// Inline content gets a `span` by default, a `span` permits only inline content even where blocks
// are allowed, and a `div` inside inline content throws.
it('keeps blocks out of inline content', () => {
  expect(resolveContentTag('phrasing')).toEqual({ tag: 'span', contentType: 'phrasing' });
  expect(resolveContentTag('flow', 'span')).toEqual({ tag: 'span', contentType: 'phrasing' });
  expect(() => resolveContentTag('phrasing', 'div')).toThrow('Cannot use flow content (flow)');
});

describe('AspectRatio', () => {
  // At 400px wide a ratio of 2 gives 400 / 2 = 200px, which the limits lower to 100 or raise to
  // 300. NaN gives 400px, the same height as a ratio of 1.
  it.each([
    [{ ratio: 2 }, 200],
    [{ ratio: 2, maxHeight: 100 }, 100],
    [{ ratio: 2, minHeight: '300px' }, 300],
    [{ ratio: Number.NaN }, 400],
  ])('%j is %i px high on 400 px', async (props, height) => {
    await renderInTheme(
      <div style={{ width: 400 }}>
        <AspectRatio {...props}>
          <div data-testid="picture" />
        </AspectRatio>
      </div>,
    );
    expect(box('tvmAspectRatio').height).toBe(height);
    expect(box('picture').height).toBe(height);
  });
});

it('turns a ratio into columns', () => {
  expect(gridRatioColumns('1:5')).toBe('1fr 5fr');
});

/**
 * Edges are in viewport pixels, so subtracting two of them gives the distance on screen.
 */
function box(testId: string): DOMRect {
  return page.getByTestId(testId).element().getBoundingClientRect();
}
