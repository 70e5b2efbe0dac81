#pragma once

namespace Vesko {

void StartEngine();  // hangs every part of the engine into the frame: once, before anything else
void StopEngine();   // ends all objects: before Platform::Close, as they may hold graphics

}  // namespace Vesko
