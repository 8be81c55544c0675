/*
 * Declares calls for metrics, feedback, event logs, experiment assignments and updater links as a
 * table keyed by route name. They differ in who may call: metrics need no sign-in, linking an
 * updater needs a user, and others take the app or a user.
 */
import { route } from '#api/route.ts';

const either = 'app, user';

/** What the application reports about itself, and how it learns of experiments and updates. */
export const telemetryRoutes = {
  'client_metrics/record': route<
    Record<string, unknown>,
    {
      reporting_configs: ({ metric_namespace?: string } & Record<string, unknown>)[];
      /**
       * Seconds, while JavaScript timers take milliseconds: 60 here means a timer of 60000.
       */
      publication_interval_seconds: number;
      max_scopes_per_request: number;
      /** A pause that begins now; 0 for none. */
      stop_publication_for_seconds: number;
      debug_infos: string[];
    }
  >({ auth: 'noauth', scope: 'private:account_info.write' }),
  'mobile_logging/feedback': route<
    {
      title: string;
      feedback: string;
      feedback_type: string;
      sys_model: string;
      sys_version: string;
      app_version: string;
      name: string;
      email: string;
      is_internal: boolean;
      screenshot?: unknown;
      growthbook_config?: string;
      jira_project_override?: string;
    },
    { jira_issue_info: { issue_key?: string } }
  >({ auth: either, scope: 'private:settings.write' }),
  'omaha4/link': route<UpdaterLink>({ auth: 'user', scope: 'private:account_info.read' }),
  'omaha4/unlink': route<UpdaterLink>({ auth: 'app', scope: 'private:account_info.read' }),
  'qep_event_logging/log_events': route<{ event_entries: unknown[] }>({
    auth: either,
    scope: 'private:settings.write',
  }),
  'quenmar_servicer/get_assignments': route<
    { features: { feature: string }[] },
    { assignments: { feature: string; variant?: string }[] }
  >({ auth: either, scope: 'account_info.read' }),
};

/**
 * The same body links and unlinks, but unlinking is declared with the app's auth, so it doesn't
 * depend on a signed-in user.
 */
interface UpdaterLink {
  updater_id: string;
  app_id: string;
}
