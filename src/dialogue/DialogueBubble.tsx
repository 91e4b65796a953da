import type { LucideIcon } from 'lucide-react-native';
import Bot from 'lucide-react-native/icons/bot';
import Languages from 'lucide-react-native/icons/languages';
import SpellCheck from 'lucide-react-native/icons/spell-check';
import UserRound from 'lucide-react-native/icons/user-round';
import Volume2 from 'lucide-react-native/icons/volume-2';
import X from 'lucide-react-native/icons/x';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { tokenizeRussianText } from '@/contracts';
import { useDictionaryDetailSheet } from '@/dictionary';
import { colors, radii, shadows, spacing, typography } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import { canEvaluateScenarioDialogueGrammar, type ScenarioDialogueMessage } from './dialogueMessages';
import type { ScenarioDialogueGrammarEvaluation } from './dialogueRecords';
import type { MessageAnswer } from './useMessageAnswers';

type DialogueBubbleProps = {
  message: ScenarioDialogueMessage;
  /** It is being heard. */
  active: boolean;
  translation?: MessageAnswer<string>;
  isTranslationOpen: boolean;
  evaluation?: MessageAnswer<ScenarioDialogueGrammarEvaluation>;
  onReplay: (message: ScenarioDialogueMessage) => void;
  onTranslate: (message: ScenarioDialogueMessage) => void;
  onCloseTranslation: (messageId: string) => void;
  onEvaluate: (message: ScenarioDialogueMessage) => void;
};

export function DialogueBubble(props: DialogueBubbleProps) {
  return props.message.role === 'user' ? <UserBubble {...props} /> : <PartnerBubble {...props} />;
}

const EVALUATION_LABELS = { loading: '分析中…', success: '查看修正', error: '重新分析' };

function UserBubble({ message, evaluation, onEvaluate }: DialogueBubbleProps) {
  const { pending, failed } = message;
  return (
    <View style={[styles.row, styles.userRow]}>
      {canEvaluateScenarioDialogueGrammar(message) && (
        <RoundButton
          label={evaluation ? EVALUATION_LABELS[evaluation.status] : '语法评估'}
          glyph={SpellCheck}
          isLoading={evaluation?.status === 'loading'}
          onPress={() => onEvaluate(message)}
        />
      )}
      <View style={styles.userColumn}>
        <View style={[styles.bubble, styles.userBubble, pending && styles.pending, failed && styles.failed]}>
          <BubbleText text={message.russian} color={failed ? FAILURE_COLOR : colors.espresso} />
        </View>
        {evaluation?.status === 'error' && (
          <Text role="alert" style={styles.evaluationFailure}>
            {evaluation.message}
          </Text>
        )}
      </View>
      <AvatarColumn name="我" glyph={UserRound} tint="#f6ead7" time={message.time} />
    </View>
  );
}

function PartnerBubble({
  message,
  active,
  translation,
  isTranslationOpen,
  onReplay,
  onTranslate,
  onCloseTranslation,
}: DialogueBubbleProps) {
  return (
    <View style={styles.row}>
      <AvatarColumn name="对话伙伴" glyph={Bot} tint={colors.greenSoft} time={message.time} />
      <View style={styles.partnerColumn}>
        <View style={styles.bubble}>
          <BubbleText text={message.russian} color={active ? colors.greenQuiet : colors.espresso} />
        </View>
        {translation && isTranslationOpen && (
          <TranslationPanel translation={translation} onClose={() => onCloseTranslation(message.id)} />
        )}
      </View>
      <View style={styles.actions}>
        {message.playbackUri && (
          <RoundButton
            label="重新播放语音"
            glyph={Volume2}
            isFilled={active}
            onPress={() => onReplay(message)}
          />
        )}
        {message.russian.trim() !== '' && (
          <RoundButton
            label="翻译句子"
            glyph={Languages}
            isLoading={translation?.status === 'loading'}
            isTinted={translation?.status === 'success'}
            isPressableWhileBusy
            onPress={() => onTranslate(message)}
          />
        )}
      </View>
    </View>
  );
}

/** Each Russian word opens the dictionary. */
function BubbleText({ text, color }: { text: string; color: string }) {
  const { openDictionaryDetail } = useDictionaryDetailSheet();
  return (
    <Text style={[styles.text, { color }]}>
      {tokenizeRussianText(text).map((token, place) =>
        token.kind === 'text' ? (
          token.text
        ) : (
          // Without a role, as in articles: a line of buttons would break before its commas.
          <Text key={place} onPress={() => openDictionaryDetail({ q: token.text })} style={styles.word}>
            {token.text}
          </Text>
        ),
      )}
    </Text>
  );
}

type TranslationPanelProps = { translation: MessageAnswer<string>; onClose: () => void };

function TranslationPanel({ translation, onClose }: TranslationPanelProps) {
  return (
    <View aria-live="polite" style={styles.translation}>
      {translation.status === 'loading' && (
        <View style={styles.translating}>
          <ActivityIndicator size="small" color={colors.greenQuiet} />
          <Text style={styles.translatingText}>翻译中…</Text>
        </View>
      )}
      {translation.status === 'success' && (
        <StaticSelectableText text={translation.answer} style={styles.translatedText} />
      )}
      {translation.status === 'error' && <Text style={styles.translationFailure}>{translation.message}</Text>}
      <IconButton
        look="faint"
        size={28}
        glyph={X}
        icon={{ size: 16 }}
        label="关闭译文"
        style={styles.closeTranslation}
        onPress={onClose}
      />
    </View>
  );
}

type RoundButtonProps = {
  label: string;
  glyph: LucideIcon;
  isLoading?: boolean;
  /** Its work is under way. */
  isFilled?: boolean;
  /** Its work is done, and can be looked at again. */
  isTinted?: boolean;
  /** A press still counts while it loads. */
  isPressableWhileBusy?: boolean;
  onPress: () => void;
};

function RoundButton({
  isLoading = false,
  isFilled,
  isTinted,
  isPressableWhileBusy = false,
  ...button
}: RoundButtonProps) {
  return (
    <IconButton
      {...button}
      look={isFilled ? 'filled' : 'outlined'}
      size={40}
      icon={{ size: 19 }}
      isBusy={isLoading}
      isPressableWhileBusy={isPressableWhileBusy}
      isActive={isFilled}
      style={[styles.roundButton, (isTinted || (isLoading && !isPressableWhileBusy)) && styles.tinted]}
    />
  );
}

/** `name` says to a screen reader who speaks. */
type AvatarColumnProps = { name: string; glyph: LucideIcon; tint: string; time: string };

function AvatarColumn({ name, glyph, tint, time }: AvatarColumnProps) {
  return (
    <View style={styles.avatarColumn}>
      <View accessible role="img" aria-label={name} style={[styles.avatar, { backgroundColor: tint }]}>
        <Icon glyph={glyph} size={24} color={colors.greenHouse} />
      </View>
      <Text maxFontSizeMultiplier={1.2} style={styles.time}>
        {time}
      </Text>
    </View>
  );
}

const FAILURE_COLOR = '#c82014';
const AVATAR_SIZE = 46;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 10 },
  userRow: { justifyContent: 'flex-end' },
  partnerColumn: { flexShrink: 1, flexGrow: 1, maxWidth: '70%' },
  userColumn: { flexShrink: 1, alignItems: 'flex-end', maxWidth: '78%' },
  bubble: {
    minWidth: 120,
    maxWidth: '100%',
    paddingVertical: 10,
    paddingHorizontal: spacing.card,
    borderWidth: 1,
    borderColor: colors.clayLine,
    borderRadius: 16,
    backgroundColor: colors.foam,
  },
  userBubble: { borderColor: 'rgba(0,117,74,0.18)', backgroundColor: '#e5f3ec' },
  pending: { borderColor: 'rgba(0,117,74,0.3)', backgroundColor: '#d8ece2' },
  failed: { borderColor: 'rgba(200,32,20,0.28)', backgroundColor: '#fbeeec' },
  text: { fontSize: 15, lineHeight: 23, fontWeight: '600' },
  word: { fontWeight: '700' },
  evaluationFailure: {
    ...typography.label,
    marginTop: spacing.inline,
    fontWeight: '700',
    color: colors.danger,
    textAlign: 'right',
  },
  translation: {
    justifyContent: 'center',
    minHeight: 48,
    marginTop: 6,
    paddingVertical: 10,
    paddingLeft: spacing.card,
    paddingRight: 36,
    borderRadius: radii.card,
    backgroundColor: '#ebecee',
  },
  translating: { flexDirection: 'row', alignItems: 'center', gap: spacing.group },
  translatingText: { ...typography.meta, color: colors.espressoSoft },
  translatedText: { ...typography.body, color: colors.espresso },
  translationFailure: { ...typography.label, color: colors.danger },
  closeTranslation: { position: 'absolute', top: 4, right: 4 },
  actions: { gap: 6 },
  roundButton: { borderWidth: 1, borderColor: 'rgba(0,117,74,0.16)', ...shadows.card },
  tinted: { backgroundColor: colors.greenSoft },
  avatarColumn: { alignItems: 'center', gap: 6, width: AVATAR_SIZE },
  avatar: {
    alignItems: 'center',
    justifyContent: 'center',
    width: AVATAR_SIZE,
    height: AVATAR_SIZE,
    borderRadius: radii.full,
  },
  time: { ...typography.micro, fontWeight: '700', color: colors.espressoSoft },
});
