/*
 * Builds one lookup of schema types by full name out of generated file descriptors. The listed
 * files are only starting points: `withDependencies` follows their imports and hands the whole set
 * to `createRegistry`, which takes in the types of the files it is given but not those of their
 * imports. A new schema file that none of the listed ones reaches has to be added to the list.
 */
import { createRegistry, type DescFile, type Registry } from '@bufbuild/protobuf';
import { file_client_metrics_metrics_cache } from './generated/client-metrics/metrics-cache_pb.ts';
import { file_coding_agent_session_events } from './generated/coding-agent/session-events_pb.ts';
import { file_context_engine_agentic_apps } from './generated/context-engine/agentic-apps_pb.ts';
import { file_context_engine_answer_handler_config } from './generated/context-engine/answer-handler-config_pb.ts';
import { file_context_engine_assist_api } from './generated/context-engine/assist-api_pb.ts';
import { file_context_engine_conversations } from './generated/context-engine/conversations_pb.ts';
import { file_context_engine_statement_engine } from './generated/context-engine/statement-engine_pb.ts';
import { file_context_engine_stored_conversations } from './generated/context-engine/stored-conversations_pb.ts';
import { file_persistent_store_persistent_store } from './generated/persistent-store/persistent-store_pb.ts';
import { file_vesk_agent_platform_runtime } from './generated/vesk/agent-platform/runtime_pb.ts';
import { file_vesk_client_context } from './generated/vesk/client-context_pb.ts';

/**
 * Every message, enumeration and service by its full name, such as "vesk.ConnectorType".
 * Loads all schemas: code that knows which message it handles imports that message instead.
 */
export const schemaRegistry: Registry = createRegistry(
  ...withDependencies([
    file_client_metrics_metrics_cache,
    file_coding_agent_session_events,
    file_context_engine_agentic_apps,
    file_context_engine_answer_handler_config,
    file_context_engine_assist_api,
    file_context_engine_conversations,
    file_context_engine_statement_engine,
    file_context_engine_stored_conversations,
    file_persistent_store_persistent_store,
    file_vesk_agent_platform_runtime,
    file_vesk_client_context,
  ]),
);

/**
 * Depth first, with one set shared by the whole recursion, which is why the result of the inner
 * call can be ignored. If A and B both import C, the list [A, B] gives A, C, B, and C is walked
 * once.
 */
function withDependencies(
  files: readonly DescFile[],
  found: Set<DescFile> = new Set(),
): Set<DescFile> {
  for (const file of files) {
    if (!found.has(file)) {
      found.add(file);
      withDependencies(file.dependencies, found);
    }
  }
  return found;
}
