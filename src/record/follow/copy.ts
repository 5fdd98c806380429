import { T4 } from '@/core/text/text';

export const FOLLOW_COPY = {
  locate: T4('現在地を追う', 'Follow my position', '跟隨我的位置', '跟随我的位置'),
  facilities: T4('施設を表示', 'Show facilities', '顯示設施', '显示设施'),
};
