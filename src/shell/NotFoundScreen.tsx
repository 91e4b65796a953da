import MapPinOff from 'lucide-react-native/icons/map-pin-off';
import { BackButton } from './BackButton';
import { PlainNotice } from './PlainNotice';

/** For an address that leads nowhere: an old link, a slip of the pen. */
export function NotFoundScreen() {
  return (
    <PlainNotice glyph={MapPinOff} title="没有找到这个页面" text="链接可能已经失效，或者地址有误。">
      <BackButton />
    </PlainNotice>
  );
}
