/*
 * Draws a header and rows as one grid inside a horizontal scroller, with a fade on the right edge
 * while more columns lie beyond it. Layout events store the widths of frame and content in state,
 * and the scroll offset is an animated value; the two animated styles combine them. This lets the
 * fixed first column and the fade follow the finger without a React render for each scroll step.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { useAnimatedRef, useAnimatedStyle, useScrollOffset } from 'react-native-reanimated';

import { colors, radii } from '@/ui/designTokens';

/**
 * Both the width of the fade and the scrolling distance over which it disappears.
 */
const FADE_WIDTH = 28;

type SidewaysTableProps = {
  /** The least width of each column, in points at the usual text size. */
  widths: number[];
  header: ReactNode[];
  rows: ReactNode[][];
  rowHeight: number;
  /** The first column names the rows and stays in sight. */
  hasRowHeads: boolean;
};

/** A table as wide as its place, or wider: then it scrolls sideways, and fades where it goes on. */
export function SidewaysTable({ widths, header, rows, rowHeight, hasRowHeads }: SidewaysTableProps) {
  // Columns grow with the system text size: a width of 100 at a font scale of 1.3 becomes 130, so
  // enlarged text keeps its room.
  const { fontScale } = useWindowDimensions();
  const [frameWidth, setFrameWidth] = useState(0);
  const [tableWidth, setTableWidth] = useState(0);
  const scroller = useAnimatedRef<Animated.ScrollView>();
  const offset = useScrollOffset(scroller);
  // Shifting the column by the scroll offset cancels the scrolling, so it seems to stand still. At
  // a negative offset, when the list is pulled past its start, the shift stays 0 and the column
  // moves along with its row.
  const rowHeadStyle = useAnimatedStyle(() => ({ transform: [{ translateX: Math.max(offset.value, 0) }] }));
  // The distance still to scroll, as a share of FADE_WIDTH, held between 0 and 1. With a table of
  // 400 in a frame of 300, offset 0 gives 1, offset 86 gives 14 / 28 = 0.5, and offset 100 gives
  // 0. Before layout both widths are 0, so no fade shows.
  const fadeStyle = useAnimatedStyle(() => ({
    opacity: Math.min(Math.max((tableWidth - frameWidth - offset.value) / FADE_WIDTH, 0), 1),
  }));

  return (
    <View style={styles.frame} onLayout={({ nativeEvent }) => setFrameWidth(nativeEvent.layout.width)}>
      <Animated.ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        onContentSizeChange={setTableWidth}
        contentContainerStyle={styles.table}
      >
        <View role="table" style={styles.table}>
          {[header, ...rows].map((cells, line) => (
            <View
              key={line}
              role="row"
              style={[styles.row, { minHeight: rowHeight }, line > 0 && styles.lower]}
            >
              {cells.map((cell, column) => {
                // Also true in the header line, so the corner cell stays with the column below it.
                // These cells are raised and have a solid background, so the others slide beneath
                // them unseen.
                const isRowHead = hasRowHeads && column === 0;
                return (
                  <Animated.View
                    key={column}
                    role={line === 0 ? 'columnheader' : isRowHead ? 'rowheader' : 'cell'}
                    style={[
                      styles.cell,
                      { width: (widths[column] ?? 0) * fontScale },
                      (line === 0 || isRowHead) && styles.head,
                      column < cells.length - 1 && styles.divided,
                      isRowHead && styles.above,
                      isRowHead && rowHeadStyle,
                    ]}
                  >
                    {cell}
                  </Animated.View>
                );
              })}
            </View>
          ))}
        </View>
      </Animated.ScrollView>
      <Animated.View style={[styles.fade, fadeStyle]}>
        <LinearGradient
          colors={['rgba(255,255,255,0)', colors.foam]}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={StyleSheet.absoluteFill}
        />
      </Animated.View>
    </View>
  );
}

/**
 * flexGrow fills a frame wider than the table, while flexShrink 0 keeps columns from being
 * squeezed. The fade takes no pointer events, so cells under it can still be pressed.
 */
const styles = StyleSheet.create({
  frame: {
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: radii.card,
  },
  table: { flexGrow: 1 },
  row: { flexDirection: 'row' },
  lower: { borderTopWidth: 1, borderTopColor: colors.clayLine },
  cell: {
    flexGrow: 1,
    flexShrink: 0,
    justifyContent: 'center',
    paddingLeft: 8,
    paddingRight: 2,
    paddingVertical: 6,
    backgroundColor: colors.foam,
  },
  head: { backgroundColor: colors.neutralCool },
  divided: { borderRightWidth: 1, borderRightColor: colors.clayLine },
  above: { zIndex: 1 },
  fade: { position: 'absolute', top: 0, right: 0, bottom: 0, width: FADE_WIDTH, pointerEvents: 'none' },
});
