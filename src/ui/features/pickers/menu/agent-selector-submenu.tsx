/*
 * Renders the agent choice as a submenu, with the experiments that staff haven't chosen one level
 * deeper. The picker hook supplies the lists and takes the chosen id; the component draws both
 * lists with the same kind of row and asks its owner to close the menu after a click. The trigger
 * shows the chosen agent's name, or a general label when nothing is chosen or the stored id isn't
 * among the agents on offer.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Agents } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { AgentOption } from '../choices/agent-options.ts';
import { type AgentPickerOptions, useAgentPicker } from '../choices/use-agent-picker.ts';
import { GroupLabel, useSubmenuPlacement } from './menu-parts.tsx';
import * as styles from './pickers.css.ts';

export interface AgentSelectorSubmenuProps extends AgentPickerOptions {
  /** Closes the whole menu when the user has seen what they have chosen. */
  closeWithDelay: () => void;
}

export function AgentSelectorSubmenu({ closeWithDelay, ...options }: AgentSelectorSubmenuProps) {
  const { t } = useTranslation();
  const picker = useAgentPicker(options);
  const { selectedAgent, selectedAgentInfo, coreAgents, experimentalAgents } = picker;
  const { placement } = useSubmenuPlacement();
  // The automatic choice has no id: its key falls back to 'auto', and with nothing stored
  // undefined === undefined marks it as selected. A stored id that isn't offered marks no row.
  const row = ({ id, icon, displayName, description }: AgentOption) => (
    <Menu.SelectItem
      key={id ?? 'auto'}
      value={id}
      selected={id === selectedAgent}
      className={styles.agent}
      withSubtitle={<span className={styles.about}>{description}</span>}
      onClick={() => {
        // Unless onSelectAgent takes the choice, it is in the cache before this returns, so the
        // row can show as selected during the delay.
        picker.handleSelectAgent(id);
        closeWithDelay();
      }}
    >
      {icon ? `${icon} ${displayName}` : displayName}
    </Menu.SelectItem>
  );
  return (
    <Menu.Submenu
      closeOnSelection={false}
      placement={placement}
      contentClassName="agentSelectorSubmenuContent"
      withLeftAccessory={<UIIcon src={Agents} size="small" className={styles.quiet} />}
      withTriggerContent={
        // Nobody has chosen "Auto": it is what the menu begins with.
        selectedAgent && selectedAgentInfo
          ? selectedAgentInfo.displayName
          : t('agent_picker_button_label')
      }
    >
      <Menu.Segment
        withLabel={
          <GroupLabel about={t('agent_picker_disclaimer_tooltip_title')}>
            {t('agent_picker_label')}
          </GroupLabel>
        }
      >
        {coreAgents.map(row)}
      </Menu.Segment>
      {experimentalAgents.length > 0 && (
        <Menu.Segment>
          <Menu.Submenu
            closeOnSelection={false}
            placement={placement}
            contentClassName="experimentalAgentSubmenuContent"
            withTriggerContent={t('agent_picker_more_agents_label')}
          >
            <Menu.Segment>{experimentalAgents.map(row)}</Menu.Segment>
          </Menu.Submenu>
        </Menu.Segment>
      )}
    </Menu.Submenu>
  );
}
