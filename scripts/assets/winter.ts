// Draws the curated peaks under snow, as the app shows them without signal: npx tsx --tsconfig tsconfig.node.json scripts/assets/winter.ts
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { AREAS } from '@/core/areas/areas';
import { survey } from '../../sandbox/terrain/ground';
import { winterImage } from '../../sandbox/terrain/images';

const HALF_SIZE_KM = 5;
const SIZE_PX = 1024;

for (const { id, center } of AREAS) {
  const picture = await winterImage(survey(center, HALF_SIZE_KM, SIZE_PX + 1), SIZE_PX);
  const { size } = await sharp(picture)
    .jpeg({ quality: 46, mozjpeg: true })
    .toFile(fileURLToPath(new URL(`../../assets/winter/${id}.wintersynth-clean.jpg`, import.meta.url)));
  console.log(id, size);
}
