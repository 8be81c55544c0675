import { v5 as nameBasedId } from 'uuid';

/**
 * Ids of rows. What users launch is remembered by these, and every process makes them by itself, so
 * a changed namespace or text loses what is remembered.
 */

export const searchRowId = '8692324a-aea3-5f5b-b48d-cd46d888fc05';
export const askRowId = '8692324a-aea3-5f5b-b48d-cd46d888fc06';
export const organizeRowId = '8692324a-aea3-5f5b-b48d-cd46d888fc07';
export const writeRowId = '8692324a-aea3-5f5b-b48d-cd46d888fc08';
export const MATH_RESULT_UUID = 'e2d4d645-401b-4051-9c09-3d2820f80707';

const stacksAndTemplates = 'de19e086-03f2-11ef-bbd8-325096b39f47';

export const stackRowId = (namespaceId = 'stack') => nameBasedId(namespaceId, stacksAndTemplates);
export const stackItemId = named('b0ba8405-b01c-4c4c-b424-b2ad60c0008e');
export const templatePayloadId = named(stacksAndTemplates);
export const tonePayloadId = named('de19e086-03f2-11ef-bbd8-425096b39f42');
/** Made from the id of the document. */
export const draftWithSourceRowId = named('1b871a24-50d5-492e-99b0-da01ff1f5442');
export const skeletonRowId = named('fe19e124-05f3-11ef-bbd3-335096b39f47');
export const recentQueryId = named('7c0e7a52-54ab-4f0d-9f4e-1f0f3a1d9b61');
/** Made from the e-mail address in lower case. */
export const personId = named('92d5e8b1-6c3f-4a07-b1e9-5d40c7f8a263');
/** Made from the whole path, like that of an application. */
export const localFileId = named('3b8f6a0d-92c7-4e51-8a6d-6f2f0c7be914');
export const applicationId = named('e5a1c94b-0d3e-47f2-b8c6-71d9a2f4530c');

function named(namespace: string): (name: string) => string {
  return (name) => nameBasedId(name, namespace);
}
