/** No row: nothing is selected or focused. */
export const noRow = -2;

/** The last row, whichever position that is. */
export const lastRow = -1;

export interface OpenMenu {
  /** Whether a row takes the focus, and which. */
  autoFocus: boolean;
  index: number;
}

export interface CloseOptions {
  /** Gives the focus to the element of `ref`. */
  autoFocus?: boolean;
  ref?: { readonly current: HTMLElement | null } | undefined;
  /** Without the delay that focus moves have otherwise. */
  immediate?: boolean;
}

export interface MenuState {
  open: false | OpenMenu;
  /** What the row that took the focus last stands for. */
  value: unknown;
  /** A close that waits for the end of the present update. */
  performCloseMenu: false | CloseOptions;
  triggeredByKey: boolean;
  /** False from an opening by the space bar until the menu closes: that key clicks as well. */
  shouldTriggerClick: boolean;
  /** The menu itself moves the focus, not the user. */
  isFocusing: boolean;
}

export type MenuAction =
  | { type: 'OPEN'; open: OpenMenu }
  | { type: 'CLOSE' }
  | { type: 'DEFER_CLOSE'; performCloseMenu: CloseOptions }
  | { type: 'RESET_DEFER_CLOSE_MENU' }
  | { type: 'SET_VALUE'; value: unknown }
  | { type: 'SET_SHOULD_TRIGGER_CLICK'; value: boolean }
  | { type: 'RESET_SHOULD_TRIGGER_CLICK' }
  | { type: 'SET_TRIGGERED_BY_KEY'; value: boolean }
  | { type: 'RESET_TRIGGERED_BY_KEY' }
  | { type: 'SET_IS_FOCUSING'; isFocusing: boolean };

export const initialMenuState: MenuState = {
  open: false,
  value: '',
  performCloseMenu: false,
  triggeredByKey: false,
  shouldTriggerClick: true,
  isFocusing: false,
};

export function menuReducer(state: MenuState, action: MenuAction): MenuState {
  switch (action.type) {
    case 'OPEN':
      return { ...state, open: action.open };
    case 'CLOSE':
      return { ...state, open: false, shouldTriggerClick: true, value: undefined };
    case 'DEFER_CLOSE':
      return { ...state, performCloseMenu: action.performCloseMenu };
    case 'RESET_DEFER_CLOSE_MENU':
      return { ...state, performCloseMenu: false };
    case 'SET_VALUE':
      return { ...state, value: action.value };
    case 'SET_SHOULD_TRIGGER_CLICK':
      return { ...state, shouldTriggerClick: action.value };
    case 'RESET_SHOULD_TRIGGER_CLICK':
      return { ...state, shouldTriggerClick: true };
    case 'SET_TRIGGERED_BY_KEY':
      return { ...state, triggeredByKey: action.value };
    case 'RESET_TRIGGERED_BY_KEY':
      return { ...state, triggeredByKey: false };
    case 'SET_IS_FOCUSING':
      return { ...state, isFocusing: action.isFocusing };
    default:
      return state;
  }
}
