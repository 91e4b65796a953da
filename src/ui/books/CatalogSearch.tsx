import Search from 'lucide-react-native/icons/search';
import { useEffect, useRef, useState } from 'react';
import {
  Animated,
  Pressable,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextStyle,
  View,
} from 'react-native';

import { colors, controlSizes, pressedLooks, radii, typography } from '../designTokens';
import { Icon } from '../Icon';
import { withholdInput } from '../layers/withholdInput';

const FOLDING_MS = 210;
const MAGNIFIER_WIDTH = 44;

/** Folded, the field is as wide as this before it disappears under the magnifier. */
const SMALLEST_FIELD_WIDTH = 50;

export type CatalogSearchProps = {
  /** The screen owns the text. */
  searchValue: string;
  onSearchValueChange: (text: string) => void;
  /** The keyboard's search key, or the magnifier beside the open field. */
  onSearchSubmit: () => void;
  placeholder?: string;
  /** The magnifier's name while the field is open. */
  searchButtonLabel?: string;
  /** An empty field folds into the magnifier and leaves its place to `collapsedTitle`. */
  collapseToSearchButton?: boolean;
  collapsedTitle?: string;
  titleStyle?: StyleProp<TextStyle>;
};

export function CatalogSearch({
  searchValue,
  onSearchValueChange,
  onSearchSubmit,
  placeholder,
  searchButtonLabel = '搜索',
  collapseToSearchButton = false,
  collapsedTitle,
  titleStyle,
}: CatalogSearchProps) {
  const isBlank = searchValue.trim() === '';
  const [isUnfolded, setIsUnfolded] = useState(!isBlank);
  // A screen may come back with a keyword.
  if (!isBlank && !isUnfolded) setIsUnfolded(true);
  const isOpen = isUnfolded || !collapseToSearchButton;

  const openFraction = useOpenFraction(isOpen);
  const [trackWidth, setTrackWidth] = useState(0);
  const input = useRef<TextInput>(null);
  const isPressingMagnifier = useRef(false);

  const pressMagnifier = () => {
    if (!isOpen) {
      setIsUnfolded(true);
      requestAnimationFrame(() => input.current?.focus());
      return;
    }
    onSearchSubmit();
    if (isBlank) setIsUnfolded(false);
  };

  const leaveField = () => {
    // The press takes the focus first. Folding now would turn "submit" into "open".
    if (isBlank && !isPressingMagnifier.current) setIsUnfolded(false);
  };

  const fieldWidth = Math.max(SMALLEST_FIELD_WIDTH, Math.ceil(trackWidth));
  const follow = (inputRange: number[], outputRange: number[]) =>
    openFraction.interpolate({ inputRange, outputRange });

  return (
    <View onLayout={(event) => setTrackWidth(event.nativeEvent.layout.width)} style={styles.track}>
      {collapseToSearchButton && (
        <Animated.Text
          role="heading"
          aria-hidden={isOpen}
          numberOfLines={1}
          maxFontSizeMultiplier={1.5}
          style={[styles.title, titleStyle, { opacity: follow([0, 0.35, 1], [1, 0, 0]) }]}
        >
          {collapsedTitle}
        </Animated.Text>
      )}
      <Animated.View
        {...getFieldReach(isOpen)}
        style={[
          styles.field,
          {
            width: follow([0, 1], [0, fieldWidth]),
            paddingLeft: follow([0, 1], [0, 16]),
            paddingRight: follow([0, 1], [0, MAGNIFIER_WIDTH + (collapseToSearchButton ? 6 : 10)]),
            borderWidth: follow([0, 0.08, 1], [0, 0, 1]),
          },
        ]}
      >
        <Animated.View style={[styles.inputArea, { opacity: follow([0, 0.6, 1], [0, 0, 1]) }]}>
          <TextInput
            ref={input}
            aria-label={placeholder ?? searchButtonLabel}
            editable={isOpen}
            enterKeyHint="search"
            placeholder={placeholder}
            placeholderTextColor="rgba(0,0,0,0.32)"
            value={searchValue}
            onBlur={leaveField}
            onChangeText={onSearchValueChange}
            onSubmitEditing={onSearchSubmit}
            style={styles.input}
          />
        </Animated.View>
      </Animated.View>
      <Pressable
        role="button"
        aria-label={isOpen ? searchButtonLabel : '展开搜索'}
        onPress={pressMagnifier}
        onPressIn={() => {
          isPressingMagnifier.current = true;
        }}
        onPressOut={() => {
          requestAnimationFrame(() => {
            isPressingMagnifier.current = false;
          });
        }}
        {...REPORT_PRESS_AT_ONCE}
        style={({ pressed }) => [styles.magnifier, pressed && styles.pressed]}
      >
        <Icon glyph={Search} size={21} color={colors.greenHouse} />
      </Pressable>
    </View>
  );
}

/** Browsers report a press 50 ms late by default, after the field has lost its focus. */
const REPORT_PRESS_AT_ONCE = { delayPressIn: 0 };

/** 0 while the field is folded, 1 while it is open. */
function useOpenFraction(isOpen: boolean): Animated.Value {
  const [openFraction] = useState(() => new Animated.Value(isOpen ? 1 : 0));
  useEffect(() => {
    const folding = Animated.timing(openFraction, {
      toValue: isOpen ? 1 : 0,
      duration: FOLDING_MS,
      useNativeDriver: false, // It changes widths, which the native driver cannot.
    });
    folding.start();
    return () => folding.stop();
  }, [openFraction, isOpen]);
  return openFraction;
}

/** A folded field takes no touches and is not there for a keyboard or a screen reader. */
function getFieldReach(isOpen: boolean) {
  return { ...withholdInput(!isOpen), pointerEvents: isOpen ? 'auto' : 'none' } as const;
}

const styles = StyleSheet.create({
  track: { flex: 1, justifyContent: 'center', minHeight: controlSizes.input },
  title: { ...typography.pageTitle, paddingRight: 60, color: colors.greenHouse, fontWeight: '700' },
  field: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    overflow: 'hidden',
    backgroundColor: colors.neutralCool,
    borderColor: colors.clayLine,
    borderRadius: radii.full,
  },
  inputArea: { flex: 1 },
  input: {
    ...typography.body,
    flex: 1,
    outlineWidth: 0,
    padding: 0,
    color: colors.greenHouse,
    fontWeight: '500',
  },
  magnifier: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    alignItems: 'center',
    justifyContent: 'center',
    width: MAGNIFIER_WIDTH,
    borderRadius: radii.full,
  },
  pressed: pressedLooks.dimmed,
});
