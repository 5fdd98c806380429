import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { T4 } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R, SPACE } from '@/ui/tokens';
import { MAP_CREDIT_GROUND, MAP_FAB_SIZE, MAP_SURFACE, mapRouteSheetBottom } from '../chrome/chromeLayout';
import { FIELD_MAP_MAX_ZOOM } from './fieldCamera';

const BEYOND_TILES = T4(
  'これ以上拡大しても地図タイルはありません',
  'No map tiles beyond this zoom',
  '再放大就沒有地圖圖磚了',
  '再放大就没有地图瓦片了',
);
const TAP_A_ROUTE = T4('ルートをタップして選択', 'Tap a route to select it', '點一下路線即可選取', '点一下路线即可选中');
/** Names of sources, the same in every language. */
const CREDIT = '出典: 国土地理院タイル · Terrarium DEM (Mapzen/AWS)';

type FieldMapNotesProps = {
  zoom: number;
  bottomChromeTop: number | null;
  showsFacilities: boolean;
  /** There are routes to tap. */
  invites: boolean;
  /** Of the selected route; empty when it has none. */
  routeName: string | null;
  onClearRoute: () => void;
};

/** What stands over the flat map: the selected route, hints, and where the map comes from. */
export function FieldMapNotes({ zoom, bottomChromeTop, showsFacilities, invites, routeName, onClearRoute }: FieldMapNotesProps) {
  const say = useText();
  const insets = useSafeAreaInsets();
  const overBottomChrome = { bottom: mapRouteSheetBottom(bottomChromeTop) };
  return (
    <>
      {zoom > FIELD_MAP_MAX_ZOOM + 0.5 && (
        <View pointerEvents="none" style={[styles.banner, { top: insets.top + 8 }]}>
          <Icon name="cloud-offline-outline" size={14} color={C.warn} />
          <Text style={styles.text}>{say(BEYOND_TILES)}</Text>
        </View>
      )}
      {routeName !== null ? (
        <PressScale testID="map-2d-route" accessibilityLabel={routeName} onPress={onClearRoute} style={[styles.route, overBottomChrome]}>
          <Icon name="trail-sign-outline" size={16} />
          <Text numberOfLines={1} style={styles.routeName}>
            {routeName}
          </Text>
          <Icon name="close" size={18} color={C.mut} />
        </PressScale>
      ) : (
        invites && (
          <View pointerEvents="none" style={[styles.hint, overBottomChrome]}>
            <Text testID="map-2d-route-hint" maxFontSizeMultiplier={1.3} style={styles.text}>
              {say(TAP_A_ROUTE)}
            </Text>
          </View>
        )
      )}
      <View pointerEvents="none" style={styles.credit}>
        <Credit text={CREDIT} />
        {showsFacilities && <Credit text={say(UI.attrOsm)} />}
      </View>
    </>
  );
}

/** Does not grow with the phone's text size: in large text the credits would take the place of the map. */
const Credit = ({ text }: { text: string }) => (
  <Text allowFontScaling={false} numberOfLines={1} style={styles.creditText}>
    {text}
  </Text>
);

const styles = StyleSheet.create({
  banner: {
    position: 'absolute',
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: R.pill,
    ...MAP_SURFACE,
  },
  text: { fontSize: 13.5, lineHeight: 19, fontWeight: '600', color: C.ink },
  route: {
    position: 'absolute',
    left: SPACE.side,
    right: SPACE.side,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: MAP_FAB_SIZE,
    paddingHorizontal: 14,
    borderRadius: R.md,
    ...MAP_SURFACE,
  },
  routeName: { flex: 1, fontSize: 15, lineHeight: 21, fontWeight: '700', color: C.ink },
  hint: {
    position: 'absolute',
    alignSelf: 'center',
    paddingHorizontal: 14,
    paddingVertical: 6,
    borderRadius: R.pill,
    ...MAP_SURFACE,
  },
  credit: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: 8,
    paddingVertical: 3,
    backgroundColor: MAP_CREDIT_GROUND,
  },
  creditText: { fontSize: 10.5, lineHeight: 14, color: C.body },
});
