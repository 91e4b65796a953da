import { GlassSegmentedControl } from '@/ui/GlassSegmentedControl';
import type { ScenarioDialogueConversationMode } from './dialogueSettings';

const MODES = [
  { label: '自由对话', value: 'free' },
  { label: '情景模式', value: 'scenario' },
] as const;

type ScenarioDialogueModeControlProps = {
  selectedValue: ScenarioDialogueConversationMode;
  /** Also told when the chosen mode is pressed again. */
  onChange: (mode: ScenarioDialogueConversationMode) => void;
};

export function ScenarioDialogueModeControl(control: ScenarioDialogueModeControlProps) {
  return <GlassSegmentedControl items={MODES} {...control} />;
}
