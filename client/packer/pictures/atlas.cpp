/*
 * Joins pictures on shared textures and describes the place of each one as a sprite. AddAtlas
 * first sets aside the pictures that need their own texture, then sorts the others and gives them
 * places in rows on one or more pages. The pixels of a page are allocated after all places are
 * known, because its height grows with each row. Then the pictures are copied, and the pages are
 * added under the names that the sprites refer to.
 */
#include "packer/pictures/atlas.h"

#include <algorithm>
#include <cmath>

#include "packer/pictures/compression.h"

// A page is at most 1024 pixels wide and high, so with an edge on both sides, a picture of up to
// 1020 pixels still fits.
static constexpr int edge = 2, largest = 1024;

namespace {
// A texture with rows of pictures, the highest first.
struct Page {
  Ref<Texture> texture;
  int x = 0, y = 0, rowHeight = 0;

  explicit Page(int width) : texture(Texture::Make(width, 0)) {}
  // The caller must move x on after reading the place. On a page 200 wide, two pictures of 104 x
  // 54 go to (0, 0) and (0, 54), because 104 + 104 is too wide for the first row. After a failure
  // x and y may have moved, so the page takes no more pictures.
  bool Place(int width, int height) {  // sets x and y to a free place, or returns false
    if (x + width > texture->width) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    if (y + height > largest) return false;
    rowHeight = std::max(rowHeight, height);
    texture->height = std::max(texture->height, y + height);
    return true;
  }
};

// Columns and rows outside the picture are clamped to its border, so that -2 and -1 both copy
// pixel 0. `to` needs room for this edge on all four sides of the place.
void Draw(const Texture& from, Texture& to, int left, int bottom) {
  for (int y = -edge; y < from.height + edge; ++y)
    for (int x = -edge; x < from.width + edge; ++x) {
      const int column = std::clamp(x, 0, from.width - 1), row = std::clamp(y, 0, from.height - 1);
      std::copy_n(&from.pixels[(size_t(row) * from.width + column) * 4], 4,
          &to.pixels[(size_t(bottom + y) * to.width + left + x) * 4]);
    }
}

void AddSprite(NewBundle& bundle, const Picture& picture, const std::string& texture, int x, int y, float solidFrom) {
  MsgWriter out;
  Write(out,
      SpriteData{texture, {float(x), float(y), float(picture.pixels->width), float(picture.pixels->height)},
          picture.cuts, solidFrom});
  bundle.Add(picture.name, "Sprite", std::move(out.data));
}
}  // namespace

void AddAtlas(NewBundle& bundle, const std::string& name, std::vector<Picture> pictures, bool mipmaps) {
  std::vector<const Picture*> joined;
  double area = 0;
  int widest = 64;
  for (const Picture& picture : pictures) {
    const Texture& pixels = *picture.pixels;
    // Repetition is a setting of the whole texture, so such a picture can't share one.
    if (pixels.repeats || std::max(pixels.width, pixels.height) + 2 * edge > largest) {
      AddTexture(bundle, picture.name, pixels);
      AddSprite(bundle, picture, picture.name, 0, 0, SolidFrom(pixels));
      continue;
    }
    joined.push_back(&picture);
    area += double(pixels.width + 2 * edge) * (pixels.height + 2 * edge);
    widest = std::max(widest, pixels.width + 2 * edge);
  }
  // Similar heights end up next to each other, which wastes little space in a row. Pictures of
  // equal size keep their order.
  std::ranges::stable_sort(
      joined, std::greater(), [](auto* picture) { return std::pair(picture->pixels->height, picture->pixels->width); });
  // The aim is a square page with 5 % to spare: 25 pictures of 96 x 96 take 100 x 100 each with
  // their edges, so the width is 500 * 1.05 = 525, enough for five in a row. It is never less than
  // the widest picture needs.
  const int width = std::min(largest, std::max(widest, int(std::sqrt(area) * 1.05)));

  std::vector<Page> pages;
  std::vector<std::pair<size_t, Vec2>> places;
  for (auto* picture : joined) {
    const int wide = picture->pixels->width + 2 * edge, high = picture->pixels->height + 2 * edge;
    // An empty page has room for each joined picture, so the second result needs no check.
    if (pages.empty() || !pages.back().Place(wide, high)) pages.emplace_back(width).Place(wide, high);
    // The place is that of the picture itself, inside its edge.
    places.push_back({pages.size() - 1, {pages.back().x + edge, pages.back().y + edge}});
    pages.back().x += wide;
  }
  auto nameOf = [&](size_t page) { return page ? name + " " + std::to_string(page + 1) : name; };
  for (Page& page : pages) {
    page.texture->pixels.resize(size_t(page.texture->width) * page.texture->height * 4);
    page.texture->mipmaps = mipmaps;
  }
  for (size_t i = 0; i < joined.size(); ++i) {
    const auto [page, place] = places[i];
    Draw(*joined[i]->pixels, *pages[page].texture, int(place.x), int(place.y));
    // Smaller versions mix in transparent pixels from farther away.
    const float solidFrom = mipmaps ? -1 : SolidFrom(*joined[i]->pixels);
    AddSprite(bundle, *joined[i], nameOf(page), int(place.x), int(place.y), solidFrom);
  }
  for (size_t i = 0; i < pages.size(); ++i) AddTexture(bundle, nameOf(i), *pages[i].texture);
}

// A pixel that isn't opaque pushes the result one past its distance from the nearest side. In a
// picture of 10 x 10, a clear corner gives 1, while a clear pixel at (5, 5) gives 5, which leaves
// no middle, so the result is -1.
float SolidFrom(const Texture& picture) {
  const int width = picture.width, height = picture.height;
  int from = 0;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      if (picture.pixels[(size_t(y) * width + x) * 4 + 3] < 255)
        from = std::max(from, 1 + std::min({x, y, width - 1 - x, height - 1 - y}));
  return 2 * from < std::min(width, height) ? float(from) : -1;
}

// Colours spread in rings from all pixels that aren't fully transparent, one step per round. Alpha
// stays as it is. A wholly transparent picture has no first ring and isn't changed.
void FillClearPixels(Texture& picture) {
  const int width = picture.width, height = picture.height;
  uint8_t* pixels = picture.pixels.data();
  std::vector<bool> known(size_t(width) * height);
  std::vector<int> border, next;
  for (int i = 0; i < width * height; ++i)
    if (pixels[i * 4 + 3]) {
      known[i] = true;
      border.push_back(i);
    }
  for (; !border.empty(); border.swap(next), next.clear())
    for (int at : border) {
      const int x = at % width, y = at / width;
      for (auto [toX, toY] : {std::pair(x - 1, y), {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
        const int to = toY * width + toX;
        // The coordinates are checked rather than `to`, because the left neighbour of column 0
        // would otherwise be the last pixel of the previous row.
        if (toX < 0 || toY < 0 || toX >= width || toY >= height || known[to]) continue;
        // Marked at once, so that no pixel gets into the next ring twice.
        known[to] = true;
        std::copy_n(pixels + at * 4, 3, pixels + to * 4);
        next.push_back(to);
      }
    }
}
