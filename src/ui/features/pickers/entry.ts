/** Who answers in a chat, by which model, and what they may do for it. */

export {
  type AgentOption,
  agentIgnoresModel,
  useAgentOptions,
} from './choices/agent-options.ts';
export { useAgentPicker } from './choices/use-agent-picker.ts';
export { useModelPicker } from './choices/use-model-picker.ts';
export { useWebSearchToggle } from './choices/use-web-search-toggle.ts';
export { ChatControls, type ChatControlsProps } from './menu/chat-controls.tsx';
export { ChatControlsMenu, type ChatControlsMenuProps } from './menu/chat-controls-menu.tsx';
