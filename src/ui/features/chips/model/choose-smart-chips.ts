import type { Translate } from '#i18n/i18n.ts';
import { buildSmartChips, buildWritePrompts } from './build-smart-chips.ts';
import { type SmartChipKind, smartChipKinds } from './chip-kinds.ts';
import {
  firstDayKinds,
  firstWeekKinds,
  getConnectorlessPrompts,
  getCuratedPrompts,
} from './curated-prompts.ts';
import type { GroupedPrompts, SmartChip } from './smart-chip.ts';

/** How long the user has known the product: a day, a week, or longer. */
export type NuxPhase = 'day0' | 'day1_6' | 'day7plus';

export interface ChipChoice {
  /** Undefined until the phase is known. */
  phase: NuxPhase | undefined;
  /** How many chips there is room for. */
  maxChips: number;
  /** The user's own questions by kind. */
  grouped: GroupedPrompts;
  /** The user is new and has no apps connected. */
  isConnectorless: boolean;
  t: Translate;
}

/** What the start page offers. */
export function chooseSmartChips({
  phase,
  maxChips,
  grouped,
  isConnectorless,
  t,
}: ChipChoice): readonly SmartChip[] {
  if (maxChips === 0 || !phase) return [];
  if (phase !== 'day7plus' && isConnectorless) {
    return chipsOf(smartChipKinds, getConnectorlessPrompts(t));
  }
  const curated = getCuratedPrompts(t);
  if (phase !== 'day7plus') {
    return chipsOf(phase === 'day0' ? firstDayKinds : firstWeekKinds, curated);
  }
  if (smartChipKinds.every((kind) => grouped[kind].length === 0)) {
    return chipsOf(firstDayKinds, curated).slice(0, maxChips);
  }
  const own = {
    ...grouped,
    write: buildWritePrompts(grouped, curated),
    organize: curated.organize,
  };
  const chips = buildSmartChips(own, curated);
  const fullest = chips.toSorted((a, b) => b.prompts.length - a.prompts.length).slice(0, maxChips);
  return chips.filter((chip) => fullest.includes(chip));
}

function chipsOf(kinds: readonly SmartChipKind[], prompts: Partial<GroupedPrompts>): SmartChip[] {
  return kinds.flatMap((id) => (prompts[id] ? [{ id, prompts: prompts[id] }] : []));
}
