/*
 * Draws one sign for a search filter, picked by the filter's type. Connector filters branch again
 * on their id: browser history and local files have signs of their own, while other connectors
 * show their image for the current theme. Types without a case get the general filter sign.
 */
import type { SearchFilter } from '#api/search-filter.ts';
import {
  browserHistoryConnectorId,
  localFileConnectorId,
} from '#typeahead/search-filters/filter-options.ts';
import { Clock, Document, Filter, Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { PersonAvatar } from '../people/person-avatar.tsx';
import { BrowserHistoryIcon } from './browser-history-icon.tsx';
import { ConnectorIcon } from './connector-icon.tsx';

export interface FilterIconProps {
  filter: SearchFilter;
  /** In pixels. */
  size?: number;
}

/** What a search is narrowed to, as a sign. */
export function FilterIcon({ filter, size = 24 }: FilterIconProps) {
  const isDark = useTheme().mode === 'dark';
  const glyph = { width: size, height: size };
  switch (filter.type) {
    case 'connector': {
      const { connectorId, iconLightSrc, iconDarkSrc } = filter.parameters;
      if (connectorId === browserHistoryConnectorId) return <BrowserHistoryIcon size={size} />;
      if (connectorId === localFileConnectorId) return <UIIcon src={Folder} {...glyph} />;
      // An undefined or empty dark image falls through to the light one, so a connector with only
      // a light image keeps it in dark mode.
      const iconUrl = (isDark && iconDarkSrc) || iconLightSrc;
      return <ConnectorIcon connectorName={connectorId} iconUrl={iconUrl} size={size} />;
    }
    case 'person':
      // The avatar takes named sizes, so pixels fall into two steps: 19 gives xsmall, 20 and the
      // default 24 give small.
      return (
        <PersonAvatar
          person={filter.parameters}
          size={size < 20 ? 'xsmall' : 'small'}
          hasNoOutline
        />
      );
    case 'contentType':
      return <UIIcon src={Document} {...glyph} />;
    case 'lastUpdated':
      return <UIIcon src={Clock} {...glyph} />;
    default:
      return <UIIcon src={Filter} {...glyph} />;
  }
}
