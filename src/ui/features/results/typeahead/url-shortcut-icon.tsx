/*
 * Chooses the picture for a shortcut. The one for new stacks has a fixed icon; others show a
 * favicon, with the icon of their app as the fallback, or a plain glyph when they have no app.
 */
import type { UrlShortcutPayload } from '#typeahead/model.ts';
import { Favicon } from '#ui/design/favicon/favicon.tsx';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { Document, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { ConnectorIcon } from '../icons/connector-icon.tsx';

/** "/new stack", which leads to a page of our own. */
export const newStackShortcutId = '59bb3fac-59f3-445e-b0d9-2374d2860d07';

export interface UrlShortcutIconProps {
  result: UrlShortcutPayload;
  /** In pixels. */
  size?: number;
}

/** The sign of where a command such as "/g" leads. */
export function UrlShortcutIcon({ result, size = 36 }: UrlShortcutIconProps) {
  // This hook must stay above the early return, since hooks have to run in the same order on each
  // render.
  const isDark = useTheme().mode === 'dark';
  const { uuid, icon, app, urlTemplate, parameters } = result;
  // An address with a "{{" placeholder counts as a search, which matters only for the last
  // fallback.
  const isSearch = urlTemplate.includes('{{');
  if (uuid === newStackShortcutId) return <UIIcon src={Stack} width={size} height={size} />;
  return (
    <Favicon
      src={(isDark && icon?.darkUrl) || icon?.lightUrl}
      size={size}
      alt={`${parameters.activeHotword} logo`}
      fallback={
        app ? (
          <ConnectorIcon connectorName={app} size={size} />
        ) : (
          <UIIcon src={isSearch ? Search : Document} width={size} height={size} />
        )
      }
    />
  );
}
