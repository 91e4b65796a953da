import Settings from 'lucide-react-native/icons/settings';
import type { ScenarioDialoguePreferences } from '@/storage/scenarioDialoguePreferences';
import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import type { TopBarAction } from '@/ui/TopBar';
import type { ScenarioDialogueScenarioOption } from './dialogueConfig';
import type { ScenarioDialogueConfig } from './dialogueRecords';
import { presentScenarioDialogueVoiceOptions } from './dialogueSettings';
import { ScenarioDialogueScenarioSheet } from './ScenarioDialogueScenarioSheet';
import { ScenarioDialogueSettingsSheet } from './ScenarioDialogueSettingsSheet';

export type DialogueSheet = 'settings' | 'scenario';

/** Opens the choice of voice and speed. */
export function buildSettingsAction(onPress?: () => void): TopBarAction {
  return {
    key: 'settings',
    label: '音色与速度设置',
    icon: <Icon glyph={Settings} size={20} color={colors.greenHouse} />,
    onPress,
  };
}

type DialogueSettingsSheetsProps = {
  open: DialogueSheet | null;
  onClose: () => void;
  config: ScenarioDialogueConfig;
  scenarioOptions: ScenarioDialogueScenarioOption[];
  settings: ScenarioDialoguePreferences;
  /** Of voice and speed, which hold from the next answer on. */
  onChange: (change: Partial<ScenarioDialoguePreferences>) => void;
  onSelectScenario: (change: Pick<ScenarioDialoguePreferences, 'conversationMode' | 'scenarioId'>) => void;
};

/** The choices that a new conversation and a list of old ones both offer. */
export function DialogueSettingsSheets({
  open,
  onClose,
  config,
  scenarioOptions,
  settings,
  onChange,
  onSelectScenario,
}: DialogueSettingsSheetsProps) {
  return (
    <>
      <ScenarioDialogueSettingsSheet
        open={open === 'settings'}
        onClose={onClose}
        voiceOptions={presentScenarioDialogueVoiceOptions(config.voices)}
        selectedVoice={settings.voice}
        onSelectVoice={(voice) => onChange({ voice })}
        selectedPlaybackRate={settings.playbackRate}
        onSelectPlaybackRate={(playbackRate) => onChange({ playbackRate })}
      />
      <ScenarioDialogueScenarioSheet
        open={open === 'scenario'}
        onClose={onClose}
        scenarioOptions={scenarioOptions}
        selectedScenario={settings.scenarioId}
        onSelectScenario={(scenarioId) => {
          onClose();
          onSelectScenario({ conversationMode: 'scenario', scenarioId });
        }}
      />
    </>
  );
}
