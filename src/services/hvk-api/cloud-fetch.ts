import { patientFetch } from '#api/patient-fetch.ts';
import { timedFetch } from '#api/timed-fetch.ts';
import { buildSettings } from '#runtime/build-settings.ts';

/**
 * A `fetch` that gives the cloud so many milliseconds for the head of its answer, and more when
 * there is much to send. A connection that falls silent in the middle of an answer ends, too.
 */
export function cloudFetch(timeLimitMs: number): typeof fetch {
  const { routeTimeLimitFactor, slowestUpload } = buildSettings;
  return (input, init) => {
    const uploadMs = (bodySize(init?.body) / slowestUpload) * 1000;
    return timedFetch(timeLimitMs * routeTimeLimitFactor + uploadMs, patientFetch)(input, init);
  };
}

function bodySize(body: BodyInit | null | undefined): number {
  if (typeof body === 'string') return body.length;
  if (body instanceof Blob) return body.size;
  return body instanceof ArrayBuffer || ArrayBuffer.isView(body) ? body.byteLength : 0;
}
