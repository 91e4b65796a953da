/*
 * Shows the sheet where the learner sets the radio's speed and how often each word is read. It
 * holds no draft: a choice goes straight to the parent through onChange, and the mark on the
 * chosen pill moves once the new settings come back as props. Both settings are drawn by the same
 * group, which adds a title to a row of pills.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { colors, spacing, typography } from '@/ui/designTokens';
import { PillChoice } from '@/ui/PillChoice';
import { Heading } from '@/ui/text/Heading';
import { RADIO_PLAYBACK_RATES, RADIO_REPEAT_COUNTS, type RadioSettings } from './radioRules';

type RadioSettingsSheetProps = {
  visible: boolean;
  settings: RadioSettings;
  /**
   * Gets only the field that was chosen, such as a repeat count alone, so the receiver has to
   * merge it into the rest.
   */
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

/**
 * The props are those of PillChoice for the same Value, plus a title. That ties the values, the
 * current one and the callback to one number type, so a rate can't be passed where a count
 * belongs.
 */
type OptionGroupProps<Value extends number> = ComponentProps<typeof PillChoice<Value>> & { title: string };

function OptionGroup<Value extends number>({ title, ...choice }: OptionGroupProps<Value>) {
  // The title is given twice: to the eye as text, and to screen readers as the group's name.
  return (
    <View role="group" aria-label={title} style={styles.group}>
      <Text style={styles.groupTitle}>{title}</Text>
      <PillChoice {...choice} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.card },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '700' },
  body: { ...typography.body, color: colors.espressoSoft },
  group: { gap: spacing.group, paddingTop: spacing.group },
  groupTitle: { ...typography.label, color: colors.greenHouse, fontWeight: '700' },
});
