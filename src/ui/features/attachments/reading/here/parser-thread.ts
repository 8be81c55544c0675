/*
 * The thread that parseFile starts, which reads files with readFileText.
 */
import { readFileText } from './readers/read-file-text.ts';
import { serveReader } from './serve-reader.ts';

serveReader(readFileText);
