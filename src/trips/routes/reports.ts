import { CANONICAL_WEB_ORIGIN } from '@/backend/settings';
import { type LocalizedText, T4 } from '@/core/text/text';

type ReportingGuide = 'blogger' | 'company';

/** What a guide has written about a peak, on the guide's own page. */
export type GuideReport = { guide: ReportingGuide; url: string; title: LocalizedText };

export const GUIDE_NAME: Readonly<Record<ReportingGuide, LocalizedText>> = {
  blogger: T4('見本のガイド', 'Sample guide', '範例嚮導', '示例向导'),
  company: T4('見本のガイド会社', 'Sample guide company', '範例嚮導公司', '示例向导公司'),
};

export const GUIDE_REPORT_KIND: Readonly<Record<ReportingGuide, LocalizedText>> = {
  blogger: T4('山行記録（ブログ）', 'Trip report (blog)', '山行紀錄（部落格）', '山行记录（博客）'),
  company: T4('コース紹介（本人サイト）', 'Route note (guide’s site)', '路線介紹（本人網站）', '路线介绍（本人网站）'),
};

// Samples, until guides have agreed to be named here.
const PAGES = `${CANONICAL_WEB_ORIGIN}/guides/samples`;

const tripReport = (page: string): GuideReport => ({
  guide: 'blogger',
  url: `${PAGES}/trip-reports/${page}/`,
  title: T4('見本：この山での一日', 'Sample: a day on this mountain', '範例：在這座山的一天', '示例：在这座山的一天'),
});

const routeNote = (title: LocalizedText): GuideReport => ({ guide: 'company', url: `${PAGES}/route-notes/`, title });
const ROUTE_NOTES = [
  routeNote(T4('見本：登りのコース', 'Sample: the way up', '範例：上山路線', '示例：上山路线')),
  routeNote(T4('見本：滑降のコース', 'Sample: the way down', '範例：滑降路線', '示例：滑降路线')),
];

const GUIDE_REPORTS: ReadonlyMap<string, readonly GuideReport[]> = new Map([
  ['yotei', [tripReport('yotei')]],
  ['asahidake', [tripReport('asahidake'), ...ROUTE_NOTES]],
  ['furanodake', [tripReport('furanodake'), ...ROUTE_NOTES]],
  ['tokachidake', [tripReport('tokachidake')]],
  ['sandanyama', [tripReport('sandanyama'), ...ROUTE_NOTES]],
  ['annupuri', [tripReport('niseko')]],
  ['iwaonupuri', [tripReport('niseko')]],
  ['yoichidake', [tripReport('yoichidake')]],
  ['shiribetsudake', [tripReport('shiribetsudake')]],
]);

export const guideReportsFor = (areaId: string): readonly GuideReport[] => GUIDE_REPORTS.get(areaId) ?? [];
