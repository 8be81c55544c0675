import { expect, it } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { AsanaLogo, MicrosoftLogo, MondayLogo, MsTeamsLogo } from './mark-logos.ts';

it.each([
  ['24 px', <AsanaLogo key="" />, 24],
  ['36 px for the whole Microsoft suite', <MicrosoftLogo key="" />, 36],
  ['what the caller says', <MsTeamsLogo key="" size={64} />, 64],
  ['what the caller says of an image without a size', <MondayLogo key="" width={20} />, 20],
])('is as large as %s', async (_, logo, pixels) => {
  const { container } = await renderInTheme(logo);
  expect(container.querySelector('svg')?.getBoundingClientRect().width).toBe(pixels);
});
