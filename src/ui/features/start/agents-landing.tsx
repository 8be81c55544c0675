/*
 * Shows the user's workflow agents as cards, and a click on a card launches its agent.
 * AgentsLanding looks at the feature value first and mounts Agents just when it matches, so the
 * hooks that read the agents and prepare the launch don't run while the section is switched off.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Title } from '#ui/design/text/title.tsx';
import { useLaunchWorkflowAgent, useWorkflowAgents } from '#ui/features/omnibox/entry.ts';
import { useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { InstructionCard } from '#ui/shell/page-layout/instruction-card.tsx';
import * as styles from './agents-landing.css.ts';

/** The user's agents, to begin a chat with one from the start page. */
export function AgentsLanding() {
  // The value has to be exactly 'V4'. Any other one, or none yet, hides the section.
  const isShown = useFeatureValue('vesk_assist_2025_11_07_workflow_agents_entry_points') === 'V4';
  return isShown && <Agents />;
}

function Agents() {
  const { t } = useTranslation();
  const { agents } = useWorkflowAgents();
  const launch = useLaunchWorkflowAgent();
  // Without agents the heading goes too. The return stands below the hooks because React needs
  // them called in the same order at each render.
  if (agents.length === 0) return null;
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
