/*
 * Starts the gallery page and keeps its look in step with the address.
 */
import { useState } from 'react';
import { createRoot } from 'react-dom/client';
import '../theme/base-styles.ts';
import { Gallery, type Look, looks } from './gallery.tsx';

const root = document.getElementById('root');
if (root) createRoot(root).render(<Page />);

/** The address names the look: `?theme=vis2023&mode=dark`. */
function Page() {
  // Passed uncalled, so the address is read for the first render alone.
  const [look, setLook] = useState(lookOfAddress);

  function choose(next: Look) {
    // Starting from the full address keeps its anchor and other parameters.
    const address = new URL(location.href);
    address.searchParams.set('theme', next.theme);
    address.searchParams.set('mode', next.mode);
    history.replaceState(null, '', address);
    setLook(next);
  }

  return <Gallery look={look} onChooseLook={choose} />;
}

/**
 * A missing part comes from the first look: `?mode=dark` gives vis2023 dark. An unknown pair gives
 * the first look whole.
 */
function lookOfAddress(): Look {
  const parameters = new URLSearchParams(location.search);
  const [first = { theme: 'vis2023', mode: 'bright' }] = looks;
  const theme = parameters.get('theme') ?? first.theme;
  const mode = parameters.get('mode') ?? first.mode;
  return looks.find((look) => look.theme === theme && look.mode === mode) ?? first;
}
