/*
 * Renders logos in a browser and checks how wide they are, and that two of the same kind don't
 * share the id of a gradient.
 */
import { expect, it } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { AsanaLogo, MicrosoftLogo, MondayLogo } from './mark-logos.ts';

// The third logo is called as a plain function outside of any render, which works only while the
// logo itself calls no hooks.
it.each([
  ['24 px', <AsanaLogo key="" />, 24],
  ['36 px for the whole Microsoft suite', <MicrosoftLogo key="" />, 36],
  ['what the caller says, also as a ready element', AsanaLogo({ size: 64 }), 64],
  ['what the caller says of a logo without a size', <MondayLogo key="" width={20} />, 20],
])('is as large as %s', async (_, logo, pixels) => {
  const { container } = await renderInTheme(logo);
  expect(container.querySelector('svg')?.getBoundingClientRect().width).toBe(pixels);
});

it('keeps its colours while another one on the page is hidden', async () => {
  const { container } = await renderInTheme(
    <>
      <div hidden>
        <AsanaLogo />
      </div>
      <div data-testid="shown">
        <AsanaLogo />
      </div>
    </>,
  );
  // The fill has the form `url(#id)`: five characters are cut off in front and the bracket at the
  // end.
  const fill = container.querySelector('[data-testid=shown] path')?.getAttribute('fill');
  const id = fill?.slice('url(#'.length, -1) ?? '';
  // The browser takes the first element of that id, and a hidden one paints nothing.
  const gradient = document.getElementById(id);
  expect(gradient?.tagName).toBe('radialGradient');
  expect(gradient?.closest('[hidden]')).toBeNull();
});
