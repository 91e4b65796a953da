export { NotOpenYetScreen as default } from '@/shell/NotOpenYetScreen';
