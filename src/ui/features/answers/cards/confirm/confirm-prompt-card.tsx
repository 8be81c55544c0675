/*
 * Shows an action that waits for the user's consent, or what became of it. The state is brought to
 * one lower-case name first, and only 'pending' leads to the card with buttons; every other state
 * gives a single settled row. A pressed button locks all the buttons and sends its id through act,
 * and a failed send unlocks them. The readable parameters go to the table, while the raw ones wait
 * behind a details button in a modal.
 */
import { useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Check, Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import type { AnswerCard } from '../../answer-card.ts';
import { toCardAction } from '../card-action.ts';
import * as cards from '../cards.css.ts';
import { useUntilAnswered } from '../use-until-answered.ts';
import * as styles from './confirm.css.ts';
import { type ConfirmPrompt, ConfirmPromptParameterTable } from './parameter-table.tsx';

/** By the numbers and the names of the schema. */
const states = [
  'confirm_prompt_state_unspecified',
  'pending',
  'approved',
  'denied',
  'expired',
  'execute_success',
  'execute_failed',
] as const;

export interface ConfirmPromptCardProps {
  /**
   * The state, the connector, the intent with its buttons, and both the readable and the raw
   * parameters come from here.
   */
  prompt: ConfirmPrompt;
  /**
   * May be undefined, and then the buttons are shown but disabled.
   */
  act: AnswerCard['act'];
}

/** Something that the assistant does only if the user allows it. */
export function ConfirmPromptCard({ prompt, act }: ConfirmPromptCardProps) {
  const { t } = useTranslation();
  const [isChosen, setIsChosen] = useUntilAnswered(act, false);
  const [showsDetails, setShowsDetails] = useState(false);
  const { intent, connector_id: connectorId, display_attributes: attributes = [] } = prompt;
  // Hooks stand above the early return below, because React needs the same hooks in the same order
  // on each render, also when the state goes from pending to settled.
  const state = readState(prompt.state);
  if (state !== 'pending') return <Settled prompt={prompt} state={state} />;
  return (
    <section className={cards.card} aria-label={intent?.title}>
      <div className={cards.head}>
        {connectorId && <ConnectorIcon connectorName={connectorId} size={20} />}
        <div className={cards.texts}>
          <h3 className={cards.title}>{intent?.title}</h3>
          {intent?.description && <p className={cards.text}>{intent.description}</p>}
        </div>
      </div>
      {attributes.length > 0 && <ConfirmPromptParameterTable attributes={attributes} />}
      <div className={cards.foot}>
        {(intent?.actions ?? []).map(({ action_id: id = '', label, style }, index) => (
          <Button
            key={id || index}
            variant={isPrimary(style) ? 'primary' : 'opacity'}
            disabled={!act || isChosen}
            onClick={() => {
              // Set before the call, so that a second press can't send another choice while the
              // first is under way. If act rejects, the buttons come back for another try.
              setIsChosen(true);
              act?.(toCardAction(id)).catch(() => setIsChosen(false));
            }}
          >
            {label}
          </Button>
        ))}
        <span className={cards.grow} />
        {(prompt.action_params?.length ?? 0) > 0 && (
          <Button
            variant="borderless"
            size="small"
            className={styles.details}
            onClick={() => setShowsDetails(true)}
          >
            {t('confirm_prompt_details')}
          </Button>
        )}
      </div>
      <Modal
        open={showsDetails}
        isCentered
        withCloseButton={t('close_modal_aria')}
        onRequestClose={() => setShowsDetails(false)}
      >
        <Modal.Header>
          <Modal.Title size="small">{t('confirm_prompt_raw_params')}</Modal.Title>
        </Modal.Header>
        <Modal.Body>
          <pre className={styles.raw}>{toReadableJson(prompt.action_params ?? [])}</pre>
        </Modal.Body>
      </Modal>
    </section>
  );
}

/**
 * A state that has no entry here, such as the unspecified one, falls back in Settled to the bad
 * sign without words. Failed and expired prompts have the sign but no words either.
 */
const outcomes: Readonly<Record<string, { isGood: boolean; textKey?: PlainMessageKey }>> = {
  approved: { isGood: true, textKey: 'confirm_prompt_allowed' },
  execute_success: { isGood: true, textKey: 'confirm_prompt_allowed' },
  denied: { isGood: false, textKey: 'confirm_prompt_denied' },
  execute_failed: { isGood: false },
  expired: { isGood: false },
};

/**
 * The result text wins over the title, so an empty or missing result leaves the title of the
 * intent in the row.
 */
function Settled({ prompt, state }: { prompt: ConfirmPrompt; state: string }) {
  const { t } = useTranslation();
  const { isGood, textKey } = outcomes[state] ?? { isGood: false };
  const { connector_id: connectorId, intent, result_text: result } = prompt;
  return (
    <div className={cards.settled} role="status">
      {connectorId && <ConnectorIcon connectorName={connectorId} size={16} />}
      <span className={cards.grow}>{result || intent?.title}</span>
      <UIIcon
        src={isGood ? Check : Close}
        size="small"
        className={isGood ? cards.good : cards.bad}
      />
      {textKey && t(textKey)}
    </div>
  );
}

/**
 * The state may be a number, a string or a record with a tag. So 1, 'PENDING' and { '.tag':
 * 'pending' } all give 'pending', while 99 or a missing state gives the unspecified name, which
 * shows no buttons.
 */
function readState(state: unknown): string {
  if (typeof state === 'number') return states[state] ?? states[0];
  const name = isRecord(state) ? state['.tag'] : state;
  return typeof name === 'string' ? name.toLowerCase() : states[0];
}

/**
 * Takes the number 1 or a record whose tag is 'primary' in upper or lower case. Any other style
 * gives the 'opacity' button.
 */
function isPrimary(style: unknown): boolean {
  return style === 1 || (isRecord(style) && String(style['.tag']).toLowerCase() === 'primary');
}

/**
 * A key 'path' with the value { string_value: '/Harbor' } becomes "path": "/Harbor", and values of
 * another kind keep their wrapping record. Of two parameters with the same key the last one stays,
 * and one without a value is left out by JSON.stringify.
 */
function toReadableJson(params: NonNullable<ConfirmPrompt['action_params']>): string {
  const values = params.map(({ key = '', value }) => [
    key,
    value && 'string_value' in value ? value.string_value : value,
  ]);
  return JSON.stringify(Object.fromEntries(values), null, 2);
}
