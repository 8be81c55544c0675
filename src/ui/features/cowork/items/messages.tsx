/*
 * Draws the texts of a session: what the user said, the agent's answers, a proposed plan and the
 * notice about a denied API. The user's text is first parted from the file context at its start.
 * Answers and plans go through MarkdownResponse and hand their element and streaming state to
 * useSpokenWhenWhole. The notice links to the permissions only where the open session offers them.
 */
import { useRef } from 'react';
import { parseFileContextPrefix } from '#chat-model/cowork/file-context.ts';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Document, Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { MarkdownResponse } from '#ui/features/answers/entry.ts';
import { Answer } from '#ui/thread/messages/answer.tsx';
import { Question } from '#ui/thread/messages/question.tsx';
import { Step } from '#ui/thread/messages/step.tsx';
import { useSpokenWhenWhole } from '#ui/thread/messages/use-spoken-when-whole.ts';
import { useOpenSession } from '../page/open-session.ts';
import { describeFile } from '../prompt/file-chip.tsx';
import { Plan } from './glyphs.ts';
import * as planStyles from './plan-card.css.ts';
import * as styles from './turn-group-list.css.ts';

/** What the user has said, with the file that it was about. */
export function UserMessage({ item }: { item: Extract<CoworkItem, { type: 'userMessage' }> }) {
  // The parts are joined before parsing, because the file context is looked for at the start of
  // the whole text and not of each part.
  const text = item.content.map((part) => part.text).join('\n');
  const { fileContext: file, userMessage } = parseFileContextPrefix(text);
  return (
    <Question text={userMessage}>
      {file && <Step icon={Document}>{describeFile(file)}</Step>}
    </Question>
  );
}

interface AgentTextProps {
  text: string;
  isStreaming: boolean;
}

export function AgentMessage({ text, isStreaming }: AgentTextProps) {
  const textRef = useRef<HTMLDivElement>(null);
  // Has to stay above the early return: React needs the same hooks in the same order when the text
  // goes from empty to filled. Until then the ref is null.
  useSpokenWhenWhole(textRef, isStreaming);
  if (!text) return null;
  return (
    <Answer grows>
      <div ref={textRef}>
        <MarkdownResponse text={text} isStreaming={isStreaming} />
      </div>
    </Answer>
  );
}

/**
 * The one place that builds the id of a plan's section. Whoever looks for that element should call
 * this and not write the prefix again.
 */
export function planElementId(planId: string): string {
  return `cowork-plan-${planId}`;
}

/** What the agent would do. */
export function ProposedPlan({ id, text, isStreaming }: AgentTextProps & { id: string }) {
  const { t } = useTranslation();
  const planRef = useRef<HTMLElement>(null);
  useSpokenWhenWhole(planRef, isStreaming);
  // With aria-live off, the section isn't announced on its own each time more text streams in. The
  // ref is on the section, so it covers the heading as well as the plan.
  return (
    <section
      ref={planRef}
      id={planElementId(id)}
      className={planStyles.card}
      aria-label={t('cowork_proposed_plan_label')}
      aria-live="off"
    >
      <div className={planStyles.head}>
        <UIIcon src={Plan} width={14} height={14} />
        {t('cowork_proposed_plan_label')}
      </div>
      <MarkdownResponse text={text} isStreaming={isStreaming} className={planStyles.proposal} />
    </section>
  );
}

/** The agent wanted something of the cloud that the user has forbidden. */
export function ApiNotice() {
  const { t } = useTranslation();
  const openSession = useOpenSession();
  // Both the session and its showPermissions may be absent, and the sentence then stands without a
  // link. The function is handed over as it is, so it is called without the session as its this.
  return (
    <p className={styles.notice}>
      <UIIcon src={Warning} size="small" className={styles.noticeIcon} />
      <span>
        {t('cowork_restricted_api_denied_notice')}{' '}
        {openSession?.showPermissions && (
          <StylelessButton className={styles.noticeLink} onClick={openSession.showPermissions}>
            {t('cowork_restricted_api_denied_update_link')}
          </StylelessButton>
        )}
      </span>
    </p>
  );
}
