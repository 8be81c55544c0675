/*
 * Defines the errors that calls between processes can fail with, and registers those that must
 * keep their class on the way. The static `id` is the key: `serialize` writes it into the record
 * as the name, and `deserialize` looks the class up by it. Registration happens when this module
 * loads, so a process that never imports it gets plain errors with these names.
 */
import { registerErrorClass } from './errors.ts';

/** The answer to a call came from a process or thread that has left in the meantime. */
export class ConnectionLostError extends Error {
  static readonly id = 'ConnectionLostError';
  override readonly name = ConnectionLostError.id;

  constructor(service: string) {
    super(`Lost the connection to "${service}"`);
  }
}

/** No process offered the service within the time limit. */
export class NoConnectionResponseError extends Error {
  static readonly id = 'NoConnectionResponseError';
  override readonly name = NoConnectionResponseError.id;

  constructor(service: string) {
    super(`Did not receive a connection response from "${service}"`);
  }
}

export class ServiceNotFoundError extends Error {
  static readonly id = 'ServiceNotFoundError';
  override readonly name = ServiceNotFoundError.id;

  constructor(service: string) {
    super(`No process offers the service "${service}"`);
  }
}

/**
 * Has no constructor of its own, so whoever throws it supplies the whole message.
 */
export class GraphStateError extends Error {
  static readonly id = 'GraphStateError';
  override readonly name = GraphStateError.id;
}

export class DuplicateService extends Error {
  static readonly id = 'DuplicateService';
  override readonly name = DuplicateService.id;

  constructor(service: string) {
    super(`This process offers the service "${service}" already`);
  }
}

export class ServiceRemovalError extends Error {
  static readonly id = 'ServiceRemovalError';
  override readonly name = ServiceRemovalError.id;

  constructor(service: string) {
    super(`This process doesn't offer the service "${service}"`);
  }
}

// The registry is keyed by `id`, so two classes with the same one would replace each other.
// `NoConnectionResponseError` isn't in it and arrives as a plain `Error` that keeps its name.
registerErrorClass(ServiceNotFoundError);
registerErrorClass(GraphStateError);
registerErrorClass(DuplicateService);
registerErrorClass(ServiceRemovalError);
registerErrorClass(ConnectionLostError);
