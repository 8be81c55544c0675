import { Suspense, useState } from 'react';
import { useLocation, useParams } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticApp } from '#services/agentic-apps/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Play } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { WritingSkeletonLoader } from '#ui/design/skeleton/writing-skeleton-loader.tsx';
import { ServerDrivenProgress } from '#ui/features/answers/entry.ts';
import {
  AgentIntroHeader,
  ConversationChatPane,
  useConversation,
} from '#ui/features/chat/entry.ts';
import { Failure } from '#ui/thread/messages/failure.tsx';
import * as pageStyles from '../agent-page.css.ts';
import { AgentNotFound } from '../looks/agent-not-found.tsx';
import { useAgenticApp } from '../model/agent-queries.ts';
import { isRefused } from '../model/is-refused.ts';
import * as styles from './agent-run-page.css.ts';
import { postToRun } from './post-to-run.ts';
import { useRunAddress, useRunChat, useRunElsewhere } from './use-run-chat.ts';

/** "/agents/:agentId/run": talks to an agent. A `runId` in the address names a run that has begun. */
export function AgentRunPage() {
  const { agentId = '' } = useParams();
  const { search } = useLocation();
  const app = useAgenticApp(agentId);
  const chat = useRunChat(agentId);
  // What the chat shows beside itself asks for the agent, too: one that is gone isn't waited for again.
  const isLoading = chat.isLoading || (app.isLoading && !app.isFetchedAfterMount);
  // Past runs outlive their agent.
  if (chat.data && !isLoading && (app.data || new URLSearchParams(search).has('runId'))) {
    const isGone = isRefused(app.error);
    return (
      <RunChat
        key={chat.data}
        appId={agentId}
        app={isGone ? undefined : app.data}
        isGone={isGone}
        conversationId={chat.data}
      />
    );
  }
  if (isLoading) {
    return (
      <div className={pageStyles.waiting} aria-busy>
        <WritingSkeletonLoader />
      </div>
    );
  }
  return (
    <AgentNotFound
      errors={[chat.error, app.error]}
      onRetry={() => void Promise.all([chat.refetch(), app.refetch()])}
    />
  );
}

interface RunChatProps {
  appId: string;
  /** The agent; undefined when it is gone, or can't be reached. */
  app: AgenticApp | undefined;
  isGone: boolean;
  conversationId: string;
}

function RunChat({ appId, app, isGone, conversationId }: RunChatProps) {
  const { t } = useTranslation();
  useRunAddress(appId, conversationId);
  const statusElsewhere = useRunElsewhere(appId, conversationId);
  const { conversation } = useConversation(conversationId);
  // What has failed here says so itself.
  const isTold = conversation?.messages.at(-1)?.status === 'error';
  const hasFailed = statusElsewhere === 'failed';
  // Nobody can ask on without the agent, and half an answer looks like a whole one.
  const notice = isGone
    ? !hasFailed && 'apps_v3_agent_not_found'
    : hasFailed && !isTold && 'compare_mode_error_default';
  /** The agent may be a stranger's: it does nothing before the user says so. */
  const [hasBegun, setHasBegun] = useState(false);
  return (
    <div className={styles.page}>
      <Suspense fallback={null}>
        <ConversationChatPane
          conversationId={conversationId}
          variant="workflow-agent-preview"
          overridePostUserMessage={postToRun}
          {...(hasBegun && { autoSubmitConfig: { message: '', attachments: [] } })}
          isInputDisabled={!app}
          emptyState={
            <div className={styles.beginning}>
              {app && (
                <>
                  <AgentIntroHeader
                    title={app.title}
                    description={app.summary}
                    icon={app.icon}
                    colorIndex={app.colorIndex}
                    createdBy={app.createdBy}
                  />
                  <Button
                    variant="primary"
                    disabled={hasBegun}
                    withIconStart={<UIIcon src={Play} />}
                    onClick={() => setHasBegun(true)}
                  >
                    {t('apps_v3_preview_run')}
                  </Button>
                </>
              )}
            </div>
          }
          afterMessagesNode={
            statusElsewhere === 'running' ? (
              <ServerDrivenProgress updates={[]} isWaitingForResponse />
            ) : (
              notice && <Failure text={t(notice)} />
            )
          }
        />
      </Suspense>
    </div>
  );
}
