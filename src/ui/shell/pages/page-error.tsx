/*
 * Takes the error that the router caught, shows the generic page for it, and reports it in
 * effects, once that page has been drawn.
 */
import { useEffect } from 'react';
import { useLocation, useRouteError } from 'react-router';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { isStackDetailPath } from '#stack-model/stack.ts';
import { tellHostOfBrokenStack } from '../page-layout/host-load-outcome.ts';
import { GenericErrorPage } from './generic-error-page.tsx';

/** In place of a page that failed; the navigation beside it still works. */
export function PageError() {
  const error = useRouteError();
  const { pathname } = useLocation();
  useEffect(() => reportLogOnlyError(ensureErrorObject(error)), [error]);
  // Only a failed stack page concerns the host; a failure on other paths is just reported.
  useEffect(() => {
    if (isStackDetailPath(pathname)) tellHostOfBrokenStack(error);
  }, [error, pathname]);
  return <GenericErrorPage />;
}
