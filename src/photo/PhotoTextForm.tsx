import type { LucideIcon } from 'lucide-react-native';
import Camera from 'lucide-react-native/icons/camera';
import ClipboardPaste from 'lucide-react-native/icons/clipboard-paste';
import History from 'lucide-react-native/icons/history';
import ImageIcon from 'lucide-react-native/icons/image';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';

import { getClipboardString } from '@/platform/clipboard';
import { useAppToast } from '@/ui/layers/AppToast';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { FittedText } from '@/ui/text/FittedText';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import type { CaptureSource } from './capture/capturedImage';
import { PinnedActionPage } from './PinnedActionPage';
import { PinnedButton } from './PinnedButton';

type PhotoTextFormProps = {
  /** Of the page, and of the button to the camera. */
  title: string;
  history: { label: string; onPress: () => void };
  overline: string;
  heading: string;
  inputTitle: string;
  placeholder: string;
  /** Said after a text was pasted. */
  pastedMessage: string;
  text: string;
  onTextChange: (text: string) => void;
  onCapture: (source: CaptureSource) => void;
  submit: { label: string; isBusy?: boolean; onPress: () => void };
};

/** A text is typed, pasted or photographed. */
export function PhotoTextForm({
  title,
  history,
  overline,
  heading,
  inputTitle,
  placeholder,
  pastedMessage,
  text,
  onTextChange,
  onCapture,
  submit,
}: PhotoTextFormProps) {
  const { showToast } = useAppToast();
  const { length } = text.trim();

  async function pasteText() {
    // Browsers ask before they give it; a refusal leaves nothing to paste.
    const pasted = await getClipboardString().catch(() => '');
    if (!pasted.trim()) return showToast('剪贴板里没有可粘贴的文本。');
    onTextChange(pasted);
    showToast(pastedMessage, { tone: 'success' });
  }

  return (
    <PinnedActionPage
      topBar={
        <TopBar
          title={title}
          actions={[
            {
              key: 'history',
              label: history.label,
              icon: <Icon glyph={History} size={21} color={colors.greenHouse} />,
              onPress: history.onPress,
            },
          ]}
        />
      }
      action={<PinnedButton {...submit} disabled={length === 0} />}
    >
      <View style={styles.introduction}>
        <Text style={styles.overline}>{overline}</Text>
        <Heading style={styles.heading}>{heading}</Heading>
      </View>
      <View style={styles.card}>
        <View style={styles.cardHead}>
          <Heading level={3} style={styles.inputTitle}>
            {inputTitle}
          </Heading>
          <Text style={styles.counter}>{`${length} 字`}</Text>
        </View>
        <TextInput
          multiline
          aria-label={inputTitle}
          placeholder={placeholder}
          placeholderTextColor={colors.muted}
          value={text}
          onChangeText={onTextChange}
          style={styles.input}
        />
        <View style={styles.pills}>
          <Pill icon={ClipboardPaste} label="粘贴文本" onPress={pasteText} />
          <Pill icon={Camera} label={title} onPress={() => onCapture('camera')} />
          <Pill icon={ImageIcon} label="选择图片" onPress={() => onCapture('library')} />
        </View>
      </View>
    </PinnedActionPage>
  );
}

function Pill({ icon, label, onPress }: { icon: LucideIcon; label: string; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [styles.pill, pressed && styles.pressed]}
    >
      <Icon glyph={icon} size={18} color={colors.greenQuiet} />
      <FittedText minimumFontScale={0.85} maxFontSizeMultiplier={1.3} style={styles.pillText}>
        {label}
      </FittedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  introduction: {
    gap: spacing.inline,
    padding: spacing.section,
    backgroundColor: colors.greenHouse,
    borderRadius: radii.card,
  },
  overline: { ...typography.label, color: colors.gold, fontWeight: '700' },
  heading: { ...typography.pageTitle, color: colors.foam, fontWeight: '700' },
  card: { ...cardFrame, flexGrow: 1, gap: spacing.card, padding: spacing.page },
  cardHead: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  inputTitle: { ...typography.cardTitle, flexShrink: 1, color: colors.greenHouse, fontWeight: '700' },
  counter: { ...typography.meta, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  input: {
    flexGrow: 1,
    minHeight: 200,
    padding: spacing.card,
    color: colors.espresso,
    backgroundColor: colors.greenWash,
    borderColor: colors.greenSoft,
    borderRadius: radii.control,
    borderWidth: 1,
    fontSize: 17,
    lineHeight: 26,
    outlineWidth: 0,
    textAlignVertical: 'top',
  },
  pills: { flexDirection: 'row', gap: spacing.group },
  pill: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    minHeight: 44,
    paddingHorizontal: spacing.inline,
    backgroundColor: colors.greenMist,
    borderRadius: radii.full,
  },
  pillText: { ...typography.label, flexShrink: 1, color: colors.greenHouse, fontWeight: '700' },
  pressed: pressedLooks.dimmed,
});
