export { VocabAddWordbookScreen as default } from '@/vocab/VocabAddWordbookScreen';
