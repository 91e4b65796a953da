import { Component, type ReactNode } from 'react';
import { getTelemetryScreenName, trackError } from '@/telemetry/telemetry';
import { FatalErrorFallback } from './FatalErrorFallback';

type Props = { children: ReactNode; fallback?: ReactNode };

/** After a view has failed there is no way back: what its neighbours hold can't be trusted any more. */
export class TelemetryErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  componentDidCatch(error: unknown) {
    try {
      trackError({ error, screenName: getTelemetryScreenName(), severity: 'fatal' });
    } catch {
      // The learner sees the fatal-error page either way.
    }
  }

  render() {
    return this.state.hasFailed ? (this.props.fallback ?? <FatalErrorFallback />) : this.props.children;
  }
}
