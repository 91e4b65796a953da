import Sprout from 'lucide-react-native/icons/sprout';
import { BackButton } from './BackButton';
import { PlainNotice } from './PlainNotice';

/** Stands in for a screen whose feature has not been opened to learners yet. */
export function NotOpenYetScreen() {
  return (
    <PlainNotice glyph={Sprout} title="这里还没有开放" text="这个功能正在准备中，请过一段时间再来看看。">
      <BackButton />
    </PlainNotice>
  );
}
