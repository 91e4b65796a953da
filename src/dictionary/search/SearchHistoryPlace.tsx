import { createContext, type PropsWithChildren, type ReactNode, use, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

const CoverContext = createContext<(cover: ReactNode) => void>(() => {});

/**
 * The whole search page: the header, and below it what the search history can cover. Hanging from its field, outside
 * of the header, the history could not be scrolled on Android.
 */
export function SearchHistoryPlace({ header, children }: PropsWithChildren<{ header: ReactNode }>) {
  const [cover, setCover] = useState<ReactNode>(null);
  return (
    <CoverContext value={setCover}>
      {header}
      <View style={styles.rest}>
        {children}
        {cover}
      </View>
    </CoverContext>
  );
}

/** Draws its children over the page below the header. */
export function SearchPageCover({ children }: PropsWithChildren) {
  const setCover = use(CoverContext);
  useLayoutEffect(() => setCover(children), [children, setCover]);
  useLayoutEffect(() => () => setCover(null), [setCover]);
  return null;
}

const styles = StyleSheet.create({ rest: { flex: 1 } });
