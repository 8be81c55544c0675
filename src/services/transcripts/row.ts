/*
 * Starts the transcripts service at the nonFatal level, without any arguments.
 */
import type { ServiceRow } from '../start-row.ts';
import { startTranscriptsService } from './start-transcripts-service.ts';

export const transcriptsRow: ServiceRow = {
  service: 'transcripts',
  level: 'nonFatal',
  start: startTranscriptsService,
};
