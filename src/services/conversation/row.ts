/*
 * Starts the conversation service on the database of the same name and hands leftWork through.
 */
import type { ServiceRow } from '../start-row.ts';
import { startConversationService } from './start-conversation-service.ts';

export const conversationRow: ServiceRow = {
  service: 'conversation',
  level: 'nonFatal',
  start: ({ database, leftWork }) => startConversationService(database('conversation'), leftWork),
};
