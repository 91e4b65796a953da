export { ScenarioDialogueHistoryScreen as default } from '@/dialogue/ScenarioDialogueHistoryScreen';
