import { OfflineManager, type OfflinePackStatus } from '@maplibre/maplibre-react-native';
import type { TileProgress, TileStore } from './contract';

export type { TilePack, TilePackOrder, TileProgress } from './contract';

const progressOf = ({ state, percentage, completedTileCount, completedTileSize }: OfflinePackStatus): TileProgress => ({
  state,
  percent: percentage,
  tiles: completedTileCount,
  bytes: completedTileSize,
});

export const tileStore: TileStore = {
  list: async () => (await OfflineManager.getPacks()).map(({ id, metadata }) => ({ id, metadata })),
  async create({ styleUrl, bounds, minZoom, maxZoom, metadata }, onProgress, onError) {
    const pack = await OfflineManager.createPack(
      { mapStyle: styleUrl, bounds, minZoom, maxZoom, metadata },
      (_, status) => onProgress(progressOf(status)),
      (_, { message }) => onError(message),
    );
    // A pack whose tiles are all on the phone is complete before anybody listens. Later reports need no such help.
    pack
      .status()
      .then((status) => onProgress(progressOf(status)))
      .catch(() => {});
  },
  status: async (id) => progressOf(await (await OfflineManager.getPack(id)).status()),
  delete: (id) => OfflineManager.deletePack(id),
};
