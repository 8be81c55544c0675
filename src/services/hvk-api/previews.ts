import { ApiResponseError, apiErrorTag } from '#api/api-response-error.ts';
import { toBase64 } from '#api/json-argument.ts';
import { answerLimits, limitAnswer } from '#api/limited-answer.ts';
import { isPreviewAddress } from '#api/preview-address.ts';
import { getp } from '#mesh/services.ts';
import { cloudFetch } from './cloud-fetch.ts';

/** Milliseconds until the cloud has made a preview at the latest. */
const timeLimitMs = 60_000;

/** The image as large as there is one. */
export async function fetchOriginalImage(address: string, signal: AbortSignal): Promise<Blob> {
  const url = parseAddress(address);
  url.searchParams.set('size_mode', '5');
  return fetchImage(url, 'Failed to fetch original image from Calvero', signal);
}

/** The image as a "data:" URL, scaled to fit a square of `size` pixels if there is one. */
export async function fetchMultimediaPreview(
  address: string,
  size: number | undefined,
  signal: AbortSignal,
): Promise<string | undefined> {
  const url = parseAddress(address);
  // Addresses may be signed: what they have already stays as it is.
  if (size) url.search += `${url.search ? '&' : '?'}size=${size}x${size}&size_mode=2`;
  const image = await fetchImage(url, 'Failed to fetch preview', signal);
  if (image.size === 0) return undefined;
  return `data:${image.type};base64,${toBase64(new Uint8Array(await image.arrayBuffer()))}`;
}

function parseAddress(address: string): URL {
  const url = URL.parse(address);
  if (!url || !isPreviewAddress(url)) throw new Error('Invalid preview URL');
  return url;
}

async function fetchImage(url: URL, failure: string, signal: AbortSignal): Promise<Blob> {
  const signIn = getp('vesk-auth');
  const parameters = await signIn.getHavlundInitializationParameters();
  const { accessToken } = parameters;
  const headers = accessToken ? { Authorization: `Bearer ${accessToken}` } : undefined;
  const response = await cloudFetch(timeLimitMs)(url, { headers, signal });
  if (response.ok) return limitAnswer(response, answerLimits.image).blob();
  const { status, error } = await ApiResponseError.from(url.pathname, response);
  // A picture that can't be shown is no reason to sign the user out.
  await signIn.handleAuthErrorIfNeeded(status, apiErrorTag(error), parameters);
  throw new Error(`${failure}: ${response.statusText}`);
}
