import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { QUESTION_CONTENT_CATEGORY_LABELS, type QuestionContentCategory } from '@/contracts';
import { ContentCorrectionDialog } from '@/dictionary';
import type { SignedInLearner } from '@/session/asker';
import { useAppToast } from '@/ui/layers/AppToast';
import { FieldScrollView } from '@/ui/layers/KeyboardRoom';
import { spacing } from '@/ui/designTokens';
import { Notice } from '@/ui/status/Notice';
import { wideColumn } from '@/ui/pageStyles';
import { ProgressBar } from '@/ui/ProgressBar';
import type { ContentQuery } from '@/ui/status/QueryContent';
import { ConfirmDialog } from '../ConfirmDialog';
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
  buildAnswers,
  listAskedQuestions,
  mergeSentAnswers,
  prepareSubmission,
  type QuestionAnswerDraft,
} from './practiceAnswers';
import { PracticeBottomBar } from './PracticeBottomBar';
import { PracticeContent } from './PracticeContent';
import { PracticeMapSheet } from './PracticeMapSheet';
import { describePracticePage, isAutoSubmitGroup, type PracticeWrite } from './practicePage';
import { PracticeTopBar } from './PracticeTopBar';
import { GradingBanner, SendingBanner } from './SubmissionNotices';
import { useAnswerDrafts } from './useAnswerDrafts';
import { useGroupCorrection } from './useGroupCorrection';
import { usePracticeWrites } from './usePracticeWrites';
import { useShownQuestion } from './useShownQuestion';
import { useWrongBookMark } from './useWrongBookMark';

/** No question is skipped that nobody can have read. */
const SKIP_GUARD_MS = 500;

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

/** The page of one group: its material, its questions and the ways on. Another group needs another key. */
export function PracticeGroup({
  learner,
  view: known,
  read,
  queryKey,
  category,
  hasNextSession,
  wantedQuestionId,
  onKeep,
  onVisit,
  onLeave,
}: PracticeGroupProps) {
  const { view, drafts, setDrafts, noteSubmission } = useAnswerDrafts(learner, known);
  const { session, group, groupIndex, totalGroupCount, latestSubmission } = view;
  const { material, questions } = group;
  const contentCategory = session.category ?? category;
  const contentMode = contentCategory ?? questions.map(({ questionType }) => questionType).join(',');
  const indentFirstLine = contentCategory !== 'grammar' && category !== 'grammar';

  // Worked out once: the group stays the same.
  const [clozeArticle] = useState(() => buildClozeArticle(material.text, questions));
  const [wordFormationArticle] = useState(() => buildWordFormationArticle(material.text, questions));
  const [listeningTracks] = useState(() => buildQuestionPracticeAudioTracks(group));
  const hasOptionsInText = clozeArticle !== null && !latestSubmission;
  const shown = useShownQuestion(hasOptionsInText, wantedQuestionId);
  const audio = usePreparedPageAudioTracks(listeningTracks, learner.accessToken);
  const { showToast } = useAppToast();
  const { height: windowHeight } = useWindowDimensions();

  const [arrivedAt] = useState(Date.now);
  const [isMapOpen, setIsMapOpen] = useState(false);
  const [isRemovalOpen, setIsRemovalOpen] = useState(false);

  const writes = usePracticeWrites({
    learner,
    view,
    queryKey,
    onSubmit: onKeep,
    onSubmitted: noteSubmission,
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
  const correction = useGroupCorrection(view, contentMode);
  const write = findWrite({
    submission: writes.isSubmitting,
    skip: writes.isSkipping,
    wrongBookMark: wrongBook.isChanging,
    errorReport: correction.isPending,
  });
  const page = describePracticePage(view, { write, hasNextSession });
  const openGap = page.isLocked ? undefined : questions.find(({ id }) => id === shown.openGapId);
  const answers = latestSubmission ? mergeSentAnswers(drafts, latestSubmission.attempts) : drafts;

  function answer(questionId: string, draft: QuestionAnswerDraft) {
    setDrafts((present) => ({ ...present, [questionId]: draft }));
    if (!isAutoSubmitGroup(view)) return;
    writes.clearError();
    writes.submit(buildAnswers(questions, { [questionId]: draft }));
  }

  function submit() {
    const prepared = prepareSubmission(view, contentCategory, drafts);
    if ('answers' in prepared) return writes.submit(prepared.answers);
    writes.clearError();
    showToast(prepared.refusal);
  }

  function openItem({ paperGroupId, paperQuestionId }: ExamPaperNavigationItem) {
    setIsMapOpen(false);
    if (paperGroupId === group.id) return shown.show(paperQuestionId);
    const groupId = paperGroupId === session.currentGroupId ? undefined : paperGroupId;
    onVisit({ groupId, questionId: paperQuestionId });
  }

  function takeNextStep() {
    switch (page.next?.kind) {
      case 'open':
        return openItem(page.next.item);
      case 'skip':
        // The second of two quick presses was meant for the group before.
        return Date.now() - arrivedAt < SKIP_GUARD_MS ? undefined : writes.skip();
      case 'goOn':
        return onVisit({});
      case 'leave':
        return onLeave();
    }
  }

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
            onCorrect={correction.open}
          />
          <View style={styles.room}>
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
              <FieldScrollView ref={shown.places.scrollRef}>
                <View
                  ref={shown.places.contentRef}
                  // The last gaps, too, can be scrolled to a place above the dialog with their options.
                  style={[styles.content, openGap && { paddingBottom: windowHeight }]}
                >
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
                    askedQuestions={listAskedQuestions(view, contentCategory)}
                    disabled={page.isLocked}
                    indentFirstLine={indentFirstLine}
                    correctionContext={{ sessionId: session.id, paperGroupId: group.id, contentMode }}
                    places={shown.places}
                    onAnswer={answer}
                    onChangeAnswers={setDrafts}
                    onOpenGap={shown.show}
                  />
                  {page.stage === 'submitting' && !page.submitButton && <SendingBanner />}
                  {page.stage === 'grading' && <GradingBanner />}
                  {writes.errorText ? <Notice text={writes.errorText} /> : null}
                </View>
              </FieldScrollView>
            </PageAudioResourceGate>
          </View>
          {/* A recording that can't be had holds up its own questions, not those that follow. */}
          <PracticeBottomBar
            page={page}
            onPrevious={() => page.previous && openItem(page.previous)}
            onSubmit={submit}
            onNext={takeNextStep}
          />
          <ClozeChoiceDialog
            question={openGap}
            selectedOptionId={openGap && answers[openGap.id]?.selectedOptionId}
            onChoose={(questionId, selectedOptionId) => {
              answer(questionId, { selectedOptionId });
              shown.closeGap();
            }}
            onClose={shown.closeGap}
          />
          <PracticeMapSheet
            visible={isMapOpen}
            navigation={view.navigation}
            sectionLabel={describeSection(session)}
            shownGroupId={group.id}
            onClose={() => setIsMapOpen(false)}
            onOpen={openItem}
          />
          <ConfirmDialog
            visible={isRemovalOpen}
            title="移出错题本？"
            body="移出后，该题目将不再保留在错题本中。"
            action="移出"
            isBusy={wrongBook.isChanging}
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
  return practiceCategoryLabel?.trim() || (category ? QUESTION_CONTENT_CATEGORY_LABELS[category] : '大题');
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  progress: { borderRadius: 0 },
  content: { ...wideColumn, gap: spacing.page, padding: spacing.page, paddingBottom: spacing.major },
});
