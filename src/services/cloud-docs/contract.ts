import type { Tagged } from '#api/records/tagged.ts';

export type CloudDocumentKind = 'scrivo' | 'googledocs';

export interface CloudDocumentOptions {
  /** Everything but HTML is plain text to Google Docs. */
  import_format: Tagged;
  contents?: string;
}

export interface CloudDocument {
  url: string | undefined;
  /** The file's name without its ending. Google Docs doesn't tell. */
  filename?: string;
}

/** Turns what the assistant wrote into documents of the user's cloud. */
export interface CloudDocsService {
  /** Gives back a kind that it doesn't know, and creates nothing. */
  createDoc<Kind extends string>(
    kind: Kind,
    title: string,
    options?: CloudDocumentOptions,
  ): Promise<Kind extends CloudDocumentKind ? CloudDocument : Kind>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'cloud-docs': CloudDocsService;
  }
}
