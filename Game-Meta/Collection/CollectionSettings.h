#pragma once
#include "engine/Fields.h"

namespace Game {

struct CollectionRemoteSettings {
  bool enabled = false;
};
VES_FIELDS(CollectionRemoteSettings, enabled)

}  // namespace Game
