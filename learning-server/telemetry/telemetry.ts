import type { FastifyInstance } from 'fastify';
import {
  isAllowedTelemetryScreenName,
  isValidTelemetryActionName,
  sanitizeTelemetryProperties,
  TELEMETRY_LIMITS,
} from '../../src/contracts';
import { ApiError } from '../apiError';
import type { World } from '../world';

declare module '../world' {
  interface World {
    telemetry: ReturnType<typeof createTelemetry>;
  }
}

type CollectedEvent = {
  eventId: string;
  eventType: string;
  eventName: string;
  actionName?: string;
  screenName?: string;
  properties: Record<string, unknown>;
};

/** The tracker wraps each event twice, the second time as a text. */
type EventBatch = { data: { uid?: string; ue_pr: string }[] };

export function createTelemetry() {
  return {
    /** In the order of their arrival, each with whom the application and the token name. */
    events: [] as (CollectedEvent & { userId?: string; learnerId?: string })[],
  };
}

/** Collects what a build with telemetry tells about itself, and refuses whatever it has no business to tell. */
export function registerTelemetry(api: FastifyInstance, { learners, telemetry }: World): void {
  const options = { bodyLimit: TELEMETRY_LIMITS.maxRequestBodyBytes };
  api.post<{ Body: EventBatch }>('/telemetry/events', options, async (request) => {
    const batch = request.body.data;
    if (batch.length > TELEMETRY_LIMITS.maxBatchEvents) {
      throw new ApiError(400, '一次上报的事件过多。', 'telemetry-batch-too-large');
    }
    const events = batch.map(({ uid: userId, ue_pr: text }) => {
      const event: CollectedEvent = JSON.parse(text).data.data;
      if (!isAllowed(event)) throw new ApiError(400, '事件内容不合规。', 'telemetry-event-invalid');
      return { ...event, userId, learnerId: learners.of(request)?.id };
    });
    // An answer that got lost on its way brings the same events again.
    const knownIds = new Set(telemetry.events.map(({ eventId }) => eventId));
    telemetry.events.push(...events.filter(({ eventId }) => !knownIds.has(eventId)));
    return {};
  });
}

function isAllowed({ eventType, eventName, actionName, screenName, properties }: CollectedEvent): boolean {
  const allowedProperties = sanitizeTelemetryProperties(eventType, eventName, properties);
  return (
    isValidTelemetryActionName(eventType, eventName, actionName) &&
    (screenName === undefined || isAllowedTelemetryScreenName(screenName)) &&
    Object.keys(allowedProperties).length === Object.keys(properties).length
  );
}
