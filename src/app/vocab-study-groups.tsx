export { VocabStudyGroupsScreen as default } from '@/vocab/VocabStudyGroupsScreen';
