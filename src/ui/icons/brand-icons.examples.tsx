/*
 * Shows the icons in the gallery under three headings: pairs, connector logos and file types.
 * Logos and file types are taken from whole modules, so an export added to one of them appears
 * without a change here. Pairs and connector logos follow the mode of the theme.
 */
import type { Examples } from '#ui/design/gallery/examples.ts';
import { Cluster } from '#ui/design/layout/cluster.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import * as drawnLogos from './connector-logos/drawn-logos.tsx';
import * as furtherLogos from './connector-logos/further-logos.ts';
import * as markLogos from './connector-logos/mark-logos.ts';
import * as outlineLogos from './connector-logos/outline-logos.ts';
import * as fileTypeIcons from './file-types/file-type-icons.ts';
import { iconPairRegistry } from './icon-pair-registry.ts';

/**
 * `MondayLogo` is given a width and a height, not a `size`, so it is kept out of the loop and
 * drawn by itself after it.
 */
const { MondayLogo, ...sizedMarkLogos } = markLogos;
const logos = { ...drawnLogos, ...sizedMarkLogos, ...outlineLogos, ...furtherLogos };

/**
 * What each mode leaves out: in bright mode `GitHubDarkLogo` is dropped and `GitHubLogo` stays.
 * The filter compares these names with those of the exports, so a renamed logo has to be renamed
 * here too.
 */
const logosOfOtherMode = {
  bright: ['VeskLogoDark', 'GitHubDarkLogo'],
  dark: ['VeskLogoBright', 'GitHubLogo'],
};

export const examples: Examples = {
  'Icon pairs': function IconPairs() {
    const { mode } = useTheme();
    return (
      <Cluster gap="12">
        {Object.entries(iconPairRegistry).map(([name, { [mode]: Mark }]) => (
          <Mark key={name} width={32} height={32} role="img" aria-label={name} />
        ))}
      </Cluster>
    );
  },
  'Connector logos': function ConnectorLogos() {
    const { mode } = useTheme();
    return (
      <Cluster gap="12">
        {Object.entries(logos)
          .filter(([name]) => !logosOfOtherMode[mode].includes(name))
          .map(([name, Logo]) => (
            <span key={name} title={name}>
              <Logo size={32} />
            </span>
          ))}
        <MondayLogo width={32} height={32} />
      </Cluster>
    );
  },
  'File types': () => (
    <Cluster gap="12">
      {Object.entries(fileTypeIcons).map(([name, Icon]) => (
        <Icon key={name} aria-label={name} />
      ))}
    </Cluster>
  ),
};
