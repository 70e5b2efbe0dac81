#pragma once
#include <string_view>

#include "engine/Math.h"

namespace Vesko {

// Reads "<color=#A31225>", "<color=green>" or "</color>" at `at` and goes on behind it; false when no such thing stands
// there. At the end the colour has no alpha: the text's own.
bool ReadColorMarkup(std::string_view text, std::size_t& at, Color&);

}  // namespace Vesko
