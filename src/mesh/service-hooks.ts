import { isObservable, type Observable, tap } from 'rxjs';

/** What others learn of the services of a process. Hooks run within the calls that they follow. */
export interface ServiceRuntimeHooks {
  readonly errorHooks?: {
    readonly fatalErrorReporterHook?: ErrorReporterHook;
    readonly nonFatalErrorReporterHook?: ErrorReporterHook;
    readonly logOnlyErrorReporterHook?: ErrorReporterHook;
  };
  readonly loggingHooks?: {
    readonly onServiceApiCall?: ApiCallHook;
  };
}

/** Gets the path of the method joined with dots, and the same id on both sides of a call. */
export type ApiCallHook = (
  service: string,
  api: string,
  requestId: string,
  context: ApiCallContext,
  phase: ApiCallPhase,
) => void;

export type ErrorReporterHook = (error: Error, message: string) => void;

/** Who reports: the calling process, the offering one, or the service itself. */
export type ApiCallContext = 'consumer' | 'provider' | 'service_impl';

export type ApiCallPhase = 'start' | 'value' | 'error' | 'finalized';

/** Reports how a stream goes on. */
export function watchStream<Value>(
  values$: Observable<Value>,
  report: (phase: ApiCallPhase) => void,
): Observable<Value> {
  return values$.pipe(
    tap({
      next: () => report('value'),
      error: () => report('error'),
      finalize: () => report('finalized'),
    }),
  );
}

/** Runs a method and reports it, whether it answers with a stream, a promise or a plain value. */
export function watchMethod(run: () => unknown, report: (phase: ApiCallPhase) => void): unknown {
  const end = (phase: ApiCallPhase) => {
    report(phase);
    report('finalized');
  };
  const fail = (error: unknown) => {
    end('error');
    throw error;
  };
  report('start');
  let result: unknown;
  try {
    result = run();
  } catch (error) {
    return fail(error);
  }
  if (isObservable(result)) return watchStream(result, report);
  if (result instanceof Promise) {
    return result.then((value: unknown) => {
      end('value');
      return value;
    }, fail);
  }
  end('value');
  return result;
}
