/*
 * Shows the user's agents in up to three sections: their own, those shared with them and those of
 * the company. The cards come sorted from one hook, and each section gives them the handlers that
 * the user's rights allow. Opening and editing first report an event and then navigate. If a part
 * couldn't be loaded, the cards that did arrive stay, with an alert and a way to try again below
 * them.
 */
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import { agentRunPath } from '../model/agent-runs.ts';
import { AgentCard } from './agent-card.tsx';
import * as styles from './agents-grid.css.ts';
import { type AgentStudioCard, isDraft } from './studio-card.ts';
import { assistantCardSelectEvent, editAgentClickEvent, useCardEvents } from './studio-events.ts';
import type { StudioFilter } from './studio-filter.tsx';
import { useDeleteCard, useStudioCards } from './use-studio-cards.ts';

/**
 * The dynamic import keeps the dialogs out of what has to be loaded for the grid itself.
 */
const AgentDetailsDialogs = latePart(
  async () => (await import('../details/agent-details-dialogs.tsx')).AgentDetailsDialogs,
);

/**
 * Used only as React keys; their number is the number of boxes.
 */
const placeholders = ['first', 'second', 'third'];

/** All agents of the user in titled sections. */
export function AgentsGrid({ filter = 'all' }: { filter?: StudioFilter }) {
  const { t } = useTranslation();
  const { own, shared, company, isLoading, isIncomplete, retry } = useStudioCards();
  if (isLoading) {
    return (
      <div className={styles.grid} aria-busy>
        {placeholders.map((name) => (
          <Skeleton.Box key={name} className={styles.placeholder} />
        ))}
      </div>
    );
  }
  // Counts just what the filter lets through. Somebody with four shared agents and none of their
  // own gets the empty message under any filter but all.
  const others = filter === 'all' ? [...shared, ...company] : [];
  // While something is missing, an empty list doesn't prove that there are no agents, so the alert
  // below speaks instead.
  if (own.length + others.length === 0 && !isIncomplete) {
    return <p className={styles.message}>{t('agent_studio_empty_state_message')}</p>;
  }
  return (
    <>
      <Section title={t('agent_studio_filter_your_agents')} cards={own} isOwn />
      {filter === 'all' && (
        <>
          <Section title={t('agent_studio_shared_with_you')} cards={shared} />
          <Section title={t('agent_studio_company_agents')} cards={company} />
        </>
      )}
      {isIncomplete && (
        <div role="alert" className={styles.message}>
          <p>{t('ai_tool_library_load_error')}</p>
          <Button variant="opacity" onClick={retry}>
            {t('agent_studio_past_runs_try_again')}
          </Button>
        </div>
      )}
    </>
  );
}

interface SectionProps {
  title: string;
  cards: readonly AgentStudioCard[];
  /** The user has made these agents. */
  isOwn?: boolean;
}

/**
 * A section of the grid with its title. It finds out for each card what the user may do with it.
 */
function Section({ title, cards, isOwn = false }: SectionProps) {
  const navigate = useNavigate();
  const askToDelete = useDeleteCard();
  const report = useCardEvents();
  const open = (card: AgentStudioCard) => {
    // Reported first, because the navigation may take this section off the page.
    report(assistantCardSelectEvent, card);
    void navigate(pathOf(card));
  };
  const edit = (card: AgentStudioCard) => {
    report(editAgentClickEvent, card, { shouldOpenDraft: true });
    void navigate(editPathOf(card));
  };
  // Leaves out the title along with the grid. The check stands below the hooks, which must run in
  // the same order at each render.
  if (cards.length === 0) return null;
  return (
    <section aria-label={title}>
      <h2 className={styles.title}>{title}</h2>
      <div className={styles.grid}>
        {cards.map((card) => {
          const { v3App } = card;
          // With a v3App its own permission decides, so an agent shared for editing can be edited
          // from the shared section. Without one the section decides. Deleting depends on the
          // section alone.
          const canEdit = v3App ? v3App.ownPermission !== 'use' : isOwn;
          return (
            <AgentCard
              key={card.id}
              icon={card.icon}
              theme={card.theme}
              title={card.name}
              description={card.description}
              isDraft={isDraft(card)}
              onClick={() => open(card)}
              onEdit={canEdit ? () => edit(card) : undefined}
              onDetails={
                v3App &&
                (() => showModal((close) => <AgentDetailsDialogs app={v3App} onClose={close} />))
              }
              onDelete={isOwn ? () => askToDelete(card) : undefined}
            />
          );
        })}
      </div>
    </section>
  );
}

/** Where an agent runs. A draft is still being built. */
function pathOf(card: AgentStudioCard): string {
  // This goes first, so a draft leads to the editor whether it has a v3App or not.
  if (isDraft(card)) return editPathOf(card);
  return card.v3App ? agentRunPath(card.id) : `/chat/agent/${encodeURIComponent(card.id)}`;
}

/**
 * The id is encoded to stay one segment of the path: a/b would become /agents/a%2Fb.
 */
function editPathOf({ id }: AgentStudioCard): string {
  return `/agents/${encodeURIComponent(id)}`;
}
