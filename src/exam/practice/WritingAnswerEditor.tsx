import Check from 'lucide-react-native/icons/check';
import Maximize2 from 'lucide-react-native/icons/maximize-2';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useState } from 'react';
import { Platform, StyleSheet, Text, TextInput } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ContentCorrectionDialog, useContentCorrection } from '@/dictionary';
import { focusTextInput } from '@/platform/focusTextInput';
import { AppButton } from '@/ui/AppButton';
import { colors, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { KeyboardRoom } from '@/ui/layers/KeyboardRoom';
import { TopBar } from '@/ui/TopBar';
import { UNCORRECTED } from '@/ui/uncorrected';
import { FullscreenLayer } from './FullscreenLayer';
import type { QuestionAnswerProps } from './questionKinds';
import { TextAnswerField } from './TextAnswerField';
import { describeWordCount } from './wordCount';

/** An essay: on the page, or on a screen of its own. */
export function WritingAnswerEditor(answer: QuestionAnswerProps) {
  const { question, value, disabled } = answer;
  const [isFullscreen, setIsFullscreen] = useState(false);
  return (
    <TextAnswerField
      {...answer}
      label="你的作文"
      placeholder={PLACEHOLDER}
      minHeight={200}
      action={
        disabled ? null : (
          <AppButton
            size="compact"
            tone="secondary"
            label="全屏写作"
            leftIcon={<Icon glyph={Maximize2} size={16} color={colors.greenHouse} />}
            onPress={() => setIsFullscreen(true)}
          />
        )
      }
    >
      <Text style={styles.count}>{describeWordCount(value?.text ?? '', question)}</Text>
      <FullscreenEditor {...answer} isOpen={isFullscreen} onClose={() => setIsFullscreen(false)} />
    </TextAnswerField>
  );
}

const PLACEHOLDER = '请输入作文…';

/** Behind what is written: with `autoFocus` alone, a browser goes on before it. */
const goOnWriting = (field: TextInput | null) => {
  if (field) focusTextInput(field);
};

type FullscreenEditorProps = QuestionAnswerProps & { isOpen: boolean; onClose: () => void };

/** Every letter goes to the answer at once: to save is only to close. */
function FullscreenEditor({
  question,
  value,
  correctionContext,
  onChange,
  isOpen,
  onClose,
}: FullscreenEditorProps) {
  const { bottom } = useSafeAreaInsets();
  const correction = useContentCorrection();
  const { isPending } = correction;
  const close = () => {
    if (!isPending) onClose();
  };

  function openCorrection() {
    const { contentMode, ...group } = correctionContext;
    correction.open({
      target: { type: 'examPaperGroup', ...group, paperQuestionId: question.id },
      entryMode: 'writingFullscreen',
      contentMode,
      preview: question.prompt,
    });
  }

  return (
    <FullscreenLayer label="全屏写作" isOpen={isOpen} onBack={close}>
      <TopBar
        title="全屏写作"
        onBack={close}
        actions={[
          {
            key: 'save',
            label: '确认保存',
            icon: <Icon glyph={Check} size={20} color={colors.greenQuiet} />,
            onPress: isPending ? undefined : close,
          },
          {
            key: 'content-correction',
            label: '纠错',
            icon: <Icon glyph={TriangleAlert} size={20} color={colors.espresso} />,
            onPress: isPending ? undefined : openCorrection,
          },
        ]}
      />
      <KeyboardRoom bottomInset={bottom}>
        <TextInput
          ref={goOnWriting}
          autoFocus={Platform.OS !== 'web'}
          multiline
          {...UNCORRECTED}
          aria-label="你的作文"
          value={value?.text ?? ''}
          placeholder={PLACEHOLDER}
          placeholderTextColor={colors.espressoSoft}
          onChangeText={(text) => onChange({ text })}
          style={styles.field}
        />
        <Text style={[styles.count, styles.footer, { paddingBottom: bottom + spacing.card }]}>
          {describeWordCount(value?.text ?? '', question)}
        </Text>
      </KeyboardRoom>
      <ContentCorrectionDialog {...correction.dialogProps} />
    </FullscreenLayer>
  );
}

const styles = StyleSheet.create({
  count: { ...typography.meta, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  field: {
    flex: 1,
    padding: spacing.page,
    color: colors.espresso,
    fontSize: 17,
    lineHeight: 28,
    textAlignVertical: 'top',
  },
  footer: {
    paddingHorizontal: spacing.page,
    paddingTop: spacing.card,
    borderTopColor: colors.clayLine,
    borderTopWidth: 1,
  },
});
