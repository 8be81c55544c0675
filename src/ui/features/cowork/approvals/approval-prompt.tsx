/*
 * Draws a card that shows what an agent asks to do and offers the answers to it. The request and
 * the known items are turned into rows of details, which are drawn, announced and used to pick the
 * options on offer. Options that allow something stay disabled until the details are read and
 * settled, while refusals can be pressed at once. A press goes through choose, which puts a status
 * in place of the buttons and hands the option's result to onAnswer.
 */
import { useId, useRef, useState } from 'react';
import type { AgentRequestResult } from '#api/cowork-protocol/agent-requests.ts';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useFocusPrompt } from '#ui/thread/thread-handle.ts';
import { withoutHiddenCharacters } from '../items/shown-text.ts';
import { approvalDetails } from './approval-details.ts';
import { type ApprovalOption, approvalOptions } from './approval-options.ts';
import type { ApprovalRequest } from './approval-request.ts';
import * as styles from './question-card.css.ts';
import { useSeenToEnd } from './use-seen-to-end.ts';
import { useSettled } from './use-settled.ts';

export interface ApprovalPromptProps {
  request: ApprovalRequest;
  items: ReadonlyMap<string, CoworkItem>;
  /** Resolves to whether the answer has arrived. */
  onAnswer: (result: AgentRequestResult) => Promise<boolean>;
}

/** Asks whether the agent may do something. Each request gets a card of its own. */
export function ApprovalPrompt({ request, items, onAnswer }: ApprovalPromptProps) {
  const { t } = useTranslation();
  // The option taken, on its way or arrived; undefined shows the buttons. Nothing resets it when
  // the request changes, so the card relies on being mounted anew for each request.
  const [decided, setDecided] = useState<ApprovalOption>();
  const { titleKey, rows, isShown, hasHiddenCharacters } = approvalDetails(request, items, t);
  const { reason } = request.params;
  // Passing isShown takes away the allowing answers when the details can't be shown: a command of
  // null leaves just Deny and Cancel turn.
  const options = approvalOptions(request, isShown);
  // Stays null when there are no rows, as the list isn't drawn then.
  const detailsRef = useRef<HTMLDListElement>(null);
  const detailsId = useId();
  // The keyboard stays where it is, and nothing goes on without an answer.
  useAnnounced(
    [
      t(titleKey),
      hasHiddenCharacters && t('cowork_hidden_chars_warning'),
      withoutHiddenCharacters(reason ?? ''),
      ...rows.map(({ labelKey, value }) => `${t(labelKey)}: ${value}`),
    ]
      .filter(Boolean)
      .join('\n'),
    { isUrgent: true },
  );
  // Strings compare by their text, so an unchanged request gives both hooks an equal value on each
  // render.
  const content = rows.map(({ value }) => value).join('\n');
  // While false, it also puts the list in the tab order, so that the keyboard can scroll it.
  const isRead = useSeenToEnd(detailsRef, content);
  const isSettled = useSettled(content);
  const focusPrompt = useFocusPrompt();
  // The decision is set before the wait, so a slow answer leaves no buttons to press twice.
  const choose = async (option: ApprovalOption) => {
    setDecided(option);
    // The buttons go.
    focusPrompt();
    // False means that the answer didn't arrive: the buttons come back for another try.
    if (!(await onAnswer(option.result))) setDecided(undefined);
  };
  // The primary look goes by identity with options[0], which works because filter below keeps the
  // same objects. If the first option is a refusal, no button is primary.
  const draw = (option: ApprovalOption) => (
    <Button
      key={option.labelKey}
      variant={option.isRefusal ? 'borderless' : option === options[0] ? 'primary' : 'outline'}
      disabled={!option.isRefusal && !(isRead && isSettled)}
      // Nobody allows what they haven't heard.
      aria-describedby={option.isRefusal ? undefined : detailsId}
      onClick={() => void choose(option)}
    >
      {t(option.labelKey)}
    </Button>
  );
  return (
    <section className={styles.card} aria-label={t(titleKey)}>
      <div className={styles.head}>
        <span className={styles.title}>{t(titleKey)}</span>
      </div>
      {hasHiddenCharacters && (
        <p className={styles.warning}>
          <UIIcon src={Warning} size="small" className={styles.warningIcon} />
          {t('cowork_hidden_chars_warning')}
        </p>
      )}
      {reason && <p className={styles.approvalText}>{withoutHiddenCharacters(reason)}</p>}
      {rows.length > 0 && (
        <dl
          ref={detailsRef}
          id={detailsId}
          className={styles.details}
          tabIndex={isRead ? undefined : 0}
        >
          {rows.map(({ labelKey, value, isCode = false }, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same may stand there twice
            <div key={place} className={styles.detail}>
              <dt className={styles.detailName}>{t(labelKey)}</dt>
              <dd className={styles.detailValue} data-is-code={isCode}>
                {value}
              </dd>
            </div>
          ))}
        </dl>
      )}
      {isShown && !isRead && (
        <p className={styles.approvalText}>{t('cowork_approval_read_first')}</p>
      )}
      <div className={styles.buttons}>
        {decided ? (
          <span className={styles.quiet} role="status">
            {t(decided.decidedKey)}
          </span>
        ) : (
          <>
            {options.filter(({ isRefusal }) => !isRefusal).map(draw)}
            <span className={styles.refusals}>
              {options.filter(({ isRefusal }) => isRefusal).map(draw)}
            </span>
          </>
        )}
      </div>
    </section>
  );
}
