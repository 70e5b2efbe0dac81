#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/GameObject.h"

namespace Vesko {

// One scene lives at a time, beside the objects that are kept across loads.
namespace Scenes {

std::string_view ActiveName();
std::vector<std::string> Names();        // all scenes of the build, sorted
bool Exists(std::string_view name);      // looked up among them, never taken as a path

// The old scene goes at the end of this frame, the new one wakes before the next: always the same number of frames.
// False with a logged error when there is no such scene or its file is faulty; then the old scene stays.
bool Load(std::string_view name);

// Who builds the objects of a scene that is not a plain file, such as a level; the first that returns true has done it.
using Builder = bool (*)(std::string_view name, Transform* root);
void AddSource(std::vector<std::string> (*names)(), Builder);

const std::vector<Transform*>& Roots();  // of the active scene, in order

}  // namespace Scenes
}  // namespace Vesko
