import { DelayedNotice } from './search/DelayedNotice';
import { StatusCard } from './StatusCard';

/** The search waits for the server and goes on by itself. Right after the start that is no news yet. */
export function OfflineState() {
  return (
    <DelayedNotice>
      <StatusCard title="暂时连不上服务器" body="这个词要在线查询，恢复连接后会自动继续。" />
    </DelayedNotice>
  );
}
