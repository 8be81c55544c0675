import { checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';

/** What applications report about themselves. The newest of each kind can be read back. */
export const telemetry: CloudPart = {
  routes: {
    veskSettingsLog: ({ messages }, context) => {
      checkArgument(Array.isArray(messages), 'messages must be a list');
      keep('log-line', messages, context);
      return {};
    },

    clientMetricsRecord: (report, context) => {
      keep('metrics-report', [report], context);
      const { known_namespaces: namespaces } = report;
      return {
        reporting_configs: (Array.isArray(namespaces) ? namespaces : []).map((name) => ({
          metric_namespace: String(name),
        })),
        publication_interval_seconds: 60,
        max_scopes_per_request: 100,
        stop_publication_for_seconds: 0,
        debug_infos: [],
      };
    },

    qepEventLoggingLogEvents: ({ event_entries }, context) => {
      checkArgument(Array.isArray(event_entries), 'event_entries must be a list');
      keep('event', event_entries, context);
      return {};
    },

    mobileLoggingFeedback: (feedback, context) => {
      keep('feedback', [feedback], context);
      const { store } = context;
      return { jira_issue_info: { issue_key: `VESK-${store.nextRevision()}` } };
    },

    /** Flags of another service, which has none of its own here. */
    quenmarServicerGetAssignments: () => ({ assignments: [] }),
  },
};

/** Some of it comes before anyone has signed in. */
function keep(kind: string, values: readonly unknown[], context: RequestContext): void {
  const { store, isSignedIn } = context;
  store.records(kind, isSignedIn ? context.user.accountId : '').append(values);
}
