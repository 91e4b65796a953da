import {
  ON_DEMAND_TTS_BATCH_MAX_ITEMS,
  ON_DEMAND_TTS_MAX_POLL_DURATION_MS,
  ON_DEMAND_TTS_POLL_INTERVAL_MS,
} from '@/contracts';
import { runWithDeadline, waitFor } from '@/platform/network/abort';
import { logDevEvent } from '@/platform/devLog';
import { createSerialQueue } from '@/platform/serialQueue';
import type { AskerToken } from '@/session/asker';
import { askAgain } from '@/session/askAgain';
import { keepTokenWithinApi } from '@/session/keepTokenWithinApi';
import { MobileAuthRequiredError } from '@/session/requestErrors';
import {
  PageAudioDownloadError,
  PageAudioDownloadTimeoutError,
  type PageAudioCacheSession,
} from './PageAudioCacheSession';
import { orderPageAudioItems, type PageAudioItem, type PageAudioItemState } from './pageAudioItems';
import { createServerTtsAuthRequiredError, showServerTtsAuthRequiredAlert } from './serverTtsErrors';
import { getTtsAssetsStatusBatch, resolveTtsAssetsBatch, type TtsAsset } from './ttsAssetsApi';

/** For so long, a sound that takes its time holds up those that come after it on the page. */
const PATIENCE_MS = 5_000;

/** An article may have forty sounds and not do without one of them, on a connection that loses every twentieth. */
const LONGEST_ROW_OF_TRIES = 4;
const RETRY_INTERVAL_MS = 1_000;

/** After that, the speech service is asked once more: a weak connection may have lost the question. */
const LONGEST_SILENCE_MS = 30_000;

/** Dozens of sounds may arrive at once: a page isn't drawn anew for each of them. */
const DRAWING_PAUSE_MS = 100;

const IDLE: PageAudioItemState = { status: 'idle' };
const SIGN_IN_AGAIN = '登录状态已失效，请重新登录后重试。';
const STILL_PENDING = '语音生成等待超时，请稍后重试。';
const WITHOUT_SOURCE = '当前词条缺少可用的语音来源。';

/** Speech that the server is still making, with everything on the page that waits for it. */
type PendingAsset = { items: PageAudioItem[]; since: number };

/**
 * Turns a page's audio into files on the device before the learner asks for it. One belongs to one open page and
 * one access token; every outcome, failures too, is the state of an item.
 */
export class PageAudioPrefetchManager {
  private readonly life = new AbortController();
  private readonly items = new Map<string, PageAudioItem>();
  private readonly listeners = new Set<() => void>();
  private readonly runInTurn = createSerialQueue();
  private readonly pending = new Map<string, PendingAsset>();
  private isPolling = false;
  private states: ReadonlyMap<string, PageAudioItemState> = new Map();
  /** The server has refused the access token: until a retry, nothing more is asked. */
  private isRefused = false;

  constructor(
    private readonly cache: PageAudioCacheSession,
    private readonly accessToken: AskerToken,
  ) {}

  /** Not for drawing: views read `usePageAudioStates`, which redraws them. */
  getState = (requestKey: string): PageAudioItemState => this.states.get(requestKey) ?? IDLE;

  /** All states; another record after every change. */
  getStates = () => this.states;

  subscribe = (listener: () => void) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };

  /** For views: tells of the first change at once, and of those that follow closely together. */
  subscribeToDraw = (listener: () => void) => {
    let pause: ReturnType<typeof setTimeout> | undefined;
    let hasNews = false;
    const draw = () => {
      hasNews = false;
      clearTimeout(pause);
      pause = setTimeout(() => {
        pause = undefined;
        if (hasNews) draw();
      }, DRAWING_PAUSE_MS);
      listener();
    };
    const unsubscribe = this.subscribe(() => {
      // Once nothing more is under way, the page may wait for just this one.
      if (pause && this.isFetching()) hasNews = true;
      else draw();
    });
    return () => {
      clearTimeout(pause);
      unsubscribe();
    };
  };

  /** Makes items known, so that a press can ask for them by key. */
  registerItems(items: PageAudioItem[]): void {
    for (const item of items) {
      const former = this.items.get(item.requestKey);
      this.items.set(item.requestKey, item);
      // Its address may have expired, and this one has not been tried.
      const isNewAddress = item.sourceUri !== former?.sourceUri;
      if (isNewAddress && this.getState(item.requestKey).status === 'failed') this.setState(item, IDLE);
    }
  }

  /**
   * Fetches what has not been fetched yet, after everything that was asked for before. Completes when the next items
   * may follow: a sound that takes long comes later.
   */
  prepare(items: PageAudioItem[]): Promise<void> {
    this.registerItems(items);
    return this.runInTurn(async () => {
      const isOver = new AbortController();
      const work = this.prepareNow(items).finally(() => isOver.abort());
      await Promise.race([work, waitFor(PATIENCE_MS, isOver.signal).catch(() => {})]);
    });
  }

  /** Like `prepare`, and tries once more what has failed. */
  retryFailed(items: PageAudioItem[]): Promise<void> {
    this.isRefused = false;
    for (const item of items) {
      if (this.getState(item.requestKey).status === 'failed') this.setState(item, IDLE);
    }
    return this.prepare(items);
  }

  /**
   * The local file of an item, as soon as it is there. For a press: an item that nobody has fetched is fetched
   * now, one that has failed is tried again, and a guest who wants speech is asked to sign in.
   */
  async waitUntilReady(requestKey: string, signal?: AbortSignal): Promise<string> {
    const startedAt = Date.now();
    const { status, localUri } = this.getState(requestKey);
    const item = this.items.get(requestKey);
    if (!item?.sourceUri && !item?.descriptor) throw new Error(WITHOUT_SOURCE);
    if (status !== 'ready' && !item.sourceUri && this.accessToken === null) {
      showServerTtsAuthRequiredAlert();
      throw createServerTtsAuthRequiredError();
    }
    if (status === 'idle' || status === 'failed') {
      this.isRefused = false;
      if (status === 'failed') this.setState(item, IDLE);
      // Past the queue, in which one piece of speech that is still being made would hold up everything.
      void this.prepareNow([item]);
    }
    // The server may keep it waiting together with others, of which one takes long.
    if (status === 'resolving') void this.resolve([item]);

    const file = localUri ?? (await this.waitForOutcome(requestKey, signal));
    logDevEvent('LEARNING_TTS_METRIC', {
      event: 'learning_tts_click_audio_ready',
      ...(localUri ? { cacheHit: true } : { cacheHit: false, waitMs: Date.now() - startedAt }),
    });
    return file;
  }

  /** For a file that can't be played: a recording plays from its address instead, speech is fetched once more. */
  readonly discardFile = (uri: string): void => {
    for (const [requestKey, { localUri }] of this.states) {
      const item = this.items.get(requestKey);
      if (localUri !== uri || !item) continue;
      this.cache.forget(item.cacheKey);
      this.setState(item, item.sourceUri ? { status: 'ready', localUri: item.sourceUri } : IDLE);
      if (!item.sourceUri) void this.prepareNow([item]);
    }
  };

  /** Ends the manager with all that waits for it. Files go with the cache session. */
  stop(): void {
    if (this.life.signal.aborted) return;
    this.life.abort();
    this.notify();
    this.listeners.clear();
  }

  private waitForOutcome(requestKey: string, signal?: AbortSignal): Promise<string> {
    return new Promise((resolve, reject) => {
      const leave = () => {
        unsubscribe();
        signal?.removeEventListener('abort', cancel);
      };
      const fail = (message: string) => {
        leave();
        reject(new Error(message));
      };
      const cancel = () => fail('aborted');
      const check = () => {
        const { status, localUri, error } = this.getState(requestKey);
        if (this.life.signal.aborted) return fail('audio-prefetch-session-stopped');
        if (status === 'failed') return fail(error ?? '');
        if (!localUri) return;
        leave();
        resolve(localUri);
      };
      const unsubscribe = this.subscribe(check);
      signal?.addEventListener('abort', cancel);
      if (signal?.aborted) cancel();
      else check();
    });
  }

  private async prepareNow(items: PageAudioItem[]): Promise<void> {
    const wanted = orderPageAudioItems(items).filter(this.isIdle);
    if (wanted.length === 0 || this.life.signal.aborted) return;
    // Another manager follows once it is known who is there: until then, files are refused to learners too.
    if (this.accessToken === undefined) return;
    // Speech of a guest stays idle: only a press asks to sign in.
    const speech = this.accessToken ? wanted.filter(({ sourceUri }) => !sourceUri) : [];
    await Promise.all([
      ...wanted.map((item) => item.sourceUri && this.download(item, item.sourceUri)),
      this.prepareSpeech(speech),
    ]);

    const countNow = (status: PageAudioItemState['status']) =>
      wanted.filter(({ requestKey }) => this.getState(requestKey).status === status).length;
    logDevEvent('LEARNING_TTS_METRIC', {
      event: 'learning_tts_page_prefetch_complete',
      requested: wanted.length,
      ready: countNow('ready'),
      failed: countNow('failed'),
    });
  }

  private async prepareSpeech(items: PageAudioItem[]): Promise<void> {
    for (let next = 0; next < items.length; next += ON_DEMAND_TTS_BATCH_MAX_ITEMS) {
      // A press may have taken some meanwhile.
      const batch = items.slice(next, next + ON_DEMAND_TTS_BATCH_MAX_ITEMS).filter(this.isIdle);
      if (batch.length > 0) await this.resolve(batch);
    }
    const isInTheMaking = ({ requestKey }: PageAudioItem) =>
      this.getState(requestKey).status === 'generating';
    while (items.some(isInTheMaking) && !this.life.signal.aborted) {
      await waitFor(ON_DEMAND_TTS_POLL_INTERVAL_MS, this.life.signal).catch(() => {});
    }
  }

  private readonly isFetching = () =>
    [...this.states.values()].some(({ status }) => !['idle', 'ready', 'failed'].includes(status));
  private readonly isIdle = ({ requestKey }: PageAudioItem) => this.getState(requestKey).status === 'idle';
  /** A press asks for itself, and may have had its answer. */
  private readonly isUnresolved = ({ requestKey }: PageAudioItem) =>
    this.getState(requestKey).status === 'resolving';

  /** Asks for the speech of some items; what the server has yet to make is asked about again. */
  private async resolve(items: PageAudioItem[]): Promise<void> {
    for (const item of items) this.setState(item, { status: 'resolving' });
    const body = {
      items: items.map(({ requestKey, descriptor }) => ({ requestKey, descriptor: descriptor! })),
    };
    let answer: Awaited<ReturnType<typeof resolveTtsAssetsBatch>>;
    try {
      answer = await this.ask((accessToken, signal) => resolveTtsAssetsBatch(accessToken, body, signal));
    } catch (failure) {
      return this.fail(items.filter(this.isUnresolved), (failure as Error).message);
    }

    await Promise.all(
      items.filter(this.isUnresolved).map((item) => {
        const entry = answer.items.find(({ requestKey }) => requestKey === item.requestKey);
        if (!entry) return this.fail([item], '语音资源解析响应不完整，请重试。');
        const { asset, error } = entry;
        if (!asset || error) return this.fail([item], error?.message || '语音资源解析失败。');
        if (!isPending(asset)) return this.settle([item], asset);

        const { items: others = [], since = Date.now() } = this.pending.get(asset.assetId) ?? {};
        this.pending.set(asset.assetId, { items: [...others, item], since });
        this.setState(item, { status: 'generating', assetId: asset.assetId });
        void this.followPending();
      }),
    );
  }

  private async followPending(): Promise<void> {
    if (this.isPolling) return;
    this.isPolling = true;
    while (this.pending.size > 0 && !this.life.signal.aborted) {
      await waitFor(ON_DEMAND_TTS_POLL_INTERVAL_MS, this.life.signal).catch(() => {});
      await this.poll();
    }
    this.isPolling = false;
  }

  private async poll(): Promise<void> {
    const take = (assetId: string) => {
      const { items = [] } = this.pending.get(assetId) ?? {};
      this.pending.delete(assetId);
      return items;
    };
    for (const [assetId, { since }] of this.pending) {
      if (Date.now() - since >= ON_DEMAND_TTS_MAX_POLL_DURATION_MS) {
        this.fail(take(assetId), STILL_PENDING, assetId);
      }
    }
    const assetIds = [...this.pending.keys()];
    if (assetIds.length === 0) return;

    let answer: Awaited<ReturnType<typeof getTtsAssetsStatusBatch>>;
    try {
      answer = await this.ask((accessToken, signal) =>
        getTtsAssetsStatusBatch(accessToken, assetIds, signal),
      );
    } catch {
      // After a refusal no later answer will come; after anything else the next second may bring one.
      if (this.isRefused) for (const assetId of assetIds) this.fail(take(assetId), SIGN_IN_AGAIN, assetId);
      return;
    }
    for (const { assetId, asset, error } of answer.items) {
      if (!asset || error) this.fail(take(assetId), error?.message || '语音状态查询失败。', assetId);
      // Not waited for: one slow file would hold up the others.
      else if (!isPending(asset)) void this.settle(take(assetId), asset);
    }
  }

  /** One call of the speech service, which answers soon, also about speech that it has yet to make. */
  private async ask<Answer>(
    call: (accessToken: string, signal: AbortSignal) => Promise<Answer>,
  ): Promise<Answer> {
    if (!this.accessToken || this.isRefused) throw new Error(SIGN_IN_AGAIN);
    const { accessToken } = this;
    const deadline = {
      timeoutMs: LONGEST_SILENCE_MS,
      signal: this.life.signal,
      createFailure: () => new Error(STILL_PENDING),
    };
    try {
      return await askAgain(() => runWithDeadline(deadline, (signal) => call(accessToken, signal)));
    } catch (failure) {
      if (failure instanceof MobileAuthRequiredError) this.isRefused = true;
      throw failure;
    }
  }

  private async settle(items: PageAudioItem[], asset: TtsAsset): Promise<void> {
    const { assetId, status, playbackUrl, error } = asset;
    if (status === 'completed' && playbackUrl) {
      await Promise.all(items.map((item) => this.download(item, playbackUrl, assetId)));
    } else {
      this.fail(items, error?.message || '语音生成失败。', assetId);
    }
  }

  private async download(item: PageAudioItem, url: string, assetId?: string): Promise<void> {
    if (this.life.signal.aborted) return;
    try {
      const localUri = await this.fetchFile(item, url, assetId).catch(async (failure: unknown) => {
        const freshUrl = assetId && isExpiry(failure) && (await this.fetchPlaybackUrl(assetId));
        if (!freshUrl) throw failure;
        return this.fetchFile(item, freshUrl, assetId);
      });
      this.setState(item, { status: 'ready', assetId, localUri, downloadProgress: 1 });
    } catch (failure) {
      const freshUrl = this.items.get(item.requestKey)?.sourceUri;
      if (item.sourceUri && freshUrl && freshUrl !== url) return this.download(item, freshUrl);
      this.fail([item], (failure as Error).message, assetId);
    }
  }

  private async fetchFile(item: PageAudioItem, url: string, assetId?: string): Promise<string> {
    const show = (downloadProgress: number) =>
      this.setState(item, { status: 'downloading', assetId, downloadProgress });
    const requestHeaders = keepTokenWithinApi(url, item.requestHeaders);
    for (let tries = 1; ; tries += 1) {
      show(0);
      try {
        return await this.cache.download({
          cacheKey: item.cacheKey,
          sourceUri: url,
          requestHeaders,
          onProgress: show,
        });
      } catch (failure) {
        if (this.life.signal.aborted || tries >= countTries(failure)) throw failure;
      }
      if (tries > 1) await waitFor((tries - 1) * RETRY_INTERVAL_MS, this.life.signal);
    }
  }

  private async fetchPlaybackUrl(assetId: string): Promise<string | undefined> {
    const answer = await this.ask((accessToken, signal) =>
      getTtsAssetsStatusBatch(accessToken, [assetId], signal),
    );
    return answer.items[0]?.asset?.playbackUrl;
  }

  private fail(items: PageAudioItem[], error: string, assetId?: string): void {
    for (const item of items) {
      this.setState(item, { status: 'failed', assetId, error: error || '音频准备失败。' });
    }
  }

  private setState({ requestKey }: PageAudioItem, state: PageAudioItemState): void {
    if (this.life.signal.aborted) return;
    this.states = new Map(this.states).set(requestKey, state);
    this.notify();
  }

  private notify(): void {
    for (const listener of [...this.listeners]) listener();
  }
}

function isPending({ status }: TtsAsset): boolean {
  return status === 'pending' || status === 'processing';
}

/** How often a file is asked for that fails in this way. */
function countTries(failure: unknown): number {
  if (failure instanceof PageAudioDownloadError) return failure.status >= 500 ? 2 : 1;
  // Of half a minute's silence, a learner has enough after the second time.
  return failure instanceof PageAudioDownloadTimeoutError ? 2 : LONGEST_ROW_OF_TRIES;
}

/** Signed addresses are refused once their time is over. */
function isExpiry(failure: unknown): boolean {
  return failure instanceof PageAudioDownloadError && [401, 403].includes(failure.status);
}
