import type { RequestContext } from '../../request-context.ts';
import { fullNameOf } from '../../sample-team.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import { type Project, projects } from '../../workspace/projects.ts';
import { itemsOf, projectsOf } from '../project-material.ts';

export interface ProjectItems {
  project: Project;
  /** Newest first, of the apps that the user has connected. */
  items: WorkspaceItem[];
}

/** What a brief is written from. */
export interface BriefMaterial {
  /** The user's own projects first. */
  projects: ProjectItems[];
  userName: string;
}

export function readMaterial(context: RequestContext): BriefMaterial {
  const own = projectsOf(context.user);
  const all = [...own, ...projects.filter((project) => !own.includes(project))];
  return {
    projects: all
      .map((project) => ({ project, items: itemsOf(project, context) }))
      .filter(({ items }) => items.length > 0),
    userName: fullNameOf(context.user),
  };
}

const hour = 60 * 60_000;

/** "3h ago". In English, and without caring much, as models write it. */
export function tellAge(time: number, now: number): string {
  const hours = Math.max(1, Math.round((now - time) / hour));
  if (hours < 24) return `${hours}h ago`;
  const days = Math.round(hours / 24);
  return days === 1 ? 'yesterday' : `${days} days ago`;
}
