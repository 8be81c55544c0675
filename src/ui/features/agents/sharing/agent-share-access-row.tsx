/*
 * Shows who can open an agent by its link, lets that be changed, and copies the link. The sharing
 * comes from the caller, and a choice in the menu goes back to the caller as a new sharing, so the
 * row changes only when the caller passes it in. Copying is handled here: success marks the button
 * for a few seconds and tells screen readers, and failure is left to the caller to report.
 */
import { cloudHosts } from '#api/cloud-hosts.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { AgentSharing } from '#services/agentic-apps/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Building, Link, Lock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Truncate } from '#ui/design/truncate/truncate.tsx';
import { useFlash } from '#ui/page/use-flash.ts';
import { agentRunPath } from '../model/agent-runs.ts';
import * as styles from './agent-share-modal.css.ts';

type AccessLevel = AgentSharing['accessLevel'];

/**
 * Typed as a record over the access levels, so a level added to the contract fails to compile
 * until it has an icon and texts here. The menu's own list of levels has to be extended by hand.
 */
const levels: Readonly<
  Record<AccessLevel, { icon: Glyph; label: PlainMessageKey; description: PlainMessageKey }>
> = {
  team: {
    icon: Building,
    label: 'agent_share_access_team',
    description: 'agent_share_access_team_description',
  },
  invited: {
    icon: Lock,
    label: 'agent_share_access_invited',
    description: 'agent_share_access_invited_description',
  },
};

/** Milliseconds. */
const copiedMs = 5000;

/** Where others run the agent: in their browser, this machine's own address is of no use to them. */
export function agentWebAddress(appId: string): string {
  // The configured web origin goes first, and the cloud's API host stands in when none is set. The
  // path is built without a run, so the link leads to the agent and not to one of its runs.
  return `${buildSettings.webOrigin || cloudHosts().api}${agentRunPath(appId)}`;
}

export interface AgentShareAccessRowProps {
  appId: string;
  /**
   * What holds now. It selects the icon, the summary and the marked row of the menu.
   */
  sharing: AgentSharing;
  /**
   * Gets a whole sharing and not just the level. From a team sharing with edit, choosing invited
   * yields invited with use, so the edit permission is not carried over.
   */
  onSelection: (sharing: AgentSharing) => void;
  onCopyLinkError: () => void;
}

/** For whom the link of an agent works, and the link itself. */
export function AgentShareAccessRow({
  appId,
  sharing,
  onSelection,
  onCopyLinkError,
}: AgentShareAccessRowProps) {
  const { t } = useTranslation();
  // One flag drives the button's icon, its text and the live region, so they change together and
  // return together.
  const [isCopied, noteCopy, forgetCopy] = useFlash(copiedMs);
  const level = levels[sharing.accessLevel];
  // The summary has to tell edit from use, although this menu only ever yields use: the sharing
  // passed in may already allow editing.
  const summary = t(
    sharing.permission === 'edit'
      ? 'agent_share_access_summary_edit'
      : 'agent_share_access_summary_use',
    { accessLevelLabel: t(level.label) },
  );
  // Never rejects because of the clipboard, so the button can start it without waiting for it.
  const copy = async () => {
    try {
      // The browser may refuse the write, for example without permission, and the clipboard object
      // is absent outside secure contexts. Both end in the catch below.
      await navigator.clipboard.writeText(agentWebAddress(appId));
      // Comes after the wait, so that the mark appears only when the link is really in the
      // clipboard.
      noteCopy();
    } catch {
      // An earlier copy may still be marked. Without this, a failed second try within the five
      // seconds would show success next to the caller's error.
      forgetCopy();
      onCopyLinkError();
    }
  };
  return (
    <>
      <div className={styles.access}>
        <Menu.Wrapper<AccessLevel>
          isBlock
          // Whoever comes by the link alone runs the agent; editors are invited.
          onSelection={(accessLevel) => onSelection({ accessLevel, permission: 'use' })}
        >
          {({ getTriggerProps, getContentProps }) => (
            <>
              <Button
                variant="borderless"
                className={styles.accessButton}
                withDropdownIcon
                withIconStart={<UIIcon src={level.icon} size="small" />}
                {...getTriggerProps()}
                aria-label={summary}
              >
                <Truncate>{summary}</Truncate>
              </Button>
              <Menu.Content {...getContentProps()} placement="top-start" minWidth={300}>
                <Menu.Segment withLabel={t('agent_share_who_has_access')}>
                  {(['team', 'invited'] as const).map((accessLevel) => (
                    <Menu.SelectItem
                      key={accessLevel}
                      value={accessLevel}
                      selected={accessLevel === sharing.accessLevel}
                      withLeftAccessory={<UIIcon src={levels[accessLevel].icon} size="small" />}
                      withSubtitle={t(levels[accessLevel].description)}
                    >
                      {t(levels[accessLevel].label)}
                    </Menu.SelectItem>
                  ))}
                </Menu.Segment>
              </Menu.Content>
            </>
          )}
        </Menu.Wrapper>
      </div>
      <span role="status" aria-live="polite" className={visuallyHidden}>
        {isCopied ? t('link_copied2') : ''}
      </span>
      <Button
        variant="primary"
        withIconStart={<UIIcon src={isCopied ? Check : Link} size="small" />}
        onClick={() => void copy()}
      >
        {isCopied ? t('link_copied2') : t('copy_link')}
      </Button>
    </>
  );
}
