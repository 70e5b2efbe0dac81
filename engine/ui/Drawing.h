#pragma once

namespace Vesko {

void DrawCanvases();  // all of them, in their order; the frame loop calls it

}  // namespace Vesko
