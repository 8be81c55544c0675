/** A web request on its way to the page that makes it. */
export interface FetchRequestRecord
  extends Pick<
    Request,
    'url' | 'method' | 'mode' | 'credentials' | 'cache' | 'redirect' | 'referrer' | 'integrity'
  > {
  headers: Record<string, string>;
  body: Uint8Array<ArrayBuffer> | undefined;
}

export interface FetchResponseRecord
  extends Pick<Response, 'status' | 'statusText' | 'type' | 'url' | 'redirected'> {
  headers: Record<string, string>;
  body: Uint8Array<ArrayBuffer>;
}
