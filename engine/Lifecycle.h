#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/GameObject.h"

namespace Vesko {

// Gives the living behaviours their calls, and ends those that have to go. For the frame loop and for scenes; the game
// talks to GameObject and Behaviour.
//
// Nothing is freed but at the end of DestroyRequested. So everything else here may hold plain pointers while it calls
// behaviours, whatever these do.
class Lifecycle {
 public:
  static void FixedUpdates();
  static void Updates();
  static void StepRoutines();
  static void LateUpdates();
  static void DestroyRequested();
  static void GuiCalls();
  static void TellFocus(bool gained);
  static void TellQuit();
  static void DestroyAll();  // at the end of the process

  static void TakeOutOfScene(GameObject& root);     // asleep and in no scene, as a template is
  static void PutIntoScene(GameObject& container);  // its children become roots and wake together; it goes

  static inline std::vector<Transform*> roots, keptRoots;  // of the active scene; of what survives it

 private:
  friend class Behaviour;
  friend class GameObject;

  class Turns;
  static Turns fixedUpdates, updates, lateUpdates, guiCalls;

  // Runs a call of a behaviour's code; what it throws is logged with its place.
  template <class Call>
  static void guarded(const Behaviour& one, std::string_view what, const Call& call) {
    try {
      call();
    } catch (const std::exception& exception) {
      logFault(one, what, exception);
    }
  }
  static void logFault(const Behaviour&, std::string_view what, const std::exception&);

  // Brings behaviours in step with the flags of their objects, which each call may change again.
  static void settle(std::vector<Behaviour*>&);
  static void settle(Behaviour&);

  static void startWaiting();
  static void stepRoutine(std::size_t index);
  static void tellAll(std::string_view name, const std::function<void(Behaviour&)>&);
  static void sayGoodbye(Behaviour&);
  static void remove(Behaviour&);
  static void destroy(GameObject&);
  static void retire(GameObject&);
  static void freeGone();
};

}  // namespace Vesko
