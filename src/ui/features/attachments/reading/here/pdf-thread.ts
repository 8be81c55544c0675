// Where it finds this one, the library starts no thread of its own.
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';
import { readPdf } from './readers/read-pdf.ts';
import { serveReader } from './serve-reader.ts';

serveReader(readPdf);
