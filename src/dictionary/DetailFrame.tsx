import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { wideColumn } from '@/ui/pageStyles';

/** The sheet scrolls by itself, keeps narrow margins and has a close button at its upper right. */
export type DetailScrollMode = 'page' | 'sheet';

type DetailFrameProps = {
  scrollMode: DetailScrollMode;
  /** Stands at the top, in the sheet beside its close button. */
  notice?: ReactNode;
  children: ReactNode;
};

/** Holds an entry, on its page or in the sheet. */
export function DetailFrame({ scrollMode, notice, children }: DetailFrameProps) {
  if (scrollMode === 'sheet') {
    return (
      <View>
        <View style={styles.sheetHead}>{notice}</View>
        {children}
      </View>
    );
  }
  return (
    <ScrollView
      bounces={false}
      keyboardShouldPersistTaps="handled"
      nestedScrollEnabled
      contentContainerStyle={styles.pageContent}
    >
      {notice ? <View style={styles.pageNotice}>{notice}</View> : null}
      {children}
    </ScrollView>
  );
}

/** The cards of an entry, one below the other. */
export function DetailColumn({ scrollMode, children }: Omit<DetailFrameProps, 'notice'>) {
  return <View style={scrollMode === 'sheet' ? styles.sheetColumn : styles.pageColumn}>{children}</View>;
}

const styles = StyleSheet.create({
  pageContent: { ...wideColumn, flexGrow: 1, paddingBottom: 48 },
  pageNotice: { paddingHorizontal: 18, paddingTop: 14 },
  pageColumn: { gap: 14, paddingHorizontal: 18, paddingTop: 14 },
  sheetHead: { justifyContent: 'center', minHeight: 50, paddingLeft: 8, paddingRight: 56 },
  sheetColumn: { gap: 8, paddingHorizontal: 8, paddingTop: 2 },
});
