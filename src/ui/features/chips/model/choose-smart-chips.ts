import { buildSmartChips, buildWritePrompts } from './build-smart-chips.ts';
import { type SmartChipKind, smartChipKinds } from './chip-kinds.ts';
import {
  connectorlessPrompts,
  curatedPrompts,
  firstDayKinds,
  firstWeekKinds,
} from './curated-prompts.ts';
import type { GroupedPrompts, SmartChip } from './smart-chip.ts';

/** How long the user has known the product: a day, a week, or longer. */
export type NuxPhase = 'day0' | 'day1_6' | 'day7plus';

export interface ChipChoice {
  /** Undefined until it is known. */
  phase: NuxPhase | undefined;
  /** How many chips there is room for. */
  maxChips: number;
  /** Of the user's own questions. */
  grouped: GroupedPrompts;
  /** The user is new and has no apps connected. */
  isConnectorless: boolean;
}

/** What the start page offers. */
export function chooseSmartChips({
  phase,
  maxChips,
  grouped,
  isConnectorless,
}: ChipChoice): readonly SmartChip[] {
  if (maxChips === 0 || !phase) return [];
  if (phase !== 'day7plus') {
    if (isConnectorless) return curated(smartChipKinds, connectorlessPrompts);
    return curated(phase === 'day0' ? firstDayKinds : firstWeekKinds);
  }
  if (smartChipKinds.every((kind) => grouped[kind].length === 0)) {
    return curated(firstDayKinds).slice(0, maxChips);
  }
  const chips = buildSmartChips({
    ...grouped,
    write: buildWritePrompts(grouped),
    organize: curatedPrompts.organize,
  });
  const fullest = chips.toSorted((a, b) => b.prompts.length - a.prompts.length).slice(0, maxChips);
  return chips.filter((chip) => fullest.includes(chip));
}

function curated(
  kinds: readonly SmartChipKind[],
  prompts: Partial<GroupedPrompts> = curatedPrompts,
): SmartChip[] {
  return kinds.flatMap((id) => (prompts[id] ? [{ id, prompts: prompts[id] }] : []));
}
