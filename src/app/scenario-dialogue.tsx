export { ScenarioDialogueScreen as default } from '@/dialogue/ScenarioDialogueScreen';
