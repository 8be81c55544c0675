import { Code, ConnectError } from '@connectrpc/connect';
import { isRecord } from '#mesh/is-record.ts';

/** What a caller can do about a failed call: only "transient" ones are worth another try. */
export type GrpcErrorCategory = 'transient' | 'cancelled' | 'auth' | 'unknown' | 'permanent';

export interface GrpcErrorClass {
  grpcCode: number;
  /** Such as "Unavailable". */
  grpcCodeName: string;
  category: GrpcErrorCategory;
}

/** Empty when it was no gRPC error. */
export function classifyGrpcError(failure: unknown): GrpcErrorClass | Partial<GrpcErrorClass> {
  if (!isGrpcError(failure)) return {};
  const { code } = failure;
  return { grpcCode: code, grpcCodeName: grpcCodeName(code), category: categoryOf(code) };
}

/** Errors that have come from another process count, too. */
export function isGrpcError(failure: unknown): failure is { code: number; rawMessage: string } {
  if (failure instanceof ConnectError) return true;
  return (
    isRecord(failure) && typeof failure.code === 'number' && typeof failure.rawMessage === 'string'
  );
}

export function grpcCodeName(code: number): string {
  return Code[code] ?? String(code);
}

function categoryOf(code: Code): GrpcErrorCategory {
  switch (code) {
    case Code.Unavailable:
    case Code.Aborted:
    case Code.DeadlineExceeded:
    case Code.ResourceExhausted:
      return 'transient';
    case Code.Canceled:
      return 'cancelled';
    case Code.Unauthenticated:
    case Code.PermissionDenied:
      return 'auth';
    case Code.Unknown:
      return 'unknown';
    default:
      return 'permanent';
  }
}
