/** What the graphics memory held at the last drawn frame; `progs` is -1 when unknown, `at` the wall clock. */
export const gpuStat = { roots: 0, geoms: 0, texs: 0, progs: -1, at: 0 };
