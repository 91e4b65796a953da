import Check from 'lucide-react-native/icons/check';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { ScenarioDialogueVoiceOption } from '@/contracts';
import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { SCENARIO_DIALOGUE_PLAYBACK_RATE_OPTIONS } from './dialogueSettings';

type ScenarioDialogueSettingsSheetProps = {
  open: boolean;
  onClose: () => void;
  voiceOptions: ScenarioDialogueVoiceOption[];
  selectedVoice: string;
  onSelectVoice: (voice: string) => void;
  selectedPlaybackRate: number;
  onSelectPlaybackRate: (rate: number) => void;
};

export function ScenarioDialogueSettingsSheet({
  open,
  onClose,
  voiceOptions,
  selectedVoice,
  onSelectVoice,
  selectedPlaybackRate,
  onSelectPlaybackRate,
}: ScenarioDialogueSettingsSheetProps) {
  return (
    <AppBottomSheet
      label="音色与速度设置"
      visible={open}
      onClose={onClose}
      snapPoints={['58%']}
      contentFill
      backgroundColor={colors.ceramic}
      contentContainerStyle={styles.content}
    >
      <Heading style={styles.title}>音色选择</Heading>
      <View style={styles.chips}>
        {voiceOptions.map(({ voice, displayName }) => (
          <SettingsChip
            key={voice}
            label={displayName}
            selected={voice === selectedVoice}
            onPress={() => onSelectVoice(voice)}
          />
        ))}
      </View>
      <Heading style={styles.title}>播放速度</Heading>
      <View style={styles.chips}>
        {SCENARIO_DIALOGUE_PLAYBACK_RATE_OPTIONS.map(({ label, value }) => (
          <SettingsChip
            key={value}
            label={label}
            selected={value === selectedPlaybackRate}
            onPress={() => onSelectPlaybackRate(value)}
          />
        ))}
      </View>
    </AppBottomSheet>
  );
}

type SettingsChipProps = { label: string; selected: boolean; onPress: () => void };

function SettingsChip({ label, selected, onPress }: SettingsChipProps) {
  return (
    <Pressable
      role="button"
      {...describeSelection(selected)}
      onPress={onPress}
      style={({ pressed }) => [styles.chip, selected && styles.selectedChip, pressed && styles.pressed]}
    >
      <Text style={[styles.label, selected && styles.selectedLabel]}>{label}</Text>
      {selected && <Icon glyph={Check} size={16} color={colors.greenQuiet} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.card },
  // The sheet's close button stands at the right of the first one.
  title: { ...typography.sectionTitle, paddingRight: 44, fontWeight: '700', color: colors.greenHouse },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group, marginBottom: spacing.group },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: controlSizes.primary,
    paddingHorizontal: spacing.page,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    backgroundColor: colors.foam,
  },
  selectedChip: { borderColor: colors.greenQuiet, backgroundColor: colors.greenMist },
  pressed: pressedLooks.sunk,
  label: { ...typography.body, fontWeight: '600', color: colors.espresso },
  selectedLabel: { color: colors.greenQuiet },
});
