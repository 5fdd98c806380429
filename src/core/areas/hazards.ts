import { type Lang, type LocalizedText, pickStr, T4 } from '@/core/text/text';

export type HazardKind = 'fumarole' | 'restriction-zone' | 'vent' | 'crater' | 'crater-rim';

/** A standing volcanic hazard: a circle on the map and what to know of it. */
export type HazardZone = {
  readonly name: LocalizedText;
  readonly note: LocalizedText;
  readonly kind: HazardKind;
  readonly lon: number;
  readonly lat: number;
  readonly radiusM: number;
  /** The day on which the entry was last confirmed. */
  readonly asOf: string;
  /** The code under which the Japan Meteorological Agency reports on the volcano. */
  readonly jmaVolcano?: string;
  /** The eruption alert level on that day. */
  readonly jmaBakedLevel?: number;
};

/** A hazard zone with its texts in one language. */
export type AreaHazard = Omit<HazardZone, 'name' | 'note'> & { name: string; note: string };

export const areaHazards = (areaId: string, lang: Lang): AreaHazard[] =>
  (Object.hasOwn(AREA_HAZARDS, areaId) ? AREA_HAZARDS[areaId]! : []).map((zone) => ({
    ...zone,
    name: pickStr(zone.name, lang),
    note: pickStr(zone.note, lang),
  }));

const asOf = '2026-09-05';

// Two peaks share the craters of Mt Tokachi.
const CRATER_62_2 = { lon: 142.675, lat: 43.423 };
const NO_ENTRY_CIRCLE = {
  name: T4(
    '火口周辺規制 1.5km（警戒レベル2）',
    'JMA 1.5 km crater no-go (Alert L2)',
    '火口周邊 1.5 km 禁止進入（噴火警戒 L2）',
    '火山口周边 1.5 km 禁止进入（警戒 L2）',
  ),
  kind: 'restriction-zone',
  ...CRATER_62_2,
  radiusM: 1500,
  asOf,
  jmaVolcano: '108',
  jmaBakedLevel: 2,
} as const;
const ACTIVE_VENT: HazardZone = {
  name: T4('62-2火口（最も活発）', '62-2 crater (most active)', '62-2 火口（最活躍）', '62-2 火口（最活跃）'),
  note: T4(
    '強い噴気・火山ガス、高温地面で薄雪が空洞化。噴石の危険。',
    'Strong fumaroles + gas; hot ground, hidden voids, ballistic hazard.',
    '強烈噴氣與火山氣體；高溫地面使薄雪下形成空洞，並有噴石危險。',
    '强烈喷气与火山气体；高温地面使薄雪下形成空洞，并有喷石危险。',
  ),
  kind: 'vent',
  ...CRATER_62_2,
  radiusM: 120,
  asOf,
};
const FURIKOZAWA: HazardZone = {
  name: T4('振子沢噴気孔群', 'Furikozawa fumarole group', '振子澤噴氣孔群', '振子泽喷气孔群'),
  note: T4(
    '前十勝南斜面・振子沢最上部の噴気孔群（62-2火口に隣接、1972年出現）。2026年6月、高温ガスの活発な噴出をJMAが確認。',
    "Fumarole field high on Mae-Tokachi's south slope adjoining the 62-2 crater (venting since 1972); JMA confirmed vigorous hot-gas emission June 2026.",
    '位於前十勝南坡、振子澤最上部的噴氣孔群（緊鄰 62-2 火口，1972 年出現）。2026 年 6 月 JMA 確認有高溫氣體旺盛噴出。',
    '位于前十胜南坡、振子泽最上部的喷气孔群（紧邻 62-2 火口，1972 年出现）。2026 年 6 月 JMA 确认有高温气体旺盛喷出。',
  ),
  kind: 'fumarole',
  lon: 142.67341,
  lat: 43.42241,
  radiusM: 150,
  asOf,
};
const ANSEI_CRATER = {
  name: T4('安政火口（火山ガス）', 'Ansei crater (volcanic gas)', '安政火口（火山氣體）', '安政火口（火山气体）'),
  kind: 'fumarole',
  lon: 142.6622,
  lat: 43.4094,
  radiusM: 200,
  asOf,
} as const;

/** By peak, the most important zone first. Peaks without an entry have none. */
export const AREA_HAZARDS: Readonly<Record<string, readonly HazardZone[]>> = {
  asahidake: [
    {
      name: T4('地獄谷火口底（噴気孔群）', 'Jigokudani crater-floor fumaroles', '地獄谷火口底（噴氣孔群）', '地狱谷火口底（喷气孔群）'),
      note: T4(
        '馬蹄形火口の底に活発な噴気孔が多数。火山ガスと高温地面、薄雪の下の空洞に注意。風上を保つこと。',
        'Many active fumaroles on the horseshoe crater floor. Gas + hot ground; thin snow hides steam voids — stay upwind.',
        '馬蹄形火口底有許多活躍的噴氣孔。注意火山氣體、高溫地面與薄雪下的空洞，並保持在上風處。',
        '马蹄形火口底有许多活跃的喷气孔。注意火山气体、高温地面与薄雪下的空洞，并保持在上风处。',
      ),
      kind: 'fumarole',
      lon: 142.8405,
      lat: 43.6633,
      radiusM: 400,
      asOf,
      jmaVolcano: '107',
    },
    {
      name: T4('姿見の池周辺噴気孔', 'Sugatami-pond vents', '姿見之池周邊噴氣孔', '姿见之池周边喷气孔'),
      note: T4(
        '姿見の池のすぐ北東に噴気孔群（約1000年前の水蒸気噴火の小火口群）。冬は噴気周りの薄雪・空洞に注意。',
        'Steam vents just NE of Sugatami pond (a ~1000-year-old phreatic crater group). In winter, thin snow / voids around the vents.',
        '姿見之池東北側緊鄰噴氣孔群（約 1000 年前蒸氣噴發形成的小火口群）。冬季注意噴氣孔周圍的薄雪與空洞。',
        '姿见之池东北侧紧邻喷气孔群（约 1000 年前蒸气喷发形成的小火口群）。冬季注意喷气孔周围的薄雪与空洞。',
      ),
      kind: 'fumarole',
      lon: 142.8341,
      lat: 43.662,
      radiusM: 150,
      asOf,
      jmaVolcano: '107',
    },
  ],
  tokachidake: [
    {
      ...NO_ENTRY_CIRCLE,
      note: T4(
        '噴火警戒レベル2（2026-06-18〜）。62-2火口から約1.5km立入規制。山頂も規制内。出発前に最新のJMA情報を必ず確認。',
        'Alert L2 (since 2026-06-18): ~1.5 km no-entry around 62-2 crater — the summit is inside. Re-check the live JMA bulletin before every tour.',
        '噴火警戒 L2（2026-06-18 起）：62-2 火口周圍約 1.5 km 禁止進入，山頂也在範圍內。每次出發前務必確認最新的 JMA 公告。',
        '火山喷发警戒 L2（2026-06-18 起）：62-2 火口周围约 1.5 km 禁止进入，山顶也在范围内。每次出发前务必确认最新的 JMA 公告。',
      ),
    },
    ACTIVE_VENT,
    {
      name: T4('大正火口', 'Taisho crater (1926)', '大正火口', '大正火口'),
      note: T4(
        '東壁に活発な噴気。高温地面・空洞に注意。',
        'Active fumarole on the east wall; hot ground / voids.',
        '東側岩壁有活躍噴氣。注意高溫地面與空洞。',
        '东侧岩壁有活跃喷气。注意高温地面与空洞。',
      ),
      kind: 'crater',
      lon: 142.6755,
      lat: 43.4218,
      radiusM: 120,
      asOf,
    },
    {
      name: T4('グラウンド火口', 'Ground crater (basin)', '地面火口（盆地）', '地面火口（盆地）'),
      note: T4(
        '夏道・滑走線が横切る広い火口盆。周囲は高温地面と噴気。',
        'A broad crater basin the summit line crosses; hot ground + vents around it.',
        '夏季步道與滑行路線會穿越的寬廣火口盆地。周圍有高溫地面與噴氣。',
        '夏季步道与滑行路线会穿越的宽广火口盆地。周围有高温地面与喷气。',
      ),
      kind: 'crater',
      lon: 142.6818,
      lat: 43.4247,
      radiusM: 320,
      asOf,
    },
    {
      name: T4('摺鉢火口', 'Suribachi crater', '摺缽火口', '折钵火口'),
      note: T4(
        '北西斜面の擂鉢状火口。周辺に変質・噴気地。',
        'Bowl crater on the NW flank; altered/steaming ground nearby.',
        '西北坡的缽狀火口。周邊有變質與噴氣地面。',
        '西北坡的钵状火口。周边有变质与喷气地面。',
      ),
      kind: 'crater',
      lon: 142.68321,
      lat: 43.43028,
      radiusM: 200,
      asOf,
    },
    {
      name: T4(
        '十勝岳山頂（規制圏内）',
        'Tokachidake summit — inside the no-go zone',
        '十勝岳山頂（禁止進入範圍內）',
        '十胜岳山顶（禁入区内）',
      ),
      note: T4(
        '山頂はL2規制圏の内側（62-2火口から約1.1km）。周辺の火口群では高温地面・空洞・火山ガス。',
        'The summit lies inside the L2 zone (~1.1 km from the 62-2 crater); hot ground, steam voids and gas around the nearby craters.',
        '山頂位於 L2 禁止進入範圍內（距 62-2 火口約 1.1 km）。附近火口群有高溫地面、空洞與火山氣體。',
        '山顶位于 L2 禁入区内（距 62-2 火口约 1.1 km）。附近火口群有高温地面、空洞与火山气体。',
      ),
      kind: 'crater-rim',
      lon: 142.6863,
      lat: 43.4178,
      radiusM: 150,
      asOf,
    },
    FURIKOZAWA,
    {
      ...ANSEI_CRATER,
      note: T4(
        '十勝岳温泉から近く、谷にガスが滞留。岩壁崩落にも注意。規制外だが要警戒。',
        'Close to Tokachidake Onsen; gas pools in the basin, plus rockfall. Outside the no-go zone but a standing hazard.',
        '鄰近十勝岳溫泉，谷地會積聚氣體，也要注意岩壁崩落。雖在禁止進入範圍外，仍須警戒。',
        '邻近十胜岳温泉，谷地会积聚气体，也要注意岩壁崩落。虽在禁入区外，仍须警惕。',
      ),
    },
  ],
  sandanyama: [
    {
      ...NO_ENTRY_CIRCLE,
      note: T4(
        '噴火警戒レベル2（2026-06-18〜）。62-2火口から約1.5km立入規制。境界は三段山山頂・東側稜線のすぐそば — 山頂付近は圏内として扱うのが保守的。出発前に必ず最新のJMA発表を確認。',
        'Alert L2 (since 2026-06-18): ~1.5 km no-entry around the 62-2 crater. The boundary passes at the Sandanyama summit and east ridge — treat the summit area as inside unless the live bulletin shows otherwise.',
        '噴火警戒 L2（2026-06-18 起）：62-2 火口周圍約 1.5 km 禁止進入。邊界緊鄰三段山山頂與東側稜線 — 除非最新公告另有說明，請把山頂一帶視為在範圍內。出發前務必確認最新的 JMA 公告。',
        '火山喷发警戒 L2（2026-06-18 起）：62-2 火口周围约 1.5 km 禁止进入。边界紧邻三段山山顶与东侧棱线 — 除非最新公告另有说明，请把山顶一带视为在范围内。出发前务必确认最新的 JMA 公告。',
      ),
    },
    ACTIVE_VENT,
    FURIKOZAWA,
    {
      ...ANSEI_CRATER,
      note: T4(
        '東の谷の南、十勝岳温泉側の噴気谷。谷にガスが滞留、岩壁崩落にも注意。規制外だが要警戒。',
        'Steaming basin south of Higashi-no-tani toward Tokachidake Onsen; gas pools in the valley, plus rockfall. Outside the no-go zone but a standing hazard.',
        '東之谷南側、靠十勝岳溫泉的噴氣谷地。谷內會積聚氣體，也要注意岩壁崩落。雖在禁止進入範圍外，仍須警戒。',
        '东之谷南侧、靠十胜岳温泉的喷气谷地。谷内会积聚气体，也要注意岩壁崩落。虽在禁入区外，仍须警惕。',
      ),
    },
  ],
  iwaonupuri: [
    {
      name: T4(
        '山頂西側火口（硫黄・地熱変質地）',
        'Summit-west crater (sulphur / geothermal ground)',
        '山頂西側火口（硫磺・地熱變質地）',
        '山顶西侧火口（硫磺・地热变质地）',
      ),
      note: T4(
        '活火山ニセコ（気象庁監視）の最新活動火口。江戸後期〜20世紀初頭に噴気の記録。硫黄・変質地帯では積雪下の空洞・踏み抜きに注意。ニセコでは数値の噴火警戒レベルは運用されていない。',
        'The most recent vent of the JMA-listed Niseko volcano. Fumaroles were recorded from the late Edo period to the early 1900s; sulphur/altered ground can hide voids under snow. JMA does not operate a numeric eruption-alert level for Niseko.',
        '氣象廳監視的活火山二世古中，最近期活動過的火口。江戶後期至 20 世紀初有噴氣紀錄；硫磺與變質地帶的積雪下可能有空洞，小心踩穿。氣象廳未對二世古採用以數字分級的噴火警戒等級。',
        '气象厅监视的活火山二世古中，最近期活动过的火口。江户后期至 20 世纪初有喷气记录；硫磺与变质地带的积雪下可能有空洞，小心踩穿。气象厅未对二世古采用以数字分级的火山喷发警戒等级。',
      ),
      kind: 'crater',
      lon: 140.637,
      lat: 42.8855,
      radiusM: 250,
      asOf,
      jmaVolcano: '118',
    },
  ],
};
