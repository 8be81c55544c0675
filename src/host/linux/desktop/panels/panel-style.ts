/**
 * Looks of the host's own windows: those of the application's interface, whose tokens this layer
 * can't import. Windows without a frame have square corners, so the contents have them too.
 */
export const panelStyle = `
:root {
  color-scheme: light dark;
  --surface: light-dark(#ffffff, #1b1916);
  --subtle-surface: light-dark(#f7f6f5, #242321);
  --hover: light-dark(#f2f0ec, #2b2826);
  --text: light-dark(#242321, #f2f0ec);
  --subtle-text: light-dark(#605e5a, #b8b6b2);
  --disabled-text: light-dark(#888682, #888682);
  --border: light-dark(#d6d4d0, #42403d);
  --selection: light-dark(#e7efff, #213c8b);
  --accent: #365ed6;
  --accent-hover: light-dark(#2d50b9, #426ce5);
  --error: light-dark(#c02334, #ff7d7d);
  --focus: #5582ff;
}
* { box-sizing: border-box; }
html, body { height: 100%; margin: 0; }
body {
  background: var(--surface);
  color: var(--text);
  font: 13px/20px 'Inter Variable', Inter, system-ui, 'Noto Sans', sans-serif;
  overflow: hidden;
  user-select: none;
  cursor: default;
}
`;
