/*
 * Wires the comments service to its API, its own storage for unsent comments and the place that
 * keeps refused texts.
 */
import { getp } from '#mesh/services.ts';
import type { ServiceRow } from '../start-row.ts';
import { startCommentsService } from './start-comments-service.ts';

export const commentsRow: ServiceRow = {
  service: 'comments2',
  level: 'nonFatal',
  start: ({ database, leftWork }) =>
    startCommentsService({
      api: getp('hvk-api'),
      unsent: database('unsent-comments'),
      leftWork,
      // Looked up at each call, not at the start.
      getAccount: () => getp('vesk-auth').getCurrentAccount(),
      keepRefusedText: (text) => getp('stack-refused-texts').noteRefusedText(text),
    }),
};
