import { type ComponentPropsWithRef, type SyntheticEvent, useEffect, useState } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';

const log = tagged('RetryableImage');
const metrics = createMetrics('shared/retryable_image');

export interface RetryableImageProps extends Omit<ComponentPropsWithRef<'img'>, 'src'> {
  src: string;
  maxRetries?: number;
  /** Milliseconds before the first retry… */
  initialRetryDelayMs?: number;
  /** … and by how much each further one takes longer. */
  retryBackoffMultiplier?: number;
  /** Names the place of the image in the metrics. */
  metricsContext?: string;
  /** Called when the last retry has failed. */
  onError?: (event: SyntheticEvent<HTMLImageElement>) => void;
}

/** An image that may not be there yet: it is tried again, and takes its room meanwhile. */
export function RetryableImage(props: RetryableImageProps) {
  // Another address begins anew.
  return <Image key={props.src} {...props} />;
}
RetryableImage.displayName = 'RetryableImage';

function Image({
  src,
  maxRetries = 5,
  initialRetryDelayMs = 500,
  retryBackoffMultiplier = 2,
  metricsContext = 'unspecified',
  alt = '',
  onLoad,
  onError,
  style,
  ...others
}: RetryableImageProps) {
  const [retries, setRetries] = useState(0);
  const [isWaiting, setIsWaiting] = useState(false);
  const [isLoaded, setIsLoaded] = useState(false);
  useEffect(() => {
    if (!isWaiting) return;
    const delay = initialRetryDelayMs * retryBackoffMultiplier ** retries;
    const timer = setTimeout(() => {
      setRetries(retries + 1);
      setIsWaiting(false);
    }, delay);
    return () => clearTimeout(timer);
  }, [isWaiting, retries, initialRetryDelayMs, retryBackoffMultiplier]);

  function recordOutcome(result: 'success' | 'failure') {
    if (retries === 0) return;
    const tags = { context: metricsContext, result, retryCount: retries };
    metrics.recordCountRemote('retry_outcome', 1, tags);
    if (result === 'success') {
      log.infoRemoteNoPii('RetryableImage loaded after retry', tags);
    } else {
      log.errorRemoteNoPii('RetryableImage failed after retries', tags);
    }
  }

  return (
    <img
      {...others}
      // The same address would not be asked for again.
      key={retries}
      src={src}
      alt={alt}
      style={{ ...style, ...(!isLoaded && { visibility: 'hidden' }) }}
      onLoad={(event) => {
        if (!isLoaded) recordOutcome('success');
        setIsLoaded(true);
        onLoad?.(event);
      }}
      onError={(event) => {
        setIsLoaded(false);
        if (retries < maxRetries) {
          setIsWaiting(true);
          return;
        }
        recordOutcome('failure');
        onError?.(event);
      }}
    />
  );
}
