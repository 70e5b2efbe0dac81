#include "engine/graphics/Sprite.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>
#include <vector>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/graphics/Atlas.h"

namespace Vesko {

namespace {

// The numbers of an attribute of the file's first element, as many as there are.
int ReadNumbers(std::string_view svg, std::string_view attribute, float* numbers, int count) {
  const std::size_t element = svg.find("<svg");
  const std::string_view head =
      element == svg.npos ? std::string_view() : svg.substr(element, svg.find('>', element) - element);
  const std::size_t begin = head.find(std::string(" ") + std::string(attribute) + "=\"");
  if (begin == head.npos) return 0;
  const std::string text(head.substr(begin + attribute.size() + 3, 80));
  const char* at = text.c_str();
  int read = 0;
  for (char* end = nullptr; read < count; at = end + (*end == ',')) {
    numbers[read] = std::strtof(at, &end);
    if (end == at) break;
    ++read;
  }
  return read;
}

Sprite ReadSprite(std::string_view name, const std::string& svg) {
  Sprite sprite{std::string(name)};
  float box[4];
  if (ReadNumbers(svg, "viewBox", box, 4) == 4)
    sprite.size = {box[2], box[3]};
  else if (ReadNumbers(svg, "width", &sprite.size.x, 1) + ReadNumbers(svg, "height", &sprite.size.y, 1) < 2)
    Log::Warning("sprites/{}.svg has neither a viewBox nor width and height", name);
  ReadNumbers(svg, "data-border", &sprite.border.x, 4);
  return sprite;
}

struct Pictures {
  std::vector<std::unique_ptr<Atlas>> pages;
  std::map<std::pair<const Sprite*, int>, SpritePicture> painted;
};
Pictures& AllPictures() {
  static Pictures pictures;
  return pictures;
}

constexpr int kPageSide = 2048;

// In few sizes, so that a growing button does not paint its icon anew each frame.
int RoundUp(float pixels) {
  int size = 16;
  while (static_cast<float>(size) < pixels && size < 1024) size = size % 3 == 0 ? size / 3 * 4 : size / 2 * 3;
  return size;
}

}  // namespace

const Sprite* FindSprite(std::string_view name) {
  static std::map<std::string, std::unique_ptr<Sprite>, std::less<>> known;
  if (const auto found = known.find(name); found != known.end()) return found->second.get();
  const auto path = Files::FindAsset("sprites", name);
  const auto svg = path ? Files::Read(*path) : std::nullopt;
  auto sprite = svg ? std::make_unique<Sprite>(ReadSprite(name, *svg)) : nullptr;
  return known.emplace(name, std::move(sprite)).first->second.get();
}

SpritePicture PaintSprite(const Sprite& sprite, float pixels) {
  Pictures& pictures = AllPictures();
  const int height = RoundUp(pixels);
  const auto [entry, isNew] = pictures.painted.try_emplace({&sprite, height});
  if (!isNew) return entry->second;

  const auto svg = Files::Read(Files::FindAsset("sprites", sprite.name).value());
  if (!svg) return {};
  const int width = std::max(1, RoundToInt(static_cast<float>(height) * sprite.size.x / sprite.size.y));
  SDL_RWops* file = SDL_RWFromConstMem(svg->data(), static_cast<int>(svg->size()));
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> loaded(IMG_LoadSizedSVG_RW(file, width, height),
                                                                        SDL_FreeSurface);
  SDL_RWclose(file);
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
      loaded ? SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
  if (!surface) {
    Log::Error("sprites/{}.svg cannot be painted: {}", sprite.name, IMG_GetError());
    return {};
  }

  const Vec2i size(surface->w, surface->h);
  std::vector<std::uint8_t> rows(static_cast<std::size_t>(size.x * size.y) * 4);
  for (int y = 0; y < size.y; ++y) {
    const auto* from = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch;
    std::uint8_t* to = &rows[static_cast<std::size_t>((size.y - 1 - y) * size.x) * 4];
    for (int x = 0; x < size.x; ++x, from += 4, to += 4) {
      for (int part = 0; part < 3; ++part) to[part] = static_cast<std::uint8_t>(from[part] * from[3] / 255);
      to[3] = from[3];
    }
  }
  std::optional<Vec2i> corner = pictures.pages.empty() ? std::nullopt : pictures.pages.back()->Reserve(size);
  if (!corner) corner = pictures.pages.emplace_back(std::make_unique<Atlas>(kPageSide, 4))->Reserve(size);
  if (!corner) return {};  // larger than a page
  Atlas& page = *pictures.pages.back();
  page.Write(*corner, size, rows.data());
  return entry->second = {page.Texture(), page.ToUv(*corner), page.ToUv(*corner + size)};
}

void ForgetSpritePictures() {
  for (const auto& page : AllPictures().pages) page->Forget();
  AllPictures() = {};
}

}  // namespace Vesko
