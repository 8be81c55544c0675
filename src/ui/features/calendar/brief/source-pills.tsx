/*
 * Shows the pages behind a statement as chips. `SourcePills` drops sources that aren't web pages
 * and translates the connector's label into the name that picks the icon; `BriefLinks` then
 * removes repeated addresses and draws the rest. `BriefLinks` can also be used directly, but it
 * doesn't check the kind of address, so such a caller has to use `isWebLink` itself.
 */
import type { MeetingBriefSource } from '#meeting-model/meeting-brief.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Globe } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import { openLink } from '#ui/page/open-link.ts';
import * as styles from './meeting-brief.css.ts';

/** The app that the assistant means by the name that it gives, in small letters. */
const briefConnectorLabels: ReadonlyMap<string, string> = new Map([
  ['airtable', 'airtable'],
  ['asana', 'asana'],
  ['confluence', 'confluence_cloud'],
  ['havlund', 'havlund'],
  ['havlund scrivo', 'havlund_scrivo'],
  ['figma', 'custom.figma'],
  ['github', 'github'],
  ['gmail', 'gmail'],
  ['google drive', 'googledrive'],
  ['jira', 'jira'],
  ['notion', 'notion'],
  ['slack', 'slack'],
]);

export interface BriefLink {
  url: string;
  title: string;
  /** The type of the app that the page belongs to. Undefined for apps without a logo. */
  connectorName: string | undefined;
}

/**
 * `URL.parse` gives null for text that isn't an address instead of throwing, and the empty string
 * then fails the pattern. "https:" passes, "mailto:" doesn't.
 */
export const isWebLink = (url: string) => /^https?:$/.test(URL.parse(url)?.protocol ?? '');

/** Where a statement comes from. */
export function SourcePills({
  sources = [],
}: {
  sources?: readonly MeetingBriefSource[] | undefined;
}) {
  // " Google Drive " is trimmed and lowered to "google drive", which gives "googledrive". A
  // missing or unlisted label gives undefined, and the chip shows a globe.
  const links = sources
    .filter(({ url }) => isWebLink(url))
    .map(({ url, title, connectorLabel = '' }) => ({
      url,
      title,
      connectorName: briefConnectorLabels.get(connectorLabel.trim().toLowerCase()),
    }));
  // Without links this is false, which React renders as nothing, so no empty row takes up space.
  return links.length > 0 && <BriefLinks links={links} />;
}

/** Pages as small chips that open them, each page once. */
export function BriefLinks({ links }: { links: readonly BriefLink[] }) {
  // An entry stays only if it is the first with its address: of a, b, a the places 0 and 1 remain,
  // with the first title. The address is the React key below, so it must not repeat.
  const pages = links.filter(
    ({ url }, place) => links.findIndex((other) => other.url === url) === place,
  );
  return (
    <div className={styles.pills}>
      {pages.map(({ url, title, connectorName }) => (
        <Tooltip key={url} title={title} ariaDescription="">
          <Chip size="small" onClick={() => openLink(url)}>
            <Chip.IconAccessory>
              {connectorName ? (
                <ConnectorIcon connectorName={connectorName} size={14} />
              ) : (
                <UIIcon src={Globe} size="small" />
              )}
            </Chip.IconAccessory>
            <Chip.Content>
              <span className={styles.pillTitle}>{title}</span>
            </Chip.Content>
          </Chip>
        </Tooltip>
      ))}
    </div>
  );
}
