import type { WebSocket } from 'ws';
import { auth } from './backend/auth';
import { functions } from './backend/functions';
import { realtime } from './backend/realtime';
import { briefing } from './briefing';
import { community } from './community/service';
import { compare } from './compare';
import { friends } from './friends';
import { guideChat } from './guides/chat';
import { guidePages } from './guides/pages';
import { guideService } from './guides/service';
import { replay } from './replay/replay';
import type { Handler } from './reply';
import { terrain } from './terrain/web';
import { tiles } from './tiles/tiles';
import { watchPage } from './watch/watchPage';
import { elevation } from './weather/elevation';
import { forecast } from './weather/forecast';
import { webOrigin } from './webOrigin';

/**
 * Who answers what: a host, or a host and the beginning of a path. The longest match wins.
 * A new service is a `Handler` in a file or folder beside this one and a line here.
 */
export const HOSTS: Record<string, Handler> = {
  'kelvaronplaceholder.supabase.co/auth/v1/': auth,
  'kelvaronplaceholder.supabase.co/rest/v1/rpc/': functions,
  'kelvaron.example': webOrigin,
  'kelvaron.example/api/ai': briefing,
  'kelvaron.example/api/friends': friends,
  'kelvaron.example/api/compare': compare,
  'kelvaron.example/api/community/': community,
  'kelvaron.example/terrain/': terrain,
  'kelvaron.example/osm/': terrain,
  'kelvaron.example/api/public/': guideService,
  'kelvaron.example/api/chat/': guideChat,
  'guides.kelvaron.example': guidePages,
  'kelvaron.example/guides/': guidePages,
  'kelvaron.example/ja/guides/': guidePages,
  'kelvaron.example/zh-Hant/guides/': guidePages,
  'kelvaron.example/watch/': watchPage,
  'kelvaron.example/plan/': replay,
  'kelvaron.example/ja/plan/': replay,
  'cyberjapandata.gsi.go.jp/xyz/': tiles,
  's3.amazonaws.com/elevation-tiles-prod/': tiles,
  'api.open-meteo.com/v1/forecast': forecast,
  'api.open-meteo.com/v1/elevation': elevation,
};

/** The same for WebSockets. */
const SOCKETS: Record<string, (socket: WebSocket) => void> = {
  'kelvaronplaceholder.supabase.co/realtime/v1/websocket': realtime,
};

export const handlerFor = (host: string, path: string): Handler | undefined => longestMatch(HOSTS, host + path);
export const socketHandlerFor = (address: string) => longestMatch(SOCKETS, address);

function longestMatch<Served>(table: Record<string, Served>, address: string): Served | undefined {
  const match = Object.keys(table)
    .filter((start) => address === start || address.startsWith(start.includes('/') ? start : `${start}/`))
    .sort((a, b) => b.length - a.length)[0];
  return match === undefined ? undefined : table[match];
}
