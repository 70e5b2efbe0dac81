#pragma once

namespace Vesko {

void StartEngine();  // hangs every part of the engine into the frame: once, before anything else

}  // namespace Vesko
