import { T4 } from '@/core/text/text';

export const FOLLOW_COPY = {
  locate: T4('現在地を追う', 'Follow my position', '跟隨我的位置', '跟随我的位置'),
  facilities: T4('施設を表示', 'Show facilities', '顯示設施', '显示设施'),
  meet: T4('集合', 'MEET', '集合', '集合'),
  meetHere: T4('ここに集合', 'Meet here', '在這裡集合', '在这里集合'),
  nameless: T4('仲間', 'friend', '夥伴', '伙伴'),
};
