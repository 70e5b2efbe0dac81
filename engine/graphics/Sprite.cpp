/*
 * Finds sprites by name and paints them into shared texture pages. FindSprite reads a file once
 * and takes just its proportions and border from it, so layout can go on without decoding.
 * PaintSprite decodes the picture at one of a few heights, flips it, writes it to the last page
 * and remembers the result under the sprite's address and that height. ForgetSpritePictures drops
 * pages and results together, while the sprites that FindSprite handed out stay.
 */
#include "engine/graphics/Sprite.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <map>
#include <memory>
#include <vector>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/graphics/Atlas.h"

namespace Vesko {

namespace {

// The numbers of an attribute of the file's first element, as many as there are.
int readNumbers(std::string_view svg, std::string_view attribute, float* numbers, int count) {
  // Only the opening tag is searched, and the blank before the attribute keeps "width" from
  // matching inside "stroke-width".
  const std::size_t element = svg.find("<svg");
  const std::string_view head =
      element == svg.npos ? std::string_view() : svg.substr(element, svg.find('>', element) - element);
  const std::size_t begin = head.find(std::string(" ") + std::string(attribute) + "=\"");
  if (begin == head.npos) return 0;
  const std::string text(head.substr(begin + attribute.size() + 3, 80));
  const char* at = text.c_str();
  int read = 0;
  // strtof skips blanks itself, so just a comma needs a step: "0,0 48 24" gives 0, 0, 48 and 24.
  // It stops at the closing quote, and numbers not read keep the caller's values.
  for (char* end = nullptr; read < count; at = end + (*end == ',')) {
    numbers[read] = std::strtof(at, &end);
    if (end == at) break;
    ++read;
  }
  return read;
}

Sprite readSprite(std::string_view name, const std::string& svg) {
  Sprite sprite{std::string(name)};
  float box[4];
  if (readNumbers(svg, "viewBox", box, 4) == 4)
    sprite.size = {box[2], box[3]};
  else if (readNumbers(svg, "width", &sprite.size.x, 1) + readNumbers(svg, "height", &sprite.size.y, 1) < 2)
    Log::Warning("sprites/{}.svg has neither a viewBox nor width and height", name);
  readNumbers(svg, "data-border", &sprite.border.x, 4);
  return sprite;
}

// The size of a WebP stands in its first bytes: it is needed long before the picture.
Vec2 readSize(const std::string& picture) {
  // Three bytes, lowest first, of which the mask keeps the wanted bits: 80 02 00 is 0x280, or 640.
  // Past the end it gives 0.
  const auto number = [&](std::size_t at, unsigned mask) {
    if (at + 3 > picture.size()) return 0u;
    const auto byte = [&](std::size_t i) { return static_cast<unsigned>(static_cast<unsigned char>(picture[at + i])); };
    return (byte(0) | byte(1) << 8 | byte(2) << 16) & mask;
  };
  // The extended header stores each side less one, hence the + 1.
  if (picture.compare(12, 4, "VP8X") == 0) return Vec2(number(24, 0xFFFFFF) + 1, number(27, 0xFFFFFF) + 1);
  return Vec2(number(26, 0x3FFF), number(28, 0x3FFF));
}

bool isDrawing(const Files::Path& file) {
  return file.extension() == ".svg";
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// With colours as strong as their alpha, or a faded edge takes on the colour of what can't be seen.
Surface load(const std::string& file, const Sprite& sprite, int width, int height, bool isDrawing) {
  // The stream reads from `file` without a copy. Both loaders leave it open, so it is closed here
  // after decoding.
  SDL_RWops* const bytes = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  const Surface loaded(isDrawing ? IMG_LoadSizedSVG_RW(bytes, width, height) : IMG_Load_RW(bytes, 0), SDL_FreeSurface);
  SDL_RWclose(bytes);
  Surface surface(loaded ? SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
                  SDL_FreeSurface);
  if (!surface) {
    Log::Error("sprites/{} cannot be painted: {}", sprite.name, IMG_GetError());
    return surface;
  }
  // Red 200 at alpha 128 becomes 200 * 128 / 255 = 100. This must precede the shrinking, which
  // mixes neighbouring pixels.
  for (int y = 0; y < surface->h; ++y) {
    auto* pixel = static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch;
    for (int x = 0; x < surface->w; ++x, pixel += 4)
      for (int part = 0; part < 3; ++part) pixel[part] = static_cast<std::uint8_t>(pixel[part] * pixel[3] / 255);
  }
  while (surface->w > width) {  // by half at most, so that each pixel counts
    const int nextWidth = std::max(width, surface->w / 2), nextHeight = std::max(height, surface->h / 2);
    Surface smaller(SDL_CreateRGBSurfaceWithFormat(0, nextWidth, nextHeight, 32, SDL_PIXELFORMAT_RGBA32),
                    SDL_FreeSurface);
    SDL_SoftStretchLinear(surface.get(), nullptr, smaller.get(), nullptr);
    surface = std::move(smaller);
  }
  return surface;
}

struct Pictures {
  std::vector<std::unique_ptr<Atlas>> pages;
  // The address is a lasting key because FindSprite never drops a sprite.
  std::map<std::pair<const Sprite*, int>, SpritePicture> painted;
};
Pictures& allPictures() {
  static Pictures pictures;
  return pictures;
}

constexpr int kPageSide = 2048;

// In few sizes, so that a growing button does not paint its icon anew each frame.
int roundUp(float pixels) {
  // Runs through 16, 24, 32, 48, 64 and so on, by 3/2 and 4/3 in turn: 50 pixels give 64, and more
  // than 1024 still give 1024.
  int size = 16;
  while (static_cast<float>(size) < pixels && size < 1024) size = size % 3 == 0 ? size / 3 * 4 : size / 2 * 3;
  return size;
}

}  // namespace

const Sprite* FindSprite(std::string_view name) {
  static std::map<std::string, std::unique_ptr<Sprite>, std::less<>> known;
  // A miss is kept too, as null, so a file added later under that name is not noticed.
  if (const auto found = known.find(name); found != known.end()) return found->second.get();
  const auto path = Files::FindAsset("sprites", name);
  const auto file = path ? Files::Read(*path) : std::nullopt;
  std::unique_ptr<Sprite> sprite;
  if (file)
    sprite = std::make_unique<Sprite>(isDrawing(*path) ? readSprite(name, *file)
                                                       : Sprite{std::string(name), readSize(*file)});
  return known.emplace(name, std::move(sprite)).first->second.get();
}

SpritePicture PaintSprite(const Sprite& sprite, float pixels) {
  Pictures& pictures = allPictures();
  const Files::Path path = Files::FindAsset("sprites", sprite.name).value();
  // A photo is not painted higher than it is: with 300 rows, a wish for 400 pixels gives min(512,
  // 300) = 300.
  const int height = isDrawing(path) ? roundUp(pixels) : std::min(roundUp(pixels), RoundToInt(sprite.size.y));
  // The entry is made before the work, so a failure below leaves texture 0 in it, and later calls
  // return that instead of trying again.
  const auto [entry, isNew] = pictures.painted.try_emplace({&sprite, height});
  if (!isNew) return entry->second;

  const auto file = Files::Read(path);
  if (!file) return {};
  const int width = std::max(1, RoundToInt(static_cast<float>(height) * sprite.size.x / sprite.size.y));
  const Surface surface = load(*file, sprite, width, height, isDrawing(path));
  if (!surface) return {};

  const Vec2i size(surface->w, surface->h);
  const std::size_t length = static_cast<std::size_t>(size.x) * 4;
  std::vector<std::uint8_t> rows(length * static_cast<std::size_t>(size.y));
  // SDL's top row comes first, the page's last: of 3 rows, row 0 goes to place 2. Copying by
  // `length` also drops any padding.
  for (int y = 0; y < size.y; ++y)
    std::memcpy(&rows[static_cast<std::size_t>(size.y - 1 - y) * length],
                static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch, length);
  // Only the last page is asked for room; earlier ones are not tried again.
  std::optional<Vec2i> corner = pictures.pages.empty() ? std::nullopt : pictures.pages.back()->Reserve(size);
  if (!corner) corner = pictures.pages.emplace_back(std::make_unique<Atlas>(kPageSide, 4))->Reserve(size);
  if (!corner) return {};  // larger than a page
  Atlas& page = *pictures.pages.back();
  page.Write(*corner, size, rows.data());
  return entry->second = {page.Texture(), page.ToUv(*corner), page.ToUv(*corner + size)};
}

void ForgetSpritePictures() {
  for (const auto& page : allPictures().pages) page->Forget();
  allPictures() = {};
}

}  // namespace Vesko
