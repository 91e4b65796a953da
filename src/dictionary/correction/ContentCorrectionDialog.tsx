/*
 * Shows the correction form in a bottom sheet: chips for the error types, a text of limited
 * length, and a footer with the error and the submit button. The form is controlled from outside:
 * what is chosen, typed, pending or failed comes in as props, and each touch goes out through a
 * callback. The kind selects the title, the types on offer and the placeholder. While a report is
 * pending, the chips, the text field, the button and dragging the sheet away are all switched off.
 */
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import {
  CONTENT_CORRECTION_ERROR_TYPE_LABELS,
  type ContentCorrectionErrorType,
  type ContentCorrectionKind,
  QUESTION_CONTENT_CORRECTION_ERROR_TYPES,
  WORD_CONTENT_CORRECTION_ERROR_TYPES,
} from '@/contracts';
import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { AppButton } from '@/ui/AppButton';
import { describeSelection } from '@/ui/describeSelection';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Notice } from '@/ui/status/Notice';
import { CONTENT_CORRECTION_DETAIL_LIMIT } from './contentCorrections';

/** What `useContentCorrection` hands over. */
export type ContentCorrectionDialogProps = {
  visible: boolean;
  /**
   * Must be a key of FORMS.
   */
  kind: ContentCorrectionKind;
  /**
   * An empty string leaves the line out; a long one is cut after two lines.
   */
  preview: string;
  /**
   * Only membership counts here, so the order of the types does not change how the chips look. A
   * type that the form does not offer gets no chip, even if it is selected.
   */
  selectedTypes: ContentCorrectionErrorType[];
  /**
   * The counter shows its length in UTF-16 units: «дом» reads 3/500, and one 😀 adds 2. Spaces at
   * the ends count here, although validateContentCorrectionForm trims them before it measures.
   */
  detailText: string;
  /**
   * Stands above the submit button, in the fixed footer, so it stays in view while the form
   * scrolls. Absent or empty, it takes no room.
   */
  errorMessage?: string;
  /**
   * Also changes the button's label, which is the sign that the report is on its way.
   */
  isPending: boolean;
  /**
   * Called for choosing and for dropping alike; the owner has to tell from its own list which of
   * the two is meant.
   */
  onToggleType: (type: ContentCorrectionErrorType) => void;
  onDetailTextChange: (text: string) => void;
  /**
   * The button is disabled only while a report is pending. An incomplete form calls this too, so
   * the owner must check the types and the text before sending.
   */
  onSubmit: () => void;
  onClose: () => void;
};

/**
 * What differs between the kinds; the layout is shared. A new kind needs an entry here, as the
 * dialog reads its title and types without a fallback.
 */
const FORMS = {
  word: {
    title: '内容纠错',
    types: WORD_CONTENT_CORRECTION_ERROR_TYPES,
    placeholder: '请说明内容问题和建议修改方式…',
  },
  question: {
    title: '题目纠错',
    types: QUESTION_CONTENT_CORRECTION_ERROR_TYPES,
    placeholder: '请说明题目或材料的问题…',
  },
} as const;

export function ContentCorrectionDialog({
  visible,
  kind,
  preview,
  selectedTypes,
  detailText,
  errorMessage,
  isPending,
  onToggleType,
  onDetailTextChange,
  onSubmit,
  onClose,
}: ContentCorrectionDialogProps) {
  // The footer is fixed at the lower edge of the sheet, so the device's inset is added to its own
  // padding. Without it the button could lie under the system's home indicator.
  const { bottom } = useSafeAreaInsets();
  const form = FORMS[kind];
  return (
    <AppBottomSheet
      label={form.title}
      visible={visible}
      onClose={onClose}
      // A report on its way keeps its form, and a sheet that was dragged away would not come back.
      enablePanDownToClose={!isPending}
      snapPoints={['82%']}
      backgroundColor={colors.foam}
      contentContainerStyle={styles.content}
      fixedFooter={
        <View style={[styles.footer, { paddingBottom: bottom + spacing.card }]}>
          {errorMessage ? <Notice text={errorMessage} /> : null}
          <AppButton label={isPending ? '提交中…' : '提交纠错'} disabled={isPending} onPress={onSubmit} />
        </View>
      }
    >
      <View style={styles.head}>
        <Heading style={styles.title}>{form.title}</Heading>
        {preview ? (
          <Text numberOfLines={2} style={styles.preview}>
            {preview}
          </Text>
        ) : null}
      </View>

      <View style={styles.field}>
        <Text style={styles.label}>错误类型</Text>
        <View style={styles.chips}>
          {form.types.map((type) => (
            <TypeChip
              key={type}
              type={type}
              isSelected={selectedTypes.includes(type)}
              disabled={isPending}
              onPress={() => onToggleType(type)}
            />
          ))}
        </View>
      </View>

      <View style={styles.field}>
        <View style={styles.labelRow}>
          <Text style={styles.label}>详细说明</Text>
          <Text style={styles.counter}>{`${detailText.length}/${CONTENT_CORRECTION_DETAIL_LIMIT}`}</Text>
        </View>
        <TextInput
          aria-label="详细说明"
          multiline
          maxLength={CONTENT_CORRECTION_DETAIL_LIMIT}
          editable={!isPending}
          value={detailText}
          onChangeText={onDetailTextChange}
          placeholder={form.placeholder}
          placeholderTextColor={colors.espressoSoft}
          style={styles.input}
        />
      </View>
    </AppBottomSheet>
  );
}

/**
 * The chip gets its state from the dialog and keeps none. After a press it looks the same until
 * the owner passes down a new selection.
 */
type TypeChipProps = {
  type: ContentCorrectionErrorType;
  isSelected: boolean;
  /**
   * Blocks the press and dims the chip, but a selected chip keeps its colours, so the choice can
   * still be read while the report is sent.
   */
  disabled: boolean;
  onPress: () => void;
};

function TypeChip({ type, isSelected, disabled, onPress }: TypeChipProps) {
  // The touch area reaches 2 beyond the chip above and below, 4 in all. Wrapped rows stand
  // `spacing.group` apart, so more than half of that gap would make neighbouring rows overlap. In
  // the style list later entries win: the selected look replaces border and background, and the
  // pressed look comes last.
  return (
    <Pressable
      role="button"
      {...describeSelection(isSelected)}
      disabled={disabled}
      hitSlop={{ top: 2, bottom: 2 }}
      onPress={onPress}
      style={({ pressed }) => [
        styles.chip,
        isSelected && styles.selectedChip,
        disabled && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      <Text style={[styles.chipLabel, isSelected && styles.selectedChipLabel]}>
        {CONTENT_CORRECTION_ERROR_TYPE_LABELS[type]}
      </Text>
    </Pressable>
  );
}

/**
 * Tabular figures give the counter's digits one width, so the number does not jitter while the
 * learner types. `textAlignVertical` makes Android start the text at the top of the tall input
 * instead of its middle.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.section },
  /** Leaves room for the sheet's close button. */
  head: { gap: spacing.inline, paddingRight: 44 },
  title: { ...typography.pageTitle, fontWeight: '800', color: colors.greenHouse },
  preview: { ...typography.body, color: colors.espressoSoft },
  field: { gap: spacing.group },
  labelRow: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
  label: { ...typography.cardTitle, fontWeight: '700', color: colors.espresso },
  counter: { ...typography.micro, color: colors.espressoSoft, fontVariant: ['tabular-nums'] },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.group },
  chip: {
    justifyContent: 'center',
    minHeight: controlSizes.secondary,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    backgroundColor: colors.foam,
  },
  selectedChip: { borderColor: colors.greenQuiet, backgroundColor: colors.greenMist },
  chipLabel: { ...typography.body, color: colors.espresso },
  selectedChipLabel: { color: colors.greenDeep, fontWeight: '700' },
  disabled: { opacity: 0.58 },
  pressed: pressedLooks.sunk,
  input: {
    minHeight: 132,
    padding: spacing.card,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    backgroundColor: colors.neutralCool,
    color: colors.espresso,
    // Browsers zoom into a field whose text is smaller.
    fontSize: 16,
    lineHeight: 24,
    textAlignVertical: 'top',
  },
  footer: {
    gap: spacing.group,
    paddingHorizontal: spacing.page,
    paddingTop: spacing.card,
    borderTopWidth: 1,
    borderTopColor: colors.clayLine,
    backgroundColor: colors.foam,
  },
});
