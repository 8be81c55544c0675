import { useQuery } from '@tanstack/react-query';
import { useNavigate } from 'react-router';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import { Title } from '#ui/design/text/title.tsx';
import { useFeatureValue } from '#ui/page/flags/use-feature.ts';
import * as styles from './agents-landing.css.ts';
import { InstructionCard } from './instruction-card.tsx';

/** The user's agents, to begin a chat with one from the start page. */
export function AgentsLanding() {
  const isShown = useFeatureValue('vesk_assist_2025_11_07_workflow_agents_entry_points') === 'V4';
  return isShown && <Agents />;
}

function Agents() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { data: agents = [] } = useQuery({
    queryKey: ['workflow-agents'],
    queryFn: () => getp('conversation').getWorkflowAgents(),
  });
  if (agents.length === 0) return null;
  const launch = ({ id, model }: WorkflowAgent) => {
    const scenarioMeta = { type: 'workflow_agent', workflowAgentId: id, model };
    const state = createChatLaunchRequest('workflow_agent', { scenarioMeta });
    void navigate('/chat', { state });
  };
  return (
    <section className={styles.agents}>
      <Title tagName="h2" size="small">
        {t('assistant_ai_tool_title_agents')}
      </Title>
      <div className={styles.cards}>
        {agents.map((agent) => (
          <InstructionCard
            key={agent.id}
            title={agent.name}
            icon={agent.icon}
            description={agent.description}
            onClick={() => launch(agent)}
          />
        ))}
      </div>
    </section>
  );
}
