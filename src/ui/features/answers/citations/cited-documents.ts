import { createContext } from 'react';
import type { SourceDocument } from '#chat-model/source-document.ts';

/** What the answer around a component cites. */
export const CitedDocuments = createContext<readonly SourceDocument[]>([]);
