import { useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { QUESTION_CONTENT_CATEGORY_LABELS, type QuestionContentCategory } from '@/contracts';
import { buildExamPaperCorrectionTarget, ContentCorrectionDialog, useContentCorrection } from '@/dictionary';
import type { SignedInLearner } from '@/session/asker';
import { useAppToast } from '@/ui/AppToast';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { wideColumn } from '@/ui/pageStyles';
import { ProgressBar } from '@/ui/ProgressBar';
import type { ContentQuery } from '@/ui/QueryContent';
import { ServerSilenceNotice } from '@/ui/ServerSilenceNotice';
import { useServerSilence } from '@/ui/useServerSilence';
import type {
  ExamPaperNavigationItem,
  ExamPaperPracticeGroupView,
  ExamPaperPracticeSession,
} from '../examPaperRecords';
import { buildClozeArticle, buildWordFormationArticle } from './articles';
import { ClozeChoiceDialog } from './ClozeChoiceDialog';
import { GroupMaterial } from './GroupMaterial';
import { GroupQuestions } from './GroupQuestions';
import { buildQuestionPracticeAudioGateKey, buildQuestionPracticeAudioTracks } from './listeningAudio';
import {
  answerStateFromAttempts,
  type AnswerDrafts,
  buildAnswers,
  prepareSubmission,
  type QuestionAnswerDraft,
} from './practiceAnswers';
import { PracticeBottomBar } from './PracticeBottomBar';
import { PracticeContent } from './PracticeContent';
import { PracticeMapSheet } from './PracticeMapSheet';
import { describePracticePage, isAutoSubmitGroup, type PracticeWrite } from './practicePage';
import { PracticeTopBar } from './PracticeTopBar';
import { createQuestionPlaces, toGapKey } from './questionPlaces';
import { usePracticeWrites } from './usePracticeWrites';
import { useWrongBookMark } from './useWrongBookMark';
import { WrongBookRemovalDialog } from './WrongBookRemovalDialog';

/** A group, or the one at which the session stands; and the question of it that the learner wants to see. */
export type VisitTarget = { groupId?: string; questionId?: string };

type PracticeGroupProps = {
  learner: SignedInLearner;
  view: ExamPaperPracticeGroupView;
  read: ContentQuery<ExamPaperPracticeGroupView>;
  /** Of the view in the cache. */
  queryKey: readonly unknown[];
  /** As the address names it. */
  category?: QuestionContentCategory;
  hasNextSession: boolean;
  wantedQuestionId?: string;
  /** From now on ask for this group, wherever the session stands. */
  onKeep: () => void;
  onVisit: (target: VisitTarget) => void;
  onLeave: () => void;
};

/** Below the upper edge, when a gap is opened: its sentence stays in sight. */
const CLOZE_BLANK_SCROLL_OFFSET = 96;

/** The page of one group: its material, its questions and the ways on. Another group needs another key. */
export function PracticeGroup({
  learner,
  view,
  read,
  queryKey,
  category,
  hasNextSession,
  wantedQuestionId,
  onKeep,
  onVisit,
  onLeave,
}: PracticeGroupProps) {
  const { session, group, groupIndex, totalGroupCount, latestSubmission } = view;
  const { material, questions } = group;
  const contentCategory = session.category ?? category;
  const contentMode = contentCategory ?? questions.map(({ questionType }) => questionType).join(',');
  const indentFirstLine = contentCategory !== 'grammar' && category !== 'grammar';

  // Worked out once: the group stays the same.
  const [clozeArticle] = useState(() => buildClozeArticle(material.text, questions));
  const [wordFormationArticle] = useState(() => buildWordFormationArticle(material.text, questions));
  const [listeningTracks] = useState(() => buildQuestionPracticeAudioTracks(group));
  const isChosenInText = clozeArticle !== null && !latestSubmission;
  const findPlace = (questionId: string) =>
    isChosenInText
      ? { key: toGapKey(questionId), distance: CLOZE_BLANK_SCROLL_OFFSET }
      : { key: questionId, distance: spacing.card };
  const [places] = useState(() =>
    createQuestionPlaces(wantedQuestionId ? findPlace(wantedQuestionId) : undefined),
  );
  const audio = usePreparedPageAudioTracks(listeningTracks, learner.accessToken);
  const { showToast } = useAppToast();
  const serverSilence = useServerSilence();

  const [drafts, setDrafts] = useState<AnswerDrafts>({});
  const [openGapId, setOpenGapId] = useState(isChosenInText ? wantedQuestionId : undefined);
  const [isMapOpen, setIsMapOpen] = useState(false);
  const [isRemovalOpen, setIsRemovalOpen] = useState(false);

  const writes = usePracticeWrites({
    learner,
    view,
    queryKey,
    onSubmit: onKeep,
    onSkipped: ({ status }) => (status === 'completed' ? onLeave() : onVisit({})),
  });
  const wrongBook = useWrongBookMark({
    userId: learner.userId,
    view,
    queryKey,
    onRemoved() {
      setIsRemovalOpen(false);
      // What is no longer in the book is no longer reviewed.
      if (session.mode === 'wrong_review') writes.skip();
    },
  });
  const correction = useContentCorrection();
  const write = findWrite({
    submission: writes.isSubmitting,
    skip: writes.isSkipping,
    wrongBookMark: wrongBook.isChanging,
    errorReport: correction.isPending,
  });
  const page = describePracticePage(view, { write, hasNextSession });
  // What was sent counts, though the learner may have changed it after an attempt that seemed to fail.
  const answers = latestSubmission ? answerStateFromAttempts(latestSubmission.attempts) : drafts;

  function answer(questionId: string, draft: QuestionAnswerDraft) {
    setDrafts((present) => ({ ...present, [questionId]: draft }));
    if (isAutoSubmitGroup(view)) writes.submit(buildAnswers(questions, { [questionId]: draft }));
  }

  function submit() {
    const prepared = prepareSubmission(view, contentCategory, drafts);
    if ('answers' in prepared) return writes.submit(prepared.answers);
    writes.clearError();
    showToast(prepared.refusal);
  }

  function showQuestion(questionId: string) {
    places.scrollTo(findPlace(questionId));
    if (isChosenInText) setOpenGapId(questionId);
  }

  function openItem({ paperGroupId, paperQuestionId }: ExamPaperNavigationItem) {
    setIsMapOpen(false);
    if (paperGroupId === group.id) return showQuestion(paperQuestionId);
    const groupId = paperGroupId === session.currentGroupId ? undefined : paperGroupId;
    onVisit({ groupId, questionId: paperQuestionId });
  }

  function takeNextStep() {
    switch (page.next?.kind) {
      case 'open':
        return openItem(page.next.item);
      case 'skip':
        return writes.skip();
      case 'goOn':
        return onVisit({});
      case 'leave':
        return onLeave();
    }
  }

  const correctionTarget = buildExamPaperCorrectionTarget({
    sessionId: session.id,
    paperGroupId: group.id,
    paperQuestionIds: questions.map(({ id }) => id),
  });
  const preview = material.title?.trim() || questions[0]?.prompt || '当前题组';

  return (
    <PracticeContent query={read} failureHidesContent={!latestSubmission && !write}>
      {() => (
        <>
          <PracticeTopBar
            view={view}
            category={category}
            isBusy={write !== undefined}
            canJump={page.canJump}
            onToggleWrongBook={() =>
              group.wrongBook.included ? setIsRemovalOpen(true) : wrongBook.change(true)
            }
            onOpenMap={() => setIsMapOpen(true)}
            onCorrect={
              correctionTarget &&
              (() =>
                void correction.open({
                  target: correctionTarget,
                  entryMode: 'questionPractice',
                  contentMode,
                  preview,
                }))
            }
          />
          <ServerSilenceNotice silence={write && serverSilence} />
          <PageAudioResourceGate
            mode="all"
            items={audio.items}
            manager={audio.manager}
            resetKey={buildQuestionPracticeAudioGateKey(group)}
          >
            <ProgressBar
              height={4}
              percent={((groupIndex + 1) / totalGroupCount) * 100}
              style={styles.progress}
            />
            <ScrollView
              ref={places.scrollRef}
              automaticallyAdjustKeyboardInsets
              keyboardShouldPersistTaps="handled"
              style={styles.scroll}
            >
              <View ref={places.contentRef} style={styles.content}>
                <GroupMaterial
                  group={group}
                  title={category && material.title}
                  tracks={audio.tracks}
                  isArticle={clozeArticle !== null || wordFormationArticle !== null}
                  indentFirstLine={indentFirstLine}
                />
                <GroupQuestions
                  view={view}
                  clozeArticle={clozeArticle}
                  wordFormationArticle={wordFormationArticle}
                  answers={answers}
                  disabled={page.isLocked}
                  indentFirstLine={indentFirstLine}
                  correctionContext={{ sessionId: session.id, paperGroupId: group.id, contentMode }}
                  places={places}
                  onAnswer={answer}
                  onChangeAnswers={setDrafts}
                  onOpenGap={showQuestion}
                />
                {page.stage === 'grading' && <GradingBanner />}
                {writes.errorText ? (
                  <Text role="alert" style={styles.error}>
                    {writes.errorText}
                  </Text>
                ) : null}
              </View>
            </ScrollView>
            <PracticeBottomBar
              page={page}
              onPrevious={() => page.previous && openItem(page.previous)}
              onSubmit={submit}
              onNext={takeNextStep}
            />
          </PageAudioResourceGate>
          <ClozeChoiceDialog
            question={page.isLocked ? undefined : questions.find(({ id }) => id === openGapId)}
            selectedOptionId={openGapId && answers[openGapId]?.selectedOptionId}
            onChoose={(selectedOptionId) => {
              if (openGapId) answer(openGapId, { selectedOptionId });
              setOpenGapId(undefined);
            }}
            onClose={() => setOpenGapId(undefined)}
          />
          <PracticeMapSheet
            visible={isMapOpen}
            navigation={view.navigation}
            sectionLabel={describeSection(session)}
            shownGroupId={group.id}
            onClose={() => setIsMapOpen(false)}
            onOpen={openItem}
          />
          <WrongBookRemovalDialog
            visible={isRemovalOpen}
            isRemoving={wrongBook.isChanging}
            onConfirm={() => wrongBook.change(false)}
            onClose={() => setIsRemovalOpen(false)}
          />
          <ContentCorrectionDialog {...correction.dialogProps} />
        </>
      )}
    </PracticeContent>
  );
}

/** One write at a time. */
function findWrite(pending: Record<PracticeWrite, boolean>): PracticeWrite | undefined {
  return (Object.keys(pending) as PracticeWrite[]).find((write) => pending[write]);
}

function describeSection({ category, practiceCategoryLabel }: ExamPaperPracticeSession): string {
  if (category) return QUESTION_CONTENT_CATEGORY_LABELS[category];
  return practiceCategoryLabel?.trim() || '大题';
}

function GradingBanner() {
  return (
    <View aria-live="polite" style={styles.grading}>
      <ActivityIndicator size="small" color={colors.greenQuiet} />
      <Text style={styles.gradingText}>答案已提交，正在等待判定…</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { borderRadius: 0 },
  scroll: { flex: 1 },
  content: { ...wideColumn, gap: spacing.page, padding: spacing.page, paddingBottom: spacing.major },
  grading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.card,
    padding: spacing.card,
    backgroundColor: colors.goldLightest,
    borderColor: colors.gold,
    borderRadius: radii.card,
    borderWidth: 1,
  },
  gradingText: { ...typography.body, flex: 1, color: colors.greenHouse, fontWeight: '600' },
  error: {
    ...typography.body,
    overflow: 'hidden',
    padding: spacing.card,
    backgroundColor: '#fbe9e7',
    borderRadius: radii.card,
    color: colors.danger,
    fontWeight: '600',
  },
});
