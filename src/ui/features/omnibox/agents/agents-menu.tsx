import { Bot } from 'lucide-react';
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { useLaunchWorkflowAgent, useWorkflowAgents } from './workflow-agents.ts';

const Agent = createGlyph(Bot);

export interface AgentsMenuProps {
  isDisabled: boolean;
  /** Stands before the menu, and only together with it. */
  divider: ReactNode;
}

/** Begins a chat with one of the agents that the user and the team have built; nothing without any. */
export function AgentsMenu({ isDisabled, divider }: AgentsMenuProps) {
  const { t } = useTranslation();
  const { agents } = useWorkflowAgents();
  const launch = useLaunchWorkflowAgent();
  if (agents.length === 0) return null;
  const rows = agents.map((agent) => ({
    key: agent.id,
    title: agent.name,
    subtitle: agent.description,
    onClick: () => launch(agent),
  }));
  return (
    <>
      {divider}
      <DropdownMenu
        placement="bottom-start"
        config={{ sections: [rows] }}
        anchor={
          <Chip variant="transparent" withDropdownIcon disabled={isDisabled}>
            <Chip.IconAccessory>
              <UIIcon src={Agent} />
            </Chip.IconAccessory>
            <Chip.Content>{t('agents')}</Chip.Content>
          </Chip>
        }
      />
    </>
  );
}
