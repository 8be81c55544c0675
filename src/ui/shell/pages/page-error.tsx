import { useEffect } from 'react';
import { useRouteError } from 'react-router';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { FailurePage } from './failure-page.tsx';

/** In place of a page that failed; the navigation beside it still works. */
export function PageError() {
  const error = useRouteError();
  useEffect(() => reportLogOnlyError(ensureErrorObject(error)), [error]);
  return <FailurePage />;
}
