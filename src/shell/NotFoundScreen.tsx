import MapPinOff from 'lucide-react-native/icons/map-pin-off';
import { PlainPage } from './PlainPage';

/** For an address that leads nowhere: an old link, a slip of the pen. */
export function NotFoundScreen() {
  return <PlainPage glyph={MapPinOff} title="没有找到这个页面" text="链接可能已经失效，或者地址有误。" />;
}
