/*
 * Folds the signals of a session into the state that the chat shows. Signals come in through
 * apply, in the order in which they count; a client can also report directly that a turn began, a
 * request was answered or the connection was lost. Private maps and fields are updated in place,
 * then #changed drops the cached state and tells the followers, who read a new one from the state
 * getter. Items keep the place where they first appeared, and several rules build on that order.
 */
import { Subject } from 'rxjs';
import type { RequestId } from '#api/cowork-protocol/messages.ts';
import type { AgentNotification, AgentTurn, PlanStep } from '#api/cowork-protocol/notifications.ts';
import { isPlanWork } from '#chat-model/cowork/item-kinds.ts';
import type {
  CoworkItem,
  CoworkPendingRequest,
  CoworkPlan,
  CoworkSessionState,
  CoworkTurnProgress,
  PlanStepReference,
} from '#chat-model/cowork/session-state.ts';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { RestorationStatus, RestorationStatusSchema } from '#schemas/coding-agent.ts';
import { enumName } from '#schemas/enum-name.ts';
import { isDelta, lengthenItem } from './lengthen-item.ts';
import { currentStepOf, isFinished, tokenUsageDelta } from './plan-and-usage.ts';
import { modeOf, toPendingRequest } from './read-requests.ts';
import type { SessionSignal } from './session-events.ts';

const log = tagged('cowork-agent');

/**
 * Without the pending requests: those live in #requests, and the state getter lays the oldest over
 * #progress.
 */
type Progress = Exclude<CoworkTurnProgress, CoworkPendingRequest>['status'];
type Fields = Omit<
  CoworkSessionState,
  'items' | 'planStepByItem' | 'turnProgress' | 'isConnectionLost'
>;

/**
 * Makes the state of a session out of what happens in it. What happens often changes only what it is
 * about; a state that others may keep is made when somebody asks for one.
 */
export class SessionFold {
  /**
   * Setting a known id again keeps its place in a Map, so an item can grow or be replaced without
   * moving.
   */
  readonly #items = new Map<string, CoworkItem>();
  readonly #planStepByItem = new Map<string, PlanStepReference>();
  /** What the agent waits for, oldest first. */
  readonly #requests = new Map<RequestId, CoworkPendingRequest>();
  /** Items that have begun and not ended. */
  readonly #openItems = new Set<string>();
  readonly #changes = new Subject<void>();
  #fields: Fields = {
    collaborationMode: 'plan',
    currentTurn: null,
    currentPlan: null,
    tokenUsage: null,
  };
  /** The last plan that had steps left when another turn began. */
  #pausedPlan: CoworkPlan | undefined;
  #progress: CoworkTurnProgress = { status: 'idle' };
  #isConnectionLost = false;
  /**
   * Lets turnStarted recognize a turn that is over before the caller reports its start.
   */
  #endedTurnId: string | undefined;
  /** Why the last turn ended has been told. */
  #hasToldStop = false;
  /**
   * Kept until the next change, so readers in between get the same object.
   */
  #state: CoworkSessionState | undefined;

  /** Each change, after it has happened. */
  get changes() {
    return this.#changes.asObservable();
  }

  get state(): CoworkSessionState {
    // The maps are copied, since the fold goes on changing its own while somebody may hold this
    // state.
    this.#state ??= {
      ...this.#fields,
      turnProgress: this.#requests.values().next().value ?? this.#progress,
      items: new Map(this.#items),
      planStepByItem: new Map(this.#planStepByItem),
      isConnectionLost: this.#isConnectionLost,
    };
    return this.#state;
  }

  apply(signal: SessionSignal): void {
    switch (signal.type) {
      case 'notification':
        this.#applyNotification(signal.notification);
        break;
      case 'agentRequest':
        this.#requests.set(signal.request.id, toPendingRequest(signal.request));
        break;
      case 'requestAnswered':
        // It tells of the change itself, and only if the request was open; going on to #changed
        // would tell twice.
        this.answered(signal.requestId);
        return;
      case 'clientRequest':
        // Of what clients ask, only a prompt matters here, for the mode it carries.
        if (signal.method !== 'turn/start') return;
        this.#fields = { ...this.#fields, collaborationMode: modeOf(signal.params) };
        break;
      case 'restrictedApiDenied': {
        // The revision makes the id: an event that comes twice adds one notice, two refusals add
        // two.
        const id = `notice-restricted_api_denied-${signal.revision}`;
        this.#addOnce({ type: 'restrictedApiDeniedNotice', id });
        break;
      }
      case 'restoration':
        this.#applyRestoration(signal.status, signal.revision);
        break;
      case 'agentStopped':
        this.#applyStop(signal.reason, signal.revision);
        break;
      case 'agentAnswer':
        return;
    }
    this.#changed();
  }

  /** The agent has taken a prompt. It may have told so already, and even be done. */
  turnStarted(turn: AgentTurn): void {
    // If the agent's start and end of t1 came first, beginning t1 again would show a turn at work
    // that nothing ends.
    if (turn.id === this.#endedTurnId || turn.id === this.#fields.currentTurn?.id) return;
    this.#beginTurn(turn.id);
    this.#changed();
  }

  answered(requestId: RequestId): void {
    // The same answer may be told by a caller and again by its event; the second time changes
    // nothing.
    if (!this.#requests.delete(requestId)) return;
    this.#setProgress('processing');
    this.#changed();
  }

  setConnectionLost(isLost: boolean): void {
    if (isLost === this.#isConnectionLost) return;
    this.#isConnectionLost = isLost;
    this.#changed();
  }

  #applyNotification(notification: AgentNotification): void {
    if (isDelta(notification)) {
      // A delta for an unknown item adds nothing, but still moves the progress.
      const item = this.#items.get(notification.params.itemId);
      if (item) this.#items.set(item.id, lengthenItem(item, notification));
      this.#setProgress(progressOfDeltas[notification.method]);
      return;
    }
    const { method, params } = notification;
    switch (method) {
      case 'turn/started':
        // Questions of an earlier turn can no longer be answered, and this turn may again tell why
        // it ends.
        this.#requests.clear();
        this.#hasToldStop = false;
        this.#beginTurn(params.turn.id);
        break;
      case 'turn/completed':
        this.#endTurn(params.turn);
        break;
      case 'turn/plan/updated':
        this.#updatePlan(params);
        break;
      case 'item/started':
        this.#openItems.add(params.item.id);
        this.#items.set(params.item.id, params.item);
        if (isPlanWork(params.item)) this.#linkToPlan(params.item.id);
        this.#setProgress('processing');
        break;
      case 'item/completed':
        this.#openItems.delete(params.item.id);
        // The finished item takes the place of what the deltas had built up; its link to a plan
        // step stays, as that goes by id.
        this.#items.set(params.item.id, params.item);
        break;
      case 'thread/tokenUsage/updated': {
        const { total, last, modelContextWindow } = params.tokenUsage;
        // A turn may report its usage repeatedly, and each report stays as an item: tokenUsage-t1,
        // then tokenUsage-t1-2.
        const id = this.#freeId(`tokenUsage-${params.turnId}`);
        this.#items.set(id, { type: 'coworkTokenUsage', id, usage: last, modelContextWindow });
        // Only the first report sets the baseline: a total of 150 with 50 in the last use gives
        // 100, and later reports keep it.
        const baseline = this.#fields.tokenUsage?.baseline ?? tokenUsageDelta(total, last);
        this.#fields = { ...this.#fields, tokenUsage: { baseline, total } };
        break;
      }
      case 'error':
        log.errorRemoteNoPii('Agent error');
        // The agent's words go to the local log only.
        log.errorLocal('Agent error', params.error.message);
        break;
    }
  }

  #beginTurn(id: string): void {
    const { currentPlan, currentTurn } = this.#fields;
    // The user may want something else by now. The agent tells when it goes on with its plan.
    if (id !== currentTurn?.id && currentPlan && !isFinished(currentPlan.steps)) {
      this.#pausedPlan = currentPlan;
      this.#fields = { ...this.#fields, currentPlan: null };
    }
    this.#fields = { ...this.#fields, currentTurn: { id } };
    this.#setProgress('thinking');
  }

  #endTurn({ id, status, error }: AgentTurn): void {
    // A notice about quota or shutdown has already explained this failure.
    if (status === 'failed' && !this.#hasToldStop) {
      const reason = error?.message ? `\n\n${error.message}` : '';
      this.#say(`turn-failed-${id}`, t('cowork_turn_failed') + reason);
    }
    // Whoever has refused something would see only steps, and wonder whether it was done.
    if (status === 'interrupted' && !this.#hasAnswered()) {
      this.#say(`turn-interrupted-${id}`, t('cowork_turn_cancelled'));
    }
    this.#rest(id);
  }

  #applyStop(reason: 'over_quota' | 'shutdown', revision: string): void {
    // Read before #rest, which clears both. A restore counts as work too, as it sets the progress
    // without a turn.
    const isAtWork = this.#fields.currentTurn !== null || this.#progress.status !== 'idle';
    // The agent's process also ends when it has had nothing to do for a while.
    if (reason === 'shutdown' && !isAtWork) return;
    const text = reason === 'over_quota' ? t('cowork_over_quota') : t('cowork_agent_stopped');
    this.#say(`notice-${reason}-${revision}`, text);
    this.#hasToldStop = true;
    this.#rest(this.#fields.currentTurn?.id);
  }

  /** Nothing is under way any more, and nobody waits for an answer. */
  #rest(endedTurnId: string | undefined): void {
    this.#endedTurnId = endedTurnId;
    for (const id of this.#openItems) {
      const item = this.#items.get(id);
      // Steps still marked as running would seem to run for ever; items with another status, or
      // none, stay as they are.
      if (item && 'status' in item && item.status === 'inProgress') {
        this.#items.set(id, { ...item, status: 'failed' });
      }
    }
    this.#openItems.clear();
    this.#requests.clear();
    this.#fields = { ...this.#fields, currentTurn: null };
    this.#setProgress('idle');
  }

  #updatePlan({
    turnId,
    explanation,
    plan,
  }: Extract<AgentNotification, { method: 'turn/plan/updated' }>['params']): void {
    const before = this.#fields.currentPlan ?? this.#findPausedPlan(plan);
    const wasFinished = isFinished(before?.steps);
    // An unfinished plan keeps its first turn: begun in t1 and updated in t2, it still starts at
    // t1. After a finished one, an update in t3 starts a new plan at t3.
    const startTurnId = before && !wasFinished ? before.startTurnId : turnId;
    const currentPlan = { explanation, steps: plan, startTurnId };
    // Set before #linkToPlan runs below, which takes the step from here.
    this.#fields = { ...this.#fields, currentPlan };
    if (explanation !== null) {
      const id = this.#freeId(`plan-explanation-${turnId}`);
      this.#items.set(id, { type: 'plan_update_explanation', id, text: explanation });
      this.#linkToPlan(id);
    }
    // Only the update that finishes the plan adds the checklist; the same finished plan sent again
    // does not.
    if (isFinished(plan) && !wasFinished) {
      const id = `plan-checklist-${turnId}`;
      this.#addOnce({ type: 'plan_completed', id, planStartTurnId: startTurnId, steps: plan });
    }
  }

  /** Plans change on their way, but not in all their steps. */
  #findPausedPlan(plan: readonly PlanStep[]): CoworkPlan | undefined {
    // One step with the same words is enough to take up the old plan. With none paused the set is
    // empty and nothing matches.
    const known = new Set(this.#pausedPlan?.steps.map(({ step }) => step));
    return plan.some(({ step }) => known.has(step)) ? this.#pausedPlan : undefined;
  }

  #applyRestoration(status: RestorationStatus, revision: string): void {
    const id = `restoration-${enumName(RestorationStatusSchema, status)}-${revision}`;
    // A repeated event must not touch the progress either, so it ends here and not in #addOnce.
    if (this.#items.has(id)) return;
    switch (status) {
      case RestorationStatus.RESTORATION_STARTED:
        this.#think(id, t('cowork_version_history_restore_initiating'));
        break;
      case RestorationStatus.RESTORATION_IN_PROGRESS:
        this.#think(id, t('cowork_version_history_restoring'));
        break;
      case RestorationStatus.RESTORATION_COMPLETED:
        this.#say(id, t('cowork_version_history_restore_completed'));
        this.#setProgress('idle');
        break;
      case RestorationStatus.RESTORATION_FAILED:
        this.#say(id, t('cowork_version_history_restore_failed'));
        this.#setProgress('idle');
        break;
    }
  }

  /** The agent has said something since the user did. */
  #hasAnswered(): boolean {
    // Places decide: a user message at 0 and an answer at 1 give true. With neither, -1 > -1 is
    // false. Notices from #say count as answers, being of the same type.
    const types = Array.from(this.#items.values(), ({ type }) => type);
    return types.lastIndexOf('agentMessage') > types.lastIndexOf('userMessage');
  }

  #think(id: string, text: string): void {
    this.#addOnce({ type: 'reasoning', id, summary: [], content: [text] });
    this.#setProgress('thinking');
  }

  #say(id: string, text: string): void {
    this.#addOnce({ type: 'agentMessage', id, text, phase: null, memoryCitation: null });
  }

  #addOnce(item: CoworkItem): void {
    if (!this.#items.has(item.id)) this.#items.set(item.id, item);
  }

  #linkToPlan(itemId: string): void {
    const { currentPlan } = this.#fields;
    const stepIndex = currentStepOf(currentPlan?.steps);
    // Work outside a plan, or with no step under way, gets no link.
    if (!currentPlan || stepIndex === undefined) return;
    this.#planStepByItem.set(itemId, { planStartTurnId: currentPlan.startTurnId, stepIndex });
  }

  #freeId(base: string): string {
    let id = base;
    // Counts from 2 until an id is free: base, base-2, base-3.
    for (let count = 2; this.#items.has(id); count += 1) id = `${base}-${count}`;
    return id;
  }

  #setProgress(status: Progress): void {
    // A run of deltas with one status keeps the same object, so turnProgress stays identical from
    // state to state.
    if (this.#progress.status !== status) this.#progress = { status };
  }

  #changed(): void {
    // Cleared first, because followers may read the state while next() is still calling them.
    this.#state = undefined;
    this.#changes.next();
  }
}

/**
 * The type check refuses a status that Progress lacks, and the lookup in #applyNotification needs
 * an entry for each delta method.
 */
const progressOfDeltas = {
  'item/agentMessage/delta': 'generating_response',
  'item/plan/delta': 'generating_plan',
  'item/commandExecution/outputDelta': 'executing_command',
  'item/fileChange/outputDelta': 'applying_file_changes',
  'item/reasoning/textDelta': 'reasoning',
  'item/reasoning/summaryTextDelta': 'reasoning',
  'item/reasoning/summaryPartAdded': 'reasoning',
} as const satisfies Record<string, Progress>;
