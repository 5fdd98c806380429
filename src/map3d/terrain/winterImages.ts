import type { ImageSourcePropType } from 'react-native';
import annupuri from '../../../assets/winter/annupuri.wintersynth-clean.jpg';
import asahidake from '../../../assets/winter/asahidake.wintersynth-clean.jpg';
import chisenupuri from '../../../assets/winter/chisenupuri.wintersynth-clean.jpg';
import furanodake from '../../../assets/winter/furanodake.wintersynth-clean.jpg';
import iwaonupuri from '../../../assets/winter/iwaonupuri.wintersynth-clean.jpg';
import kurodake from '../../../assets/winter/kurodake.wintersynth-clean.jpg';
import mekunnaidake from '../../../assets/winter/mekunnaidake.wintersynth-clean.jpg';
import muineyama from '../../../assets/winter/muineyama.wintersynth-clean.jpg';
import rishiri from '../../../assets/winter/rishiri.wintersynth-clean.jpg';
import sandanyama from '../../../assets/winter/sandanyama.wintersynth-clean.jpg';
import shiribetsudake from '../../../assets/winter/shiribetsudake.wintersynth-clean.jpg';
import tokachidake from '../../../assets/winter/tokachidake.wintersynth-clean.jpg';
import yoichidake from '../../../assets/winter/yoichidake.wintersynth-clean.jpg';
import yotei from '../../../assets/winter/yotei.wintersynth-clean.jpg';

/** The curated peaks under snow, by id. `scripts/assets/winter.ts` draws them. */
export const WINTER_IMAGES: Readonly<Record<string, ImageSourcePropType>> = {
  annupuri,
  asahidake,
  chisenupuri,
  furanodake,
  iwaonupuri,
  kurodake,
  mekunnaidake,
  muineyama,
  rishiri,
  sandanyama,
  shiribetsudake,
  tokachidake,
  yoichidake,
  yotei,
};
