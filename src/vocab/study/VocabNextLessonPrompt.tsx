import { AppDialog } from '@/ui/layers/AppDialog';

type VocabNextLessonPromptProps = { visible: boolean; onClose: () => void; onNextLesson: () => void };

/** It says that everything is saved, so show it no sooner. `useNextLessonOffer` knows when. */
export function VocabNextLessonPrompt({ visible, onClose, onNextLesson }: VocabNextLessonPromptProps) {
  return (
    <AppDialog
      visible={visible}
      onClose={onClose}
      badge="已保存"
      title="当前课已完成"
      body="学习进度已同步到账号。要继续进入下一课吗？"
      secondaryAction={{ label: '留在本课', onPress: onClose }}
      primaryAction={{ label: '进入下一课', onPress: onNextLesson }}
    />
  );
}
