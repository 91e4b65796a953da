import Camera from 'lucide-react-native/icons/camera';
import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { useEffect, useRef, useState } from 'react';
import { Platform, StyleSheet, TextInput, View } from 'react-native';
import { focusTextInput } from '@/platform/focusTextInput';
import type { DictionarySearchHistoryItem } from '@/storage/dictionarySearchHistory';
import { colors, radii, shadows, spacing } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { UNCORRECTED } from '@/ui/uncorrected';
import { DICTIONARY_SEARCH_MAX_LENGTH, limitDictionarySearchQuery } from './dictionaryQuery';
import { DictionarySearchHistoryPanel } from './DictionarySearchHistoryPanel';

/** A keyboard that rises while a screen still moves in makes both stutter. */
const AUTO_FOCUS_DELAY_MS = 80;

/** A press on a history row takes the focus from the field before it counts as a press. */
const HISTORY_CLOSING_DELAY_MS = 120;

type DictionarySearchInputProps = {
  value: string;
  /** Gets every change, cut to the length of a query. */
  onInput: (text: string) => void;
  /** "hero" is light and has a shadow; the others are plain frames of different heights. */
  variant?: keyof typeof LOOKS;
  placeholder?: string;
  ariaLabel?: string;
  autoFocus?: boolean;
  /** Shown while the field is empty and in use, if `onHistoryPress` is given. */
  historyItems?: DictionarySearchHistoryItem[];
  /** Under the field, or over everything below it. */
  historyPresentation?: 'popover' | 'screen';
  onHistoryPress?: (item: DictionarySearchHistoryItem) => void;
  /** Puts a camera button before the text. */
  onLeadingPress?: () => void;
  leadingLabel?: string;
  searchIconPosition?: 'leading' | 'trailing';
  /** The field was touched, and not merely passed by the keyboard's focus. */
  onPress?: () => void;
  onFocus?: () => void;
  onBlur?: () => void;
  onSubmit?: () => void;
};

/** The one field through which every screen reaches the dictionary. */
export function DictionarySearchInput({
  value,
  onInput,
  variant = 'compact',
  placeholder = '输入俄语单词、短语或中文',
  ariaLabel,
  autoFocus = false,
  historyItems = [],
  historyPresentation = 'popover',
  onHistoryPress,
  onLeadingPress,
  leadingLabel = '拍照识词',
  searchIconPosition = 'leading',
  onPress,
  onFocus,
  onBlur,
  onSubmit,
}: DictionarySearchInputProps) {
  const input = useRef<TextInput>(null);
  const { isInUse, noteFocus, noteBlur } = useLingeringFocus();
  const look = LOOKS[variant];
  const isBlank = value.trim() === '';

  const query = limitDictionarySearchQuery(value);
  const [typedText, setTypedText] = useState('');
  // The pinyin of a last character may reach beyond the limit. Cutting it would end the input of that character.
  const shownText = limitDictionarySearchQuery(typedText) === query ? typedText : query;

  useEffect(() => {
    if (!autoFocus) return;
    const timer = setTimeout(() => {
      if (input.current) focusTextInput(input.current);
    }, AUTO_FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [autoFocus]);

  const isHistoryShown = isInUse && isBlank && historyItems.length > 0 && onHistoryPress !== undefined;
  return (
    <View style={[styles.place, isHistoryShown && styles.raised]}>
      <View style={[styles.frame, look.frame]}>
        {onLeadingPress ? (
          <IconButton
            look="soft"
            size={36}
            glyph={Camera}
            icon={{ size: 22, color: colors.greenQuiet }}
            label={leadingLabel}
            style={styles.camera}
            onPress={onLeadingPress}
          />
        ) : (
          searchIconPosition === 'leading' && <SearchIcon />
        )}
        <TextInput
          ref={input}
          aria-label={ariaLabel}
          autoCapitalize="none"
          {...UNCORRECTED}
          enterKeyHint="search"
          maxLength={DICTIONARY_SEARCH_MAX_LENGTH}
          placeholder={placeholder}
          placeholderTextColor={colors.muted}
          value={shownText}
          onBlur={() => {
            onBlur?.();
            noteBlur();
          }}
          onChangeText={(text) => {
            setTypedText(text);
            onInput(limitDictionarySearchQuery(text));
          }}
          onFocus={() => {
            noteFocus();
            onFocus?.();
            // A phone's screen reader touches a field by the focus alone.
            if (Platform.OS !== 'web') onPress?.();
          }}
          {...(Platform.OS === 'web' && { onClick: onPress })}
          onSubmitEditing={onSubmit}
          style={styles.input}
        />
        {!isBlank && (
          <IconButton
            look="soft"
            glyph={X}
            icon={{ size: 16 }}
            label="清空查询"
            hitSlop={9}
            style={look.clear}
            onPress={() => {
              onInput('');
              input.current?.focus();
            }}
          />
        )}
        {isBlank && !onLeadingPress && searchIconPosition === 'trailing' && <SearchIcon />}
      </View>
      {isHistoryShown && (
        <DictionarySearchHistoryPanel
          items={historyItems}
          presentation={historyPresentation}
          reachToLeft={look.historyReachToLeft}
          onPress={onHistoryPress}
          onFocus={noteFocus}
          onBlur={noteBlur}
        />
      )}
    </View>
  );
}

function SearchIcon() {
  return <Icon glyph={Search} size={19} color={colors.espressoSoft} />;
}

/** In use from the first focus until shortly after the last one has left. */
function useLingeringFocus() {
  const [isInUse, setIsInUse] = useState(false);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(closing.current), []);

  return {
    isInUse,
    noteFocus() {
      clearTimeout(closing.current);
      setIsInUse(true);
    },
    noteBlur() {
      clearTimeout(closing.current);
      closing.current = setTimeout(() => setIsInUse(false), HISTORY_CLOSING_DELAY_MS);
    },
  };
}

const styles = StyleSheet.create({
  place: { flexGrow: 1, flexShrink: 1 },
  raised: { zIndex: 1 },
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.group,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
    backgroundColor: colors.foam,
  },
  camera: { marginLeft: -spacing.group },
  input: {
    flex: 1,
    alignSelf: 'stretch',
    outlineWidth: 0,
    padding: 0,
    color: colors.greenHouse,
    fontSize: 16,
    fontWeight: '500',
  },
});

const LOOKS = {
  hero: {
    frame: { minHeight: 48, borderColor: colors.greenSoft, ...shadows.card },
    clear: { width: 34, height: 26 },
    historyReachToLeft: 0,
  },
  compact: {
    frame: { minHeight: 60 },
    clear: { width: 42, height: 42 },
    historyReachToLeft: 0,
  },
  dense: {
    frame: { minHeight: 52 },
    clear: { width: 38, height: 38 },
    historyReachToLeft: 44,
  },
} as const;
