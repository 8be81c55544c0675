/*
 * Creates documents in the user's cloud, by a route that depends on the kind. For a Scrivo
 * document it first makes sure of the folder, then creates the file and reads its final name from
 * the answer; a Google document takes a single call. Errors of the API reach the caller, except
 * for the 409 that tells of a missing folder.
 */
import { getAccountPathContext } from '#api/account-path-context.ts';
import { isApiResponseError } from '#api/api-response-error.ts';
import { getp, provide } from '#mesh/services.ts';
import type { CloudDocsService, CloudDocument, CloudDocumentOptions } from './contract.ts';

const cloud = getp('hvk-api');
const scrivoFolder = '/Scrivo Docs';

export function startCloudDocsService(): Readonly<CloudDocsService> {
  const createDoc = async (kind: string, title: string, options?: CloudDocumentOptions) => {
    if (kind === 'scrivo') return createScrivoDocument(title, options);
    if (kind === 'googledocs') return createGoogleDocument(title, options);
    return kind;
  };
  // The cast is needed because the plain function's result type doesn't depend on `kind`, as the
  // contract's does.
  return provide(
    'cloud-docs',
    { createDoc: createDoc as CloudDocsService['createDoc'] },
    { dependencies: ['hvk-api'] },
  );
}

async function createScrivoDocument(
  title: string,
  options: CloudDocumentOptions = { import_format: { '.tag': 'html' } },
): Promise<CloudDocument> {
  // Has to be finished first, since the document is created inside this folder.
  await ensureFolder();
  const { url, result_path } = await cloud.callApiV2('filesScrivoCreate', {
    path: `${scrivoFolder}/${toFileName(title)}.scrivo`,
    ...options,
  });
  return { url, filename: nameOf(result_path) };
}

/** Another document of that name may have been there: the cloud says what this one is called. */
function nameOf(path = ''): string {
  // Takes the last part of the path up to its first `.scrivo`, and allows a second ending after a
  // number: `/Scrivo Docs/Plan (1).scrivo` and `/Scrivo Docs/Plan.scrivo (1).scrivo` give `Plan
  // (1)` and `Plan`. A missing path counts as empty and throws below.
  const name = /^\/(?:.*\/)?([^/]*?)\.scrivo(?:[^/]*\.scrivo)?$/.exec(path)?.[1];
  if (name === undefined) throw new Error(`Path ${path} does not match scrivo path format.`);
  return name;
}

/** A title comes from a draft. Its slashes must not lead to other folders. */
function toFileName(title: string): string {
  return title.replaceAll(/[/\\]/g, '-');
}

async function ensureFolder(): Promise<void> {
  const { homePath } = await getAccountPathContext();
  try {
    await cloud.callApiV2('filesGetFileInfo', {
      file: { '.tag': 'fq_path', fq_path: `${homePath}${scrivoFolder}` },
    });
  } catch (error) {
    // Any other failure says nothing about whether the folder exists, so it goes on to the caller.
    if (!isApiResponseError(error) || error.status !== 409) throw error;
    // Under another name the folder would be of no use, because the document's path is fixed.
    await cloud.callApiV2('filesCreateFolderV2', { path: scrivoFolder, autorename: false });
  }
}

async function createGoogleDocument(
  title: string,
  options?: CloudDocumentOptions,
): Promise<CloudDocument> {
  // Without options the content is undefined and the type plain text, unlike Scrivo documents,
  // which default to HTML.
  const { doc_url: url } = await cloud.callApiV2('contextEngineAssistApiSaveDocument', {
    content: options?.contents,
    title,
    destination: { '.tag': 'google_docs' },
    content_type: options?.import_format['.tag'] === 'html' ? 'text/html' : 'text/plain',
  });
  return { url };
}
