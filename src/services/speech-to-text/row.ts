/*
 * Describes how the speech-to-text service is started, with `nonFatal` as its level.
 */
import type { ServiceRow } from '../start-row.ts';
import { startSpeechToTextService } from './start-speech-to-text-service.ts';

export const speechToTextRow: ServiceRow = {
  service: 'speech-to-text',
  level: 'nonFatal',
  start: startSpeechToTextService,
};
