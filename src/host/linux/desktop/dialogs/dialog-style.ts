import { panelStyle } from '../panels/panel-style.ts';

/** What all dialogs look like. */
export const dialogStyle = `${panelStyle}
main {
  display: flex;
  flex-direction: column;
  gap: 8px;
  max-width: var(--largest-width);
  max-height: var(--largest-height);
  padding: 20px;
  border: 1px solid var(--border);
}
h1 { margin: 0; font-size: 15px; font-weight: 600; overflow-wrap: anywhere; }
p { margin: 0; color: var(--subtle-text); white-space: pre-wrap; overflow-wrap: anywhere; }
footer { display: flex; justify-content: flex-end; gap: 8px; margin-top: 12px; }
button, input {
  font: inherit;
  color: inherit;
  border: 1px solid var(--border);
  border-radius: 6px;
  background: var(--surface);
}
button { min-width: 72px; padding: 5px 12px; }
button:hover { background: var(--hover); }
button:disabled { color: var(--disabled-text); }
button.primary { background: var(--accent); border-color: var(--accent); color: #ffffff; }
button.primary:hover { background: var(--accent-hover); }
:focus-visible { outline: 2px solid var(--focus); outline-offset: 1px; }
`;
