import type { MediaEdit } from '#api/records/media-edit.ts';
import type { TimeRange } from '../state/current-file.ts';

export interface EditState extends MediaEdit {
  /** How often the user has turned, mirrored and cropped, for the logs. */
  counts: { rotate: number; flip: number; crop?: number };
}

export interface EditHistory {
  /** The oldest state comes first. */
  undoStates: readonly EditState[];
  currentState: EditState;
  /** The next state comes first. */
  redoStates: readonly EditState[];
}

/** Begins with the part that the file is about, if it's about one. */
export function createInitialEditState(duration: number, timeRange?: TimeRange): EditState {
  const { start, end } = timeRange ?? { start: 0, end: 0 };
  return {
    trim: { start, end: Math.min(end || duration, duration) },
    rotate: 0,
    horizontalFlip: false,
    counts: { rotate: 0, flip: 0 },
  };
}

export function beginHistory(currentState: EditState): EditHistory {
  return { undoStates: [], currentState, redoStates: [] };
}

export function changeEdit(
  { undoStates, currentState }: EditHistory,
  change: (state: EditState) => EditState,
): EditHistory {
  return { ...beginHistory(change(currentState)), undoStates: [...undoStates, currentState] };
}

export function undoEdit(history: EditHistory): EditHistory {
  const last = history.undoStates.at(-1);
  if (!last) return history;
  return {
    undoStates: history.undoStates.slice(0, -1),
    currentState: last,
    redoStates: [history.currentState, ...history.redoStates],
  };
}

export function redoEdit(history: EditHistory): EditHistory {
  const [next, ...redoStates] = history.redoStates;
  if (!next) return history;
  return {
    undoStates: [...history.undoStates, history.currentState],
    currentState: next,
    redoStates,
  };
}

/** In a mirrored picture the other way round is clockwise. */
export function rotateEdit(state: EditState, isClockwise: boolean): EditState {
  const angle = isClockwise !== state.horizontalFlip ? 90 : 270;
  const { rotate } = state.counts;
  return { ...turn(state, angle), counts: { ...state.counts, rotate: rotate + 1 } };
}

export function rotateBy(isClockwise: boolean): (history: EditHistory) => EditHistory {
  return (history) => changeEdit(history, (state) => rotateEdit(state, isClockwise));
}

/** Upside down is mirrored and turned by half. */
export function flipEdit(state: EditState, direction: 'horizontal' | 'vertical'): EditState {
  const turned = direction === 'vertical' ? turn(state, 180) : state;
  const counts = { ...state.counts, flip: state.counts.flip + 1 };
  return { ...turned, horizontalFlip: !state.horizontalFlip, counts };
}

const angles = [0, 90, 180, 270] as const;

function turn(state: EditState, degrees: number): EditState {
  return { ...state, rotate: angles[((state.rotate + degrees) % 360) / 90] ?? 0 };
}
