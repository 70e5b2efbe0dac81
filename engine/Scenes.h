#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/GameObject.h"

// One scene lives at a time, beside the objects that are kept across loads. A scene is a file under assets/scenes,
// whose root's children are the roots of the scene; the format is that of templates.
namespace Vesko::Scenes {

std::string_view ActiveName();
std::vector<std::string> Names();    // all scenes of the build, sorted
bool Exists(std::string_view name);  // looked up among them, never taken as a path

// At the end of this frame the old scene goes and the new one wakes: the next frame starts and shows it. False with a
// logged error when there is no such scene or its file is faulty; then the old scene stays.
bool Load(std::string_view name);

// Scenes that are no plain files, such as levels. `build` puts the roots of a scene below `scene`, which sleeps; false
// when it can't, which it has logged.
using Builder = bool (*)(std::string_view name, GameObject& scene);
void AddSource(std::vector<std::string> (*names)(), Builder);

const std::vector<Transform*>& Roots();  // of the active scene, in order

void AtEntering(void (*call)());  // each time a scene is about to wake, when it has its name already; once for good

void EnterLoaded();  // does what Load has asked for; only the frame loop and the start of the program call it

}  // namespace Vesko::Scenes
