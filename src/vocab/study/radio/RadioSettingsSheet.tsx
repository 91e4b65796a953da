import { Pressable, StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { RADIO_PLAYBACK_RATES, RADIO_REPEAT_COUNTS, type RadioSettings } from './radioRules';

type RadioSettingsSheetProps = {
  visible: boolean;
  settings: RadioSettings;
  onChange: (changes: Partial<RadioSettings>) => void;
  onClose: () => void;
};

export function RadioSettingsSheet({ visible, settings, onChange, onClose }: RadioSettingsSheetProps) {
  return (
    <AppBottomSheet label="播放设置" visible={visible} onClose={onClose} scroll={false}>
      <View style={styles.content}>
        <Heading style={styles.title}>播放设置</Heading>
        <Text style={styles.body}>调整电台朗读节奏，设置会在当前设备保留。</Text>
        <OptionGroup
          title="播放速率"
          values={RADIO_PLAYBACK_RATES}
          current={settings.playbackRate}
          describe={(rate) => `${rate}x`}
          onSelect={(playbackRate) => onChange({ playbackRate })}
        />
        <OptionGroup
          title="每词次数"
          values={RADIO_REPEAT_COUNTS}
          current={settings.repeatCount}
          describe={(count) => `${count} 次`}
          onSelect={(repeatCount) => onChange({ repeatCount })}
        />
      </View>
    </AppBottomSheet>
  );
}

type OptionGroupProps<Value> = {
  title: string;
  values: readonly Value[];
  current: Value;
  describe: (value: Value) => string;
  onSelect: (value: Value) => void;
};

function OptionGroup<Value extends number>({
  title,
  values,
  current,
  describe,
  onSelect,
}: OptionGroupProps<Value>) {
  return (
    <View role="group" aria-label={title} style={styles.group}>
      <Text style={styles.groupTitle}>{title}</Text>
      <View style={styles.options}>
        {values.map((value) => {
          const isCurrent = value === current;
          return (
            <Pressable
              key={value}
              role="button"
              {...describeSelection(isCurrent)}
              onPress={() => onSelect(value)}
              style={({ pressed }) => [
                styles.option,
                isCurrent && styles.currentOption,
                pressed && styles.pressed,
              ]}
            >
              <Text style={[styles.label, isCurrent && styles.currentLabel]}>{describe(value)}</Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.card },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  body: { ...typography.body, color: colors.espressoSoft },
  group: { gap: spacing.group, paddingTop: spacing.group },
  groupTitle: { ...typography.label, color: colors.greenHouse, fontWeight: '700' },
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group },
  option: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: 56,
    minHeight: controlSizes.primary,
    backgroundColor: colors.foam,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    borderWidth: 1,
  },
  currentOption: { backgroundColor: colors.greenQuiet, borderColor: colors.greenQuiet },
  pressed: pressedLooks.sunk,
  label: { ...typography.body, color: colors.greenHouse, fontVariant: ['tabular-nums'], fontWeight: '600' },
  currentLabel: { color: colors.foam },
});
