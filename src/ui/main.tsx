/*
 * Loads the base styles, starts the renderer without waiting for it, then sets the handlers for
 * errors that nothing else caught.
 */
import '#ui/design/theme/base-styles.ts';
import { handleUnhandledRejection, handleWindowError } from './shell/start/last-resort-handlers.ts';
import { startRenderer } from './shell/start/start-renderer.tsx';

void startRenderer();
addEventListener('unhandledrejection', handleUnhandledRejection);
window.onerror = handleWindowError;
