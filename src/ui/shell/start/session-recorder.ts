// Larger than all else of the crash client: this module becomes a file of its own.
export { replayIntegration } from '@sentry/browser';
