import type { ReactNode } from 'react';
import { StyleSheet, type TextProps } from 'react-native';

import { colors } from '@/ui/designTokens';
import { PressableText } from '@/ui/text/PressableText';
import { useSingleFlightGuard } from '@/ui/writes/useSingleFlight';
import {
  type DictionaryDetailRequest,
  type DictionaryDetailTarget,
  useDictionaryDetailSheet,
} from './dictionaryDetailSheet';

type DictionaryDetailTriggerProps = Omit<DictionaryDetailRequest, 'q' | 'targets' | keyof PhraseFields> & {
  /** The word itself, unless it is drawn otherwise. */
  children?: ReactNode;
  query?: string;
  /** For when there is no `query`. An empty one is one. */
  detailQuery?: string;
  detailTargets?: DictionaryDetailTarget[];
  /** Draws the trigger in place of a green text. */
  renderTrigger?: (trigger: {
    canOpen: boolean;
    children: ReactNode;
    identity: { q: string; wordStableKey: string };
    openDetail: () => void;
  }) => ReactNode;
  triggerProps?: TextProps;
};

type PhraseFields = Pick<DictionaryDetailRequest, 'entryType' | 'phraseStableKey' | 'generationSource'>;

/** A word that opens its entry; once, until that is closed. */
export function DictionaryDetailTrigger({
  children,
  query,
  detailQuery,
  detailTargets = [],
  wordStableKey: givenKey,
  onCloseDetail,
  renderTrigger,
  triggerProps,
  ...request
}: DictionaryDetailTriggerProps) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  const opening = useSingleFlightGuard();
  const written = typeof children === 'string' || typeof children === 'number' ? String(children) : '';
  const q = (query ?? detailQuery ?? written).trim();
  const wordStableKey = givenKey?.trim() ?? '';
  const canOpen = Boolean(q || wordStableKey || detailTargets.length > 0);

  function openDetail() {
    if (!canOpen || !opening.tryEnter()) return;
    openDictionaryDetail({
      ...request,
      q,
      wordStableKey,
      targets: detailTargets,
      onCloseDetail() {
        opening.leave();
        onCloseDetail?.();
      },
    });
  }

  if (renderTrigger) {
    return renderTrigger({ canOpen, children, identity: { q, wordStableKey }, openDetail });
  }
  return (
    <PressableText
      role="button"
      {...triggerProps}
      onPress={(event) => {
        triggerProps?.onPress?.(event);
        openDetail();
      }}
      style={[styles.word, triggerProps?.style]}
    >
      {children}
    </PressableText>
  );
}

const styles = StyleSheet.create({
  word: { fontSize: 16, lineHeight: 22, fontWeight: '900', color: colors.greenQuiet },
});
