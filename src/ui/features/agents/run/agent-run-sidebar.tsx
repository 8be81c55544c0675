/*
 * Draws the panel beside a run: who the agent is, what can be done with it, its sources and its
 * earlier runs. The agent is looked up by the run's `appId`, and the parts that need it appear
 * once it is there. The history needs just the ids, so it also appears while the agent is loading
 * or when it can't be had. The actions lead to sharing, to the editor with a snapshot of the run,
 * or to a new run.
 */
import { useNavigate } from 'react-router';
import type { AgentRunReference } from '#chat-model/agent-run-context.ts';
import type { Conversation } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isEmbeddedWebExperience } from '#runtime/environment.ts';
import type { AgenticApp } from '#services/agentic-apps/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Edit, NewChat, Share } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { StackSign } from '#ui/design/stack-sign/stack-sign.tsx';
import { PersonAvatar } from '#ui/features/results/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { defaultAgentIcon } from '../looks/default-agent-icon.ts';
import { useAgenticApp } from '../model/agent-queries.ts';
import { agentRunPath } from '../model/agent-runs.ts';
import { AgentShareModal } from '../sharing/agent-share-modal.tsx';
import * as styles from './agent-run-sidebar.css.ts';
import { AgentRunHistoryCards } from './run-history-cards.tsx';
import { AgentRunSourceCards } from './run-source-cards.tsx';

export interface AgentRunSidebarProps {
  run: AgentRunReference;
  conversation: Conversation | undefined;
}

export function AgentRunSidebar({ run, conversation }: AgentRunSidebarProps) {
  const { t } = useTranslation();
  const { data: app } = useAgenticApp(run.appId);
  // Comes after the hooks, since React needs them called in the same order on every render.
  if (isEmbeddedWebExperience()) return null;
  // Before that, the agent presents itself where its first answer will stand.
  const hasBegun = Boolean(conversation?.messages.length);
  // The fallback label covers an agent with an empty title as well as one that hasn't loaded.
  return (
    <aside className={styles.sidebar} aria-label={app?.title || t('agent_studio_nav_label')}>
      {app && (
        <>
          {hasBegun && <Identity app={app} />}
          <Actions app={app} run={run} conversation={conversation} />
          <AgentRunSourceCards documents={app.attachments.map(({ document }) => document)} />
        </>
      )}
      <AgentRunHistoryCards
        appId={run.appId}
        currentRunId={run.runId}
        conversationId={conversation?.serverConversationId}
      />
    </aside>
  );
}

function Identity({ app }: { app: AgenticApp }) {
  return (
    <header className={styles.identity}>
      <StackSign size={56} color={app.colorIndex} className={styles.sign}>
        {app.icon || defaultAgentIcon}
      </StackSign>
      <h2 className={styles.title}>{app.title}</h2>
      <Creator creator={app.createdBy} />
      {app.summary && <p className={styles.description}>{app.summary}</p>}
    </header>
  );
}

/**
 * The default applies when the agent comes without a creator; the line then has no avatar and no
 * name.
 */
function Creator({ creator = { displayName: '' } }: { creator: AgenticApp['createdBy'] }) {
  const { t } = useTranslation();
  const ownEmail = useAccount()?.email;
  // Without the first check, a missing account and a creator without an email would compare as
  // equal, and the agent would be shown as the user's own.
  const isOwn = Boolean(ownEmail) && creator.email === ownEmail;
  const name = creator.displayName || creator.email;
  // Filtering drops the second part when there is no name, so no separator is left dangling. With
  // a name, both parts are joined by the dot.
  return (
    <p className={styles.creator}>
      {creator.email && <PersonAvatar size="small" person={creator} />}
      {[
        t('agent_run_sidebar_saved'),
        isOwn ? t('created_by_you') : name && t('agent_made_by', { name }),
      ]
        .filter(Boolean)
        .join(' · ')}
    </p>
  );
}

function Actions({ app, run, conversation }: AgentRunSidebarProps & { app: AgenticApp }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { appId, versionId, runId } = run;
  // Any permission but 'use' offers the editor. Sharing also requires a published version.
  const canChange = app.ownPermission !== 'use';
  const modify = () => {
    // A conversation that hasn't loaded gives an empty message list and no server id, so the
    // snapshot can still be built.
    const { messages = [], serverConversationId } = conversation ?? {};
    const modifyRunSnapshot = { appId, versionId, runId, serverConversationId, messages };
    // The id is encoded because it must remain a single path segment. The snapshot travels in the
    // navigation state; before a run exists there is nothing to hand over, and the state is null.
    void navigate(`/agents/${encodeURIComponent(appId)}`, {
      state: runId ? { modifyRunSnapshot } : null,
    });
  };
  // The button for a new run depends on `runId`: a chat whose run hasn't begun is already a new
  // one.
  return (
    <div className={styles.actions}>
      {canChange && app.publishedVersionId && (
        <Button
          variant="opacity"
          withIconStart={<UIIcon src={Share} />}
          onClick={() => showModal((close) => <AgentShareModal app={app} onClose={close} />)}
        >
          {t('agent_run_sidebar_share')}
        </Button>
      )}
      {canChange && (
        <Button variant="borderless" withIconStart={<UIIcon src={Edit} />} onClick={modify}>
          {t('agent_run_sidebar_modify')}
        </Button>
      )}
      {runId && (
        <Button
          variant="borderless"
          withIconStart={<UIIcon src={NewChat} />}
          onClick={() => void navigate(agentRunPath(appId))}
        >
          {t('agent_run_new_run')}
        </Button>
      )}
    </div>
  );
}
