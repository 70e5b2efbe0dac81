#pragma once

namespace Vesko {

enum class Pulse { Light, Medium, Heavy };

// Short pulses of the phone's motor, felt with what is seen.
namespace Haptics {

void SetAllowed(bool);  // the player's vibration switch
void Play(Pulse);
int PlayedCount();  // allowed pulses since the start, whether there is a motor or not

}  // namespace Haptics
}  // namespace Vesko
