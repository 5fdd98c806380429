/*
 * The loops of src/conditions/drift/ as plain C, to measure them against. Takes the grid's columns, rows, post spacing in metres
 * and step, and its elevations as floats on stdin; writes the balance of every wind to stdout and the milliseconds to stderr.
 */
#include <math.h>
#include <stdint.h>
#include <stdio.h>
#include <stdlib.h>
#include <time.h>

#define RAD (M_PI / 180)
#define NEAR_RAYS 7
#define FAR_RAYS 3
#define FAR_POINTS 17

typedef struct {
  int rays, points;
  int places[NEAR_RAYS * 64];
  double per_m[64], rises[NEAR_RAYS * 4];
} Rays;

static const int FAR_RAY_OF[NEAR_RAYS] = {0, 0, 0, 1, 1, 2, 2};

static int nearest(double value) { return (int)floor(value + 0.5); }
static double clamp(double value, double least, double most) { return fmin(most, fmax(least, value)); }
static double share(double value) { return clamp(value, 0, 1); }
static double exact(double value) { return fabs(value) < 1e-12 ? 0 : value; }

static void aim(Rays *rays, double from_deg, int count, double first_deg, double step_deg, double first_m, double step_m, double spacing, int columns) {
  rays->rays = count;
  for (int ray = 0; ray < count; ray++) {
    double angle = (from_deg + first_deg + ray * step_deg) * RAD;
    for (int k = 0; k < rays->points; k++) {
      double m = first_m + k * step_m;
      rays->places[ray * rays->points + k] = nearest(m * exact(sin(angle)) / spacing) + nearest(-m * exact(cos(angle)) / spacing) * columns;
      rays->per_m[k] = 1 / m;
    }
  }
}

static void find_rises(Rays *rays, const float *land, int site, int step) {
  double h0 = land[site], h1 = land[site + step], h2 = land[site + 2 * step], h3 = land[site + 3 * step];
  for (int ray = 0, k = 0; ray < rays->rays; ray++) {
    double m0 = -INFINITY, m1 = m0, m2 = m0, m3 = m0;
    for (int n = 0; n < rays->points; n++, k++) {
      int at = site + rays->places[k];
      double per = rays->per_m[n];
      double r0 = (land[at] - h0) * per, r1 = (land[at + step] - h1) * per;
      double r2 = (land[at + 2 * step] - h2) * per, r3 = (land[at + 3 * step] - h3) * per;
      if (r0 > m0) m0 = r0;
      if (r1 > m1) m1 = r1;
      if (r2 > m2) m2 = r2;
      if (r3 > m3) m3 = r3;
    }
    double *rises = rays->rises + 4 * ray;
    rises[0] = m0, rises[1] = m1, rises[2] = m2, rises[3] = m3;
  }
}

int main(int argc, char **argv) {
  if (argc != 5) return 1;
  int W = atoi(argv[1]), H = atoi(argv[2]), step = atoi(argv[4]);
  double spacing = atof(argv[3]), cell = step * spacing;
  int nx = (W - 1) / step + 1, ny = (H - 1) / step + 1, cells = nx * ny;
  float *z = malloc(sizeof(float) * W * H);
  if (fread(z, sizeof(float), (size_t)W * H, stdin) != (size_t)W * H) return 1;

  struct timespec begun, done;
  clock_gettime(CLOCK_MONOTONIC, &begun);
  int rim = ceil(1000 / spacing), columns = W + 2 * rim;
  size_t posts = (size_t)columns * (H + 2 * rim + 1);
  float *land = malloc(sizeof(float) * posts);
  for (size_t i = 0; i < posts; i++) land[i] = -INFINITY;
  for (int y = 0; y < H; y++)
    for (int x = 0; x < W; x++) land[(y + rim) * columns + x + rim] = z[y * W + x];

  float *fields = calloc(cells, sizeof(float) * 8);
  float *east = fields, *north = east + cells, *curvature = north + cells, *deposit = curvature + cells;
  float *scour = deposit + cells, *settle = scour + 2 * cells;
  uint8_t *holds = calloc(cells, 1);
  int16_t *r = calloc((size_t)cells * 32, sizeof(int16_t));
#define AT(x, y) z[(int)clamp(y, 0, H - 1) * W + (int)clamp(x, 0, W - 1)]
#define ABOVE(dx, dy) (z[y * W + x] - (AT(x - (dx), y - (dy)) + AT(x + (dx), y + (dy))) / 2.0)
  int beside = fmax(1, nearest(200 / spacing)), corner = fmax(1, nearest(200 / M_SQRT2 / spacing));
  for (int c = 0; c < cells; c++) {
    int x = c % nx * step, y = c / nx * step;
    double e = (AT(x - step, y) - AT(x + step, y)) / ((fmin(x + step, W - 1) - fmax(x - step, 0)) * spacing);
    double n = (AT(x, y + step) - AT(x, y - step)) / ((fmin(y + step, H - 1) - fmax(y - step, 0)) * spacing);
    double steepness = sqrt(e * e + n * n), slope = atan(steepness);
    holds[c] = slope < 50 * RAD;
    if (steepness > 1e-9) east[c] = slope * e / steepness, north[c] = slope * n / steepness;
    double bend = ABOVE(beside, 0) + ABOVE(0, beside) + (ABOVE(corner, corner) + ABOVE(corner, -corner)) / M_SQRT2;
    curvature[c] = clamp(bend / 400 / 4 / 0.28, -0.5, 0.5);
  }

  int near_points = floor((300 + 1e-6) / cell), locals = fmax(1, floor((100 + 1e-6) / cell));
  Rays local = {.points = locals}, near = {.points = near_points - locals}, far = {.points = FAR_POINTS};
  float *line = calloc(nx > ny ? nx : ny, sizeof(float) * 2);
  for (int direction = 0; direction < 16; direction++) {
    double from = direction * 22.5, wind_e = exact(sin(from * RAD)), wind_n = exact(cos(from * RAD));
    aim(&local, from, NEAR_RAYS, -15, 5, cell, cell, spacing, columns);
    aim(&near, from, NEAR_RAYS, -15, 5, cell * (locals + 1), cell, spacing, columns);
    aim(&far, from, FAR_RAYS, -10, 10, 340, 40, spacing, columns);
    int by_column = fabs(wind_e) >= fabs(wind_n);
    double across = by_column ? wind_e : -wind_n, along = (by_column ? -wind_n : wind_e) / fabs(across), way = cell / fabs(across);

    for (int row = 0; row < ny; row++)
      for (int i = 0; i < nx; i += 4) {
        int site = (row * step + rim) * columns + i * step + rim;
        find_rises(&local, land, site, step);
        find_rises(&near, land, site, step);
        find_rises(&far, land, site, step);
        for (int k = 0; k < 4 && i + k < nx; k++) {
          int c = row * nx + i + k, nears = 0, fars = 0, outers = 0;
          double local_sum = 0, near_sum = 0, far_sum = 0, outer_sum = 0, far_angles[FAR_RAYS];
          for (int ray = 0; ray < FAR_RAYS; ray++) far_angles[ray] = atan(far.rises[4 * ray + k]);
          for (int ray = 0; ray < NEAR_RAYS; ray++) {
            double local_rise = local.rises[4 * ray + k], near_rise = near.rises[4 * ray + k];
            double local_angle = atan(local_rise), near_angle = near_rise > local_rise ? atan(near_rise) : local_angle;
            double far_angle = far_angles[FAR_RAY_OF[ray]], outer = near_angle > far_angle ? near_angle : far_angle;
            if (near_angle > -M_PI_2) local_sum += local_angle, near_sum += near_angle, nears++;
            if (far_angle > -M_PI_2) far_sum += far_angle, fars++;
            if (outer > -M_PI_2) outer_sum += outer, outers++;
          }
          if (!holds[c]) {
            scour[c] = settle[c] = scour[cells + c] = settle[cells + c] = 0;
            continue;
          }
          float sl = nears ? local_sum / nears / RAD : 0, sn = nears ? near_sum / nears / RAD : 0;
          float sf = fars ? far_sum / fars / RAD : sn, so = outers ? outer_sum / outers / RAD : 0;
          double crest = curvature[c];
          double speed = 1 + 0.5 * clamp((east[c] * wind_e + north[c] * wind_n) / (100 * RAD), -0.5, 0.5) + 0.5 * crest;
          int separated = sn > 20;
          double faster = share(2 * (speed - 1)), slower = share(2 * (1 - (separated ? speed * 0.25 : speed)));
          double haste = sl - sf > 7 && sf > 5 ? 2 : 1;
          double per_m = fmax(share(fmax(sl, 0.5 * sf) / 15) * (1 - faster), slower) * haste / 120;
          double per_m_strong = fmax(share((0.4 * sl + 0.6 * so) / 15) * (1 - faster), slower) * haste / 400;
          scour[c] = 0.5 * share(-sl / 15) + 0.5 * faster;
          settle[c] = 1 - exp(-way * (separated ? fmax(per_m, 1 / 60.0) : per_m));
          scour[cells + c] = fmax(0.5 * share(-fmin(sl, so) / 15) + 0.5 * faster, fmax(so < -2 ? 0.8 : 0, 0.8 * share(2 * crest)));
          settle[cells + c] = 1 - exp(-way * (separated ? fmax(per_m_strong, 1 / 300.0) : per_m_strong));
        }
      }

    int lines = by_column ? nx : ny, length = by_column ? ny : nx, to_line = by_column ? 1 : nx, to_cell = by_column ? nx : 1;
    int first = across > 0 ? (lines - 1) * to_line : 0, shift = floor(along);
    double part = along - shift;
    for (int plane = 0; plane < 2; plane++) {
      double deposited = 0, scoured = 0;
      for (int k = 0; k < length; k++) line[k] = 0;
      for (int l = 0; l < lines; l++) {
        const float *arriving = line + l % 2 * length;
        float *leaving = line + (l + 1) % 2 * length;
        for (int k = 0, c = first + (across > 0 ? -l : l) * to_line; k < length; k++, c += to_cell) {
          int before = k + shift, next = part > 0 ? before + 1 : before;
          double own = scour[plane * cells + c], load = own;
          if (before >= 0 && next < length) load += arriving[before] * (1 - part) + arriving[next] * part;
          double settled = fmin(2, load * settle[plane * cells + c]);
          deposit[c] = settled, leaving[k] = load - settled, deposited += settled, scoured += own;
        }
      }
      if (deposited <= 1e-9 || scoured <= 1e-9) continue;
      int16_t *balance = r + (size_t)(2 * direction + plane) * cells;
      for (int c = 0; c < cells; c++)
        balance[c] = clamp(floor((deposit[c] * scoured / deposited - scour[plane * cells + c]) * 2048 + 0.5), -32767, 32767);
    }
  }
  clock_gettime(CLOCK_MONOTONIC, &done);
  fprintf(stderr, "%.1f", (done.tv_sec - begun.tv_sec) * 1e3 + (done.tv_nsec - begun.tv_nsec) / 1e6);
  return fwrite(r, sizeof(int16_t), (size_t)cells * 32, stdout) == (size_t)cells * 32 ? 0 : 1;
}
