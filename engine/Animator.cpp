/*
 * Moves members of an object and its children through the states of a controller, frame by frame
 * through StepAll or at once by Advance. Each layer keeps its own state and clock; requests and
 * passing time change these, and a separate showing step turns them into a pose by handing each
 * channel a track, or none, and a weight. A channel remembers what its member was before and what
 * was last written, so it can put the member back or give it up to others. Layers are made at the
 * first use and channels at the first pose or fade.
 */
#include "engine/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/ActiveList.h"
#include "engine/AnimatedMember.h"
#include "engine/AnimationController.h"
#include "engine/GameObject.h"
#include "engine/Log.h"
#include "engine/Time.h"

namespace Vesko {

VES_BEHAVIOURS(Animator)

namespace {

// A member in the hands of one layer.
class Channel {
 public:
  Channel(GameObject& root, const AnimationChannel& channel) : member(root, channel) {
    if (!member.IsAlive())
      Log::Warning("Animation of '{}': it has no '{}' at '{}'.", root.name, channel.member, channel.path);
  }

  // The value from before the first touch is the original: added keys count from it, and a state
  // without a track goes back to it. Without a track the member stays held while the weight is
  // below 1; at 1 the original is written a last time and the member let go.
  void Show(const AnimationTrack* track, float time, float weight) {
    if (!member.IsAlive() || (!track && !moved)) return;
    if (!moved) original = read();
    // What a state leaves alone goes back to what it was. Then it is free: others may move it.
    moved = track || weight < 1;
    if (member.IsText()) {
      // Texts don't blend: the new one stands from the start of a fade.
      member.WriteText(track ? track->TextAt(time) : original.text);
    } else {
      const Vec4 value = track ? member.FromKeys(track->At(time), original.numbers) : original.numbers;
      member.Write(weight < 1 ? member.Blend(fadesFrom, value, weight) : value);
      // Read back, so that both sides of the comparison in NoticeOthers have come through Read.
      written = member.Read();
    }
  }

  void StartFade() {
    if (member.IsAlive()) fadesFrom = read().numbers;
  }

  // Who has moved it since a state ended keeps it: the next state counts from there.
  void NoticeOthers() {
    if (!moved || !member.IsAlive() || member.IsText()) return;
    // The tolerance grows with the value: 0.0001 up to a size of 1, 0.0005 at 5. Beyond it in one
    // place, moved is cleared and the next track takes a new original.
    const Vec4 apart = glm::abs(member.Read() - written), tolerance = glm::max(glm::abs(written), Vec4(1)) * 1e-4f;
    moved = glm::all(glm::lessThanEqual(apart, tolerance));
  }

 private:
  struct Value {
    Vec4 numbers{0};
    std::string text;
  };
  Value read() const { return member.IsText() ? Value{{}, member.ReadText()} : Value{member.Read(), {}}; }

  AnimatedMember member;
  bool moved = false;  // by us, so that it isn't what it was
  Value original;
  Vec4 written{0}, fadesFrom{0};
};

}  // namespace

// One layer at work: a state, and while it fades, the one that it goes to.
class Animator::Layer {
 public:
  Layer(const AnimationLayer& layer, GameObject& root) : data(layer), root(root) {}

  // A given time restarts even the state that plays: 0.5 of a state of 2 seconds begins at 1
  // second. Without one, naming either side of a running fade ends the fade and keeps that state's
  // own time.
  void Play(int hash, std::string_view name, std::optional<float> normalizedTime) {
    const int wanted = find(hash, name);
    if (wanted < 0) return;
    if (normalizedTime)
      start({wanted, *normalizedTime * stateAt(wanted).seconds});
    else if (fading && wanted == next.state)
      start(next);
    else if (fading && wanted == now.state)
      start(now);
    else if (wanted != now.state)
      start({wanted, 0});
  }

  void CrossFade(int hash, double length, double from, double progress) {
    const int wanted = find(hash, {});
    if (wanted < 0) return;
    // A progress of 0.5 in a fade of 0.4 seconds begins with 0.2 seconds done. Show divides by the
    // length, so 0 must not get there.
    if (length > 0)
      fade({wanted, from}, length, length * progress);
    else
      start({wanted, from});
  }

  void Advance(double seconds) {
    now.seconds += seconds;
    next.seconds += seconds;
    faded += seconds;
    // Goes through as many ends and fades as the step covers. If a state of 0.5 seconds is at 4.5,
    // then 4 are over: the next state begins at 4, and a fade of 0.5 with 4 done ends in the next
    // round. Each round takes a state's length off the rest, so a ring of states without length
    // would never finish.
    for (;;) {
      if (fading && faded < fadeLength) return;
      if (fading) start(next);
      const AnimationState& state = stateAt(now.state);
      const double over = now.seconds - state.seconds;
      if (state.then < 0 || over < 0) return;
      fade({state.then, over}, state.fade, over);
    }
  }

  // Writes the pose, unless it is the one that was written last.
  void Show() {
    // In a fade the pose aims at the coming state; the one being left counts through the values
    // that StartFade took.
    const Moment& moment = fading ? next : now;
    const AnimationState& state = stateAt(moment.state);
    // Rounding down also serves time that runs backwards: -0.5 in a loop of 2 seconds gives 1.5.
    const double time = state.loop ? moment.seconds - std::floor(moment.seconds / state.seconds) * state.seconds
                                   : std::clamp(moment.seconds, 0.0, double{state.seconds});
    // An ended state stays clamped to one time, so its pose isn't written again over what others
    // do.
    if (isShown && time == shownTime && !fading) return;
    bind();
    if (std::exchange(isNew, false))
      for (Channel& channel : channels) channel.NoticeOthers();
    isShown = true;
    shownTime = time;
    const double weight = fading ? std::max(faded / fadeLength, 0.0) : 1;
    for (std::size_t i = 0; i < channels.size(); ++i)
      channels[i].Show(state.TrackOf(i), static_cast<float>(time), static_cast<float>(weight));
  }
  void ShowAnew() {
    isShown = false;
    Show();
  }
  void Rewind() {
    start({0, 0});
    lacking = 0;
  }

  AnimatorStateInfo Current() const { return lacking != 0 ? AnimatorStateInfo{lacking, lacking} : infoOf(now); }
  AnimatorStateInfo Next() const { return fading && lacking == 0 ? infoOf(next) : AnimatorStateInfo(); }

 private:
  struct Moment {
    int state = 0;
    double seconds = 0;  // since its start, loops included
  };

  const AnimationState& stateAt(int index) const { return data.states[static_cast<std::size_t>(index)]; }

  // -1 for one that the controller lacks: whoever waits for its end may go on.
  int find(int hash, std::string_view name) {
    const int found = hash == 0 ? now.state : data.Find(hash);
    // Current answers with this hash at time 1, while the state in now plays on untouched.
    lacking = found < 0 ? hash : 0;
    if (found < 0 && data.toldLacking.insert(hash).second) {
      std::string known;
      for (const AnimationState& state : data.states) known += (known.empty() ? "" : ", ") + state.name;
      Log::Warning("Animation of '{}': it has no state '{}', but {}.", root.name,
                   name.empty() ? std::to_string(hash) : std::string(name), known);
    }
    return found;
  }

  AnimatorStateInfo infoOf(const Moment& moment) const {
    const AnimationState& state = stateAt(moment.state);
    const float time = state.seconds > 0 ? static_cast<float>(moment.seconds / state.seconds) : 1;
    return {state.hash, state.shortHash, time, state.loop};
  }

  void start(Moment moment) {
    now = moment;
    // Must come before fading is cleared: after a fade there is no new look for others, as fade
    // had its look when it began.
    isNew = !fading;
    fading = isShown = false;
  }

  // From the pose as it stands, whatever led to it: a fade may interrupt another.
  void fade(Moment to, double length, double done) {
    // A fade may come before the first pose, and its channels need their starting values now.
    bind();
    for (Channel& channel : channels) {
      channel.NoticeOthers();
      channel.StartFade();
    }
    next = to;
    fadeLength = length;
    faded = done;
    fading = true;
  }

  // When the first pose is due, so that children made together with the animator are there.
  void bind() {
    if (!channels.empty()) return;
    for (const AnimationChannel& channel : data.channels) channels.emplace_back(root, channel);
  }

  // Refers to the controller's own layer, which must outlive this one; toldLacking is thereby
  // shared by all animators that play it.
  const AnimationLayer& data;
  GameObject& root;
  std::vector<Channel> channels;
  Moment now, next;
  int lacking = 0;  // the state that was wanted last, when there is none
  bool fading = false;
  double faded = 0, fadeLength = 0;
  bool isNew = false;  // the state, to its pose
  bool isShown = false;
  double shownTime = 0;
};

namespace {

ActiveList<Animator> animators;

}  // namespace

// Defined here because the unique_ptrs need the complete Layer to destroy it.
Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::StepAll() {
  animators.ForEach([](Animator& animator) { animator.step(); });
}

void Animator::OnEnable() {
  animators.Add(*this);
}

void Animator::OnDisable() {
  animators.Remove(*this);
  // An animator switched off on an active object keeps its place. Rewinding now, rather than on
  // enabling, lets a state played meanwhile stand.
  if (Owner().ActiveInHierarchy()) return;
  for (const auto& layer : layers) layer->Rewind();
}

Animator::Layer* Animator::layerAt(int index) const {
  if (layers.empty() && !controller.empty() && !isLoaded) {
    // Set before the lookup, so a controller that isn't found is looked for once. An empty name
    // doesn't count as a try.
    isLoaded = true;
    if (const AnimationController* found = FindAnimationController(controller))
      for (const AnimationLayer& layer : found->layers) layers.push_back(std::make_unique<Layer>(layer, Owner()));
  }
  // A negative index becomes a huge one and so gives nullptr.
  const auto wanted = static_cast<std::size_t>(index);
  return wanted < layers.size() ? layers[wanted].get() : nullptr;
}

void Animator::play(int state, std::string_view name, int layerIndex, std::optional<float> normalizedTime) {
  if (Layer* layer = layerAt(layerIndex)) layer->Play(state, name, normalizedTime);
}

void Animator::CrossFade(int state, float seconds, int layerIndex, float fromSeconds, float progress) {
  if (Layer* layer = layerAt(layerIndex)) layer->CrossFade(state, seconds, fromSeconds, progress);
}

bool Animator::PlayOnce(int state, float normalizedTime, int layer) {
  if (IsState(state, layer)) return false;
  Play(state, layer, normalizedTime);
  return true;
}

bool Animator::CrossFadeOnce(int state, float seconds, float fromSeconds, float progress, int layer) {
  if (IsState(state, layer) || IsNextState(state, layer)) return false;
  CrossFade(state, seconds, layer, fromSeconds, progress);
  return true;
}

void Animator::Advance(float seconds) {
  // Called for the loading it does; the loop then takes all layers.
  layerAt(0);
  for (const auto& layer : layers) {
    layer->Advance(seconds * speed);
    layer->ShowAnew();
  }
}

void Animator::step() {
  layerAt(0);
  for (const auto& layer : layers) {
    layer->Advance(Time::Delta() * speed);
    layer->Show();
  }
}

AnimatorStateInfo Animator::CurrentState(int layerIndex) const {
  const Layer* layer = Owner().ActiveInHierarchy() ? layerAt(layerIndex) : nullptr;
  return layer ? layer->Current() : AnimatorStateInfo();
}

AnimatorStateInfo Animator::NextState(int layerIndex) const {
  const Layer* layer = Owner().ActiveInHierarchy() ? layerAt(layerIndex) : nullptr;
  return layer ? layer->Next() : AnimatorStateInfo();
}

}  // namespace Vesko
