/** In the colours of the application, so that signing in feels like a part of it. */
export const pageStyle = `
:root {
  color-scheme: light dark;
  --page: light-dark(#f7f6f5, #1a1917);
  --card: light-dark(#ffffff, #242321);
  --border: light-dark(#e3e1de, #42403d);
  --text: light-dark(#1e1d1b, #f3f2f0);
  --quiet-text: light-dark(#65625d, #b3b0ab);
  --accent: light-dark(#365ed6, #83a8ff);
  --accent-fill: light-dark(#365ed6, #426ce5);
  --accent-soft: light-dark(#f3f7fe, #262b3a);
}
* { box-sizing: border-box; margin: 0; }
body {
  min-height: 100vh;
  display: grid;
  place-items: center;
  padding: 24px;
  background: var(--page);
  color: var(--text);
  font: 14px/20px "Inter Variable", Inter, system-ui, sans-serif;
}
main {
  width: min(420px, 100%);
  padding: 32px;
  border: 1px solid var(--border);
  border-radius: 16px;
  background: var(--card);
  box-shadow: 0 8px 32px rgb(0 0 0 / 6%);
}
h1 { margin-bottom: 20px; font-size: 20px; line-height: 28px; font-weight: 600; }
p { margin-top: 16px; color: var(--quiet-text); }
a { color: var(--accent); }
fieldset { padding: 0; border: 0; display: grid; gap: 4px; }
legend { margin-bottom: 8px; padding: 0; color: var(--quiet-text); }
label {
  position: relative;
  display: flex;
  align-items: center;
  gap: 12px;
  padding: 8px 12px;
  border: 1px solid transparent;
  border-radius: 8px;
  cursor: pointer;
}
label:hover { background: var(--page); }
label:has(:checked) { border-color: var(--accent); background: var(--accent-soft); }
label:has(:focus-visible), button:focus-visible, a:focus-visible {
  outline: 2px solid var(--accent);
  outline-offset: 2px;
}
input { position: absolute; opacity: 0; }
small { white-space: nowrap; color: var(--quiet-text); font-size: 12px; line-height: 16px; }
.picture {
  flex: none;
  width: 32px;
  height: 32px;
  display: grid;
  place-items: center;
  border-radius: 50%;
  background: var(--border);
  font-size: 12px;
  font-weight: 600;
}
label:has(:checked) .picture { background: var(--accent-fill); color: #ffffff; }
.person { flex: 1; display: grid; }
.person strong { font-weight: 500; }
.decision { display: flex; flex-direction: row-reverse; gap: 8px; margin-top: 24px; }
button {
  padding: 8px 16px;
  border: 1px solid var(--border);
  border-radius: 8px;
  background: transparent;
  color: inherit;
  font: inherit;
  font-weight: 500;
  cursor: pointer;
}
button:hover { background: var(--page); }
.primary { border-color: transparent; background: var(--accent-fill); color: #ffffff; }
.primary:hover { background: #2d50b9; }
.decided { outline: none; }
main:has(.text) { width: min(720px, 100%); }
hr { margin-top: 24px; border: 0; border-top: 1px solid var(--border); }
.text { overflow-wrap: anywhere; }
.text > * { margin: 16px 0 0; }
.text :is(h1, h2, h3, h4) { font-size: 16px; line-height: 24px; font-weight: 600; }
.text :is(ul, ol) { padding-left: 24px; }
.text input { position: static; opacity: 1; }
.text pre { overflow-x: auto; }
.text table { border-collapse: collapse; }
.text caption { text-align: start; }
.text :is(th, td) { padding: 4px 8px; border: 1px solid var(--border); text-align: start; }
[hidden] { display: none; }
`;
