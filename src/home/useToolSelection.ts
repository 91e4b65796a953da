import type { AppRouteName } from '@/contracts';
import { useAppRouter } from '@/platform/router';
import { useAppSelector } from '@/session/sessionStore';
import { listConversations } from '@/storage/scenarioDialogueHistory';
import type { HomeToolEntry } from '@/ui/toolCatalogue';
import { useSingleFlightGuard } from '@/ui/writes/useSingleFlight';

const TOOL_PATHS: Record<Exclude<HomeToolEntry['title'], '情景对话'>, `/${AppRouteName}`> = {
  语法宝典: '/grammar',
  中俄翻译: '/translation',
  俄语热点: '/russian-news',
  俄语播客: '/podcasts',
  拍照识词: '/photo-word-recognition',
  拍照解题: '/photo-solver',
  文字转音频: '/ai-dubbing',
  字母: '/beginner-alphabet',
  拼读训练: '/beginner-pronunciation',
  入门词汇: '/beginner-vocabulary',
  常用句子: '/beginner-sentences',
};

export type SelectTool = (entry: Pick<HomeToolEntry, 'title'>) => void;

/** Opens a tool. Whether it needs a learner is the route guard's affair. */
export function useToolSelection(): SelectTool {
  const router = useAppRouter();
  const openScenarioDialogue = useScenarioDialogueEntry();
  return ({ title }) => (title === '情景对话' ? openScenarioDialogue() : router.push(TOOL_PATHS[title]));
}

/** Whoever has talked before begins with the conversations so far. */
function useScenarioDialogueEntry(): () => void {
  const router = useAppRouter();
  const { hydrated, user } = useAppSelector(({ auth }) => auth);
  const opening = useSingleFlightGuard();

  return () => {
    if (!hydrated) return;
    void opening.run(async () => {
      const hasHistory = user !== null && (await hasConversations(user.id));
      router.push(hasHistory ? '/scenario-dialogue-history' : '/scenario-dialogue');
    });
  };
}

/** Where they can't be read, the history screen is the one to say so. */
function hasConversations(userId: string): Promise<boolean> {
  return listConversations(userId).then(
    (conversations) => conversations.length > 0,
    () => true,
  );
}
