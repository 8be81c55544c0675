/** Agents that users build by talking, or in a form. */

export { AgentsTabPanel } from './studio/agents-tab-panel.tsx';
