import { FiberProvider, useContextBridge } from 'its-fine';
import {
  createContext,
  type PropsWithChildren,
  type ReactNode,
  use,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { Animated, Platform, StyleSheet, View } from 'react-native';

import { subscribeToBackAction } from '@/platform/backAction';
import { uiKitThemeConfig } from '../designTokens';
import { moveFocusInto, takeFocus } from './layerInput';
import { withholdInput } from './withholdInput';

/** From the lowest to the highest. System alerts are the platform's own and lie above them all. */
const LAYER_KINDS = ['sheet', 'dialog', 'toast'] as const;

type LayerProps = {
  kind: (typeof LAYER_KINDS)[number];
  /** The back action, as `subscribeToBackAction` takes it. Without it a sheet or dialog stays where it is. */
  onBack?: () => void;
  /**
   * It has closed and only moves out of sight. Until it has, it takes touches without heeding them: the second
   * of two quick presses must not reach what lies below.
   */
  isLeaving?: boolean;
  children: ReactNode;
};

/** A dialog that has closed stays, leaving, until it has faded. */
type PlacedLayer = LayerProps & { id: string };

type LayerPlaces = { put: (layer: PlacedLayer) => void; remove: (id: string) => void };

const FADE_MS = 180;

const LayerPlacesContext = createContext<LayerPlaces | null>(null);

/**
 * Fills the screen, above everything that is not a layer, in the order sheet, dialog, toast, whoever draws it:
 * `{isOpen && <Layer kind="dialog" onBack={close}>…</Layer>}`. Its views see the contexts of the place where it
 * is written. `AppDialog`, `AppBottomSheet` and toasts bring their own layer.
 *
 * React Native's Modal cannot do this: it is a window above everything, toasts included.
 */
export function Layer(layer: LayerProps) {
  const places = use(LayerPlacesContext);
  if (!places) return <View style={styles.layer}>{layer.children}</View>;
  return (
    <FiberProvider>
      <LayerSender places={places} {...layer} />
    </FiberProvider>
  );
}

function LayerSender({ places, children, ...layer }: LayerProps & { places: LayerPlaces }) {
  // A context may change while the children stay the same, so each redraw must send a new element.
  'use no memo';
  const id = useId();
  const Contexts = useContextBridge();
  const holdsFocus = layer.kind !== 'toast' && !layer.isLeaving;

  useLayoutEffect(() => (holdsFocus ? takeFocus() : undefined), [holdsFocus]);
  useLayoutEffect(() => places.put({ ...layer, id, children: <Contexts>{children}</Contexts> }));
  useLayoutEffect(() => () => places.remove(id), [places, id]);
  return null;
}

/** Draws the layers. It stands once, near the root, around everything that may open one. */
export function LayerHost({ children }: PropsWithChildren) {
  const [layers, setLayers] = useState<PlacedLayer[]>([]);
  const [places] = useState<LayerPlaces>(() => ({
    put: (layer) => setLayers((present) => putLayer(present, layer)),
    remove: (id) => setLayers((present) => removeLayer(present, id)),
  }));
  const topModal = layers.filter((layer) => layer.kind !== 'toast' && !layer.isLeaving).at(-1);

  return (
    <LayerPlacesContext value={places}>
      <View style={styles.host}>
        <View {...withholdInput(topModal !== undefined)} style={[styles.content, topModal && styles.covered]}>
          {children}
        </View>
        {layers.map((layer) =>
          layer.kind === 'toast' ? (
            <View key={layer.id} style={styles.layer}>
              {layer.children}
            </View>
          ) : (
            <ModalLayer
              key={layer.id}
              layer={layer}
              isTop={layer === topModal}
              onFaded={() => setLayers((present) => present.filter(({ id }) => id !== layer.id))}
            />
          ),
        )}
      </View>
    </LayerPlacesContext>
  );
}

/** Of two layers of one kind, the one opened later lies above. */
function putLayer(present: PlacedLayer[], layer: PlacedLayer): PlacedLayer[] {
  if (present.some(({ id }) => id === layer.id)) {
    return present.map((other) => (other.id === layer.id ? layer : other));
  }
  return [...present, layer].sort((a, b) => LAYER_KINDS.indexOf(a.kind) - LAYER_KINDS.indexOf(b.kind));
}

function removeLayer(present: PlacedLayer[], id: string): PlacedLayer[] {
  return present.flatMap((layer) => {
    if (layer.id !== id) return layer;
    return layer.kind === 'dialog' ? { ...layer, isLeaving: true } : [];
  });
}

type ModalLayerProps = { layer: PlacedLayer; isTop: boolean; onFaded: () => void };

function ModalLayer({ layer, isTop, onFaded }: ModalLayerProps) {
  const view = useRef<View>(null);
  const goBack = useEffectEvent(() => layer.onBack?.());

  useEffect(() => {
    if (view.current) moveFocusInto(view.current);
  }, []);
  useEffect(() => (isTop ? subscribeToBackAction(() => goBack()) : undefined), [isTop]);

  const content = (
    <View ref={view} {...withholdInput(!isTop)} style={[styles.content, !isTop && styles.covered]}>
      {layer.children}
    </View>
  );
  // Sheets bring a movement of their own.
  if (layer.kind === 'sheet') {
    return (
      <View collapsable={false} style={[styles.layer, layer.isLeaving && styles.leaving]}>
        {content}
      </View>
    );
  }
  return (
    <Fade isLeaving={layer.isLeaving === true} onFaded={onFaded}>
      {content}
    </Fade>
  );
}

function Fade({
  isLeaving,
  onFaded,
  children,
}: PropsWithChildren<{ isLeaving: boolean; onFaded: () => void }>) {
  const [opacity] = useState(() => new Animated.Value(0));
  const reportFaded = useEffectEvent(onFaded);

  useEffect(() => {
    const fade = Animated.timing(opacity, {
      toValue: isLeaving ? 0 : 1,
      duration: FADE_MS,
      useNativeDriver: Platform.OS !== 'web',
    });
    fade.start(({ finished }) => {
      if (finished && isLeaving) reportFaded();
    });
    return () => fade.stop();
  }, [opacity, isLeaving]);

  return (
    <Animated.View style={[styles.layer, isLeaving && styles.leaving, { opacity }]}>{children}</Animated.View>
  );
}

const styles = StyleSheet.create({
  host: { flex: 1, backgroundColor: uiKitThemeConfig.themes.light.background },
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  leaving: { pointerEvents: 'auto' },
  content: { flex: 1, pointerEvents: 'box-none' },
  covered: { pointerEvents: 'none' },
});
