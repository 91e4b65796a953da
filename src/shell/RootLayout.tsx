import { PlatformStatusBar } from '@/platform/statusBar';
import { loadWhenShown } from '@/ui/loadWhenShown';
import { PrivacyBootstrap } from './consent/PrivacyBootstrap';
import { RuntimeLoadingFallback } from './RuntimeLoadingFallback';
import { TelemetryErrorBoundary } from './TelemetryErrorBoundary';

// Loaded on demand: nothing of the runtime may start before the learner has agreed.
const ConsentedAppRuntime = loadWhenShown(async () => {
  const runtime = await import('./runtime/ConsentedAppRuntime');
  return runtime.ConsentedAppRuntime;
});

export function RootLayout() {
  return (
    <>
      {/* Android's own are white. Here it also holds before the learner has agreed, and after a crash. */}
      <PlatformStatusBar style="dark" />
      <PrivacyBootstrap>
        <TelemetryErrorBoundary>
          <ConsentedAppRuntime fallback={<RuntimeLoadingFallback />} />
        </TelemetryErrorBoundary>
      </PrivacyBootstrap>
    </>
  );
}
