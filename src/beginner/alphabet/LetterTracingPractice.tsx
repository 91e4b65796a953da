import { memo, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Svg, { Path, Polyline } from 'react-native-svg';
import { colors, controlSizes, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { cardFrame } from '@/ui/pageStyles';
import { buildGlyphPath, LETTER_TRACING_BOX_SIZE, RUSSIAN_LETTER_GLYPHS } from './letterGlyphs';
import { beginStrokes, extendStrokes, type TracingPoint, type TracingStroke } from './tracingStrokes';

const TEMPLATE_COLOR = '#d7d3cc';

/** The outline of a letter, to write over with a finger. Nothing is judged or kept. */
export function LetterTracingPractice({ forms }: { forms: string[] }) {
  const [form, setForm] = useState(forms[0]!);
  const [strokes, setStrokes] = useState<TracingStroke[]>([]);
  const canClear = strokes.length > 0;

  return (
    <View style={styles.panel}>
      <View style={styles.controls}>
        <View role="tablist" style={styles.tabs}>
          {forms.map((each) => {
            const isSelected = each === form;
            return (
              <Pressable
                key={each}
                role="tab"
                aria-selected={isSelected}
                onPress={() => {
                  setForm(each);
                  setStrokes([]);
                }}
                style={[styles.control, isSelected && styles.selected]}
              >
                <Text style={[styles.form, isSelected && styles.selectedForm]}>{each}</Text>
              </Pressable>
            );
          })}
        </View>
        <Pressable
          role="button"
          aria-disabled={!canClear}
          disabled={!canClear}
          onPress={() => setStrokes([])}
          style={({ pressed }) => [styles.control, !canClear && styles.disabled, pressed && styles.pressed]}
        >
          <Text style={styles.clear}>重写</Text>
        </Pressable>
      </View>
      <TracingPad form={form} strokes={strokes} onChange={setStrokes} />
    </View>
  );
}

type TracingPadProps = {
  form: string;
  strokes: TracingStroke[];
  onChange: (change: (strokes: TracingStroke[]) => TracingStroke[]) => void;
};

function TracingPad({ form, strokes, onChange }: TracingPadProps) {
  const [width, setWidth] = useState(1);
  const template = buildGlyphPath(RUSSIAN_LETTER_GLYPHS[form] ?? []);

  // Each finger draws by itself: a thumb that holds the phone, or a resting hand, doesn't break the line.
  const drawing = Gesture.Pan()
    .runOnJS(true)
    .minDistance(0)
    .onTouchesDown(({ changedTouches }) =>
      onChange((earlier) => beginStrokes(earlier, changedTouches, width)),
    )
    .onTouchesMove(({ changedTouches }) =>
      onChange((earlier) => extendStrokes(earlier, changedTouches, width)),
    );

  return (
    <GestureDetector gesture={drawing}>
      <View
        accessible
        role="img"
        aria-label={`描写字母 ${form}`}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.pad}
      >
        {/* The pad takes the touches, not the drawing on it. */}
        <Svg
          width="100%"
          height="100%"
          viewBox={`0 0 ${LETTER_TRACING_BOX_SIZE} ${LETTER_TRACING_BOX_SIZE}`}
          style={styles.drawing}
        >
          <Path
            d={template}
            fill={TEMPLATE_COLOR}
            fillRule="evenodd"
            stroke={TEMPLATE_COLOR}
            strokeWidth={12}
            strokeLinejoin="round"
          />
          {strokes.map(({ points }, place) => (
            <StrokeLine key={place} points={points} />
          ))}
        </Svg>
      </View>
    </GestureDetector>
  );
}

/** Drawn anew only while it grows. */
const StrokeLine = memo(function StrokeLine({ points }: { points: TracingPoint[] }) {
  return (
    <Polyline
      // A tap leaves a dot.
      points={(points.length > 1 ? points : [...points, ...points]).join(' ')}
      fill="none"
      stroke={colors.greenHouse}
      strokeWidth={8}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  );
});

const styles = StyleSheet.create({
  panel: { gap: spacing.card },
  controls: { flexDirection: 'row', gap: spacing.group },
  // As wide as the button beside them.
  tabs: { display: 'contents' },
  control: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: controlSizes.primary,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.control,
    backgroundColor: colors.foam,
  },
  selected: { borderColor: colors.greenQuiet, backgroundColor: colors.greenQuiet },
  form: { ...typography.pageTitle, fontWeight: '700', color: colors.greenHouse },
  selectedForm: { color: colors.foam },
  clear: { ...typography.body, fontWeight: '600', color: colors.greenHouse },
  disabled: { opacity: 0.38 },
  pressed: pressedLooks.tinted,
  pad: { ...cardFrame, width: '100%', aspectRatio: 1, overflow: 'hidden' },
  drawing: { pointerEvents: 'none' },
});
