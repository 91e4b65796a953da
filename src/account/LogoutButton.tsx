import LogOut from 'lucide-react-native/icons/log-out';
import { useState } from 'react';
import { AppDialog } from '@/ui/layers/AppDialog';
import { MenuRow } from './MenuRow';

export function LogoutButton({ onLogout }: { onLogout: () => void }) {
  const [isAsking, setIsAsking] = useState(false);
  const stopAsking = () => setIsAsking(false);

  const handleLogout = () => {
    stopAsking();
    onLogout();
  };

  return (
    <>
      <MenuRow glyph={LogOut} label="退出登录" hasChevron={false} onPress={() => setIsAsking(true)} />
      <AppDialog
        visible={isAsking}
        title="确认退出登录？"
        body="退出后需要重新登录才能继续同步学习记录。"
        onClose={stopAsking}
        secondaryAction={{ label: '取消', onPress: stopAsking }}
        primaryAction={{ label: '确认', onPress: handleLogout }}
      />
    </>
  );
}
