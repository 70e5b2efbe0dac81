/*
 * Reads animation controllers from authored JSON, keeps them by name and tells the value of a
 * track at a given time. Reading goes from layers to states to tracks; the states of a layer share
 * its list of channels, which grows while they are read. Links to a following state and the table
 * from channel to track are therefore filled in after the last state. FindAnimationController
 * reads a file on the first request for its name and answers from memory afterwards.
 */
#include "engine/AnimationController.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/Animator.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

namespace Vesko {

namespace {

// The last key that has begun; the first one before that.
std::size_t keyBefore(const std::vector<AnimationKey>& keys, float time) {
  // Before the first key this gives 0 as well, so At compares the time once more. With keys at 0,
  // 1 and 2 a time of 1.5 gives 1.
  std::size_t at = 0;
  while (at + 1 < keys.size() && keys[at + 1].time <= time) ++at;  // a handful: faster than halving
  return at;
}

void readValue(const Json& json, bool isRotation, AnimationTrack& track, AnimationKey& key) {
  Color color;
  track.isText = json.IsText() && !ParseColor(json.AsText(), color);
  if (track.isText) {
    key.text = json.AsText();
  } else if (json.IsText()) {
    key.value = {color.r, color.g, color.b, color.a};
  } else if (json.IsList()) {
    if (json.Items().empty() || json.Items().size() > 4) json.Fail("one to four numbers were expected");
    for (std::size_t i = 0; i < json.Items().size(); ++i) key.value[static_cast<int>(i)] = json.Items()[i].AsFloat();
  } else if (json.GetKind() == Json::Kind::Bool) {
    key.value = Vec4(json.AsBool());
    // There are no halves between off and on, unless the key names another easing, which is read
    // later.
    key.ease = Ease::Hold;
  } else {
    // A lone number turns a rotation about z; elsewhere it fills all four, so a scale of 2 holds
    // for each axis.
    key.value = isRotation ? Vec4(0, 0, json.AsFloat(), 0) : Vec4(json.AsFloat());
  }
}

AnimationTrack readTrack(const Json& json, std::string_view member) {
  AnimationTrack track;
  for (const Json& item : json.Items()) {
    if (item.Items().size() < 2 || item.Items().size() > 3)
      item.Fail("a key is [second, value] or [second, value, easing]");
    // readValue overwrites the track's isText, so the kind of the keys before is kept here for the
    // comparison.
    const bool wasText = track.isText;
    AnimationKey key{item.Items()[0].AsFloat()};
    readValue(item.Items()[1], member.ends_with("rotation"), track, key);
    if (!track.keys.empty() && wasText != track.isText) item.Fail("texts and numbers in the same list");
    // Strictly rising times keep the division in At from having a zero divisor.
    if (!track.keys.empty() && key.time <= track.keys.back().time)
      item.Fail("its second must be after that of the key before");
    if (item.Items().size() == 3) {
      const auto ease = ValueOf<Ease>(item.Items()[2].AsText());
      if (!ease) item.Fail(fmt::format("unknown easing '{}'", item.Items()[2].AsText()));
      key.ease = *ease;
    }
    track.keys.push_back(std::move(key));
  }
  if (track.keys.empty()) json.Fail("no keys");
  return track;
}

AnimationState readState(const Json& json, std::string_view name, AnimationLayer& layer) {
  AnimationState state{std::string(name), StateHash(layer.name + "." + std::string(name)), StateHash(name)};
  // Find takes either hash and returns the first match, so both must be new in the layer: "Base
  // Layer.Idle" and "Idle" for a state Idle of the default layer.
  if (layer.Find(state.hash) >= 0 || layer.Find(state.shortHash) >= 0)
    json.Fail(fmt::format("'{}' is already there, or its hash is that of another state: rename it", name));
  for (const auto& [word, value] : json.Members()) {
    if (word == "seconds") {
      state.seconds = value.AsFloat();
    } else if (word == "loop") {
      state.loop = value.AsBool();
    } else if (word == "fade") {
      state.fade = value.AsFloat();
    } else if (word == "keys") {
      for (const auto& [path, members] : value.Members()) {
        for (const auto& [member, keys] : members.Members()) {
          AnimationTrack track = readTrack(keys, member);
          const AnimationChannel channel{path, member, track.isText};
          auto found = std::find(layer.channels.begin(), layer.channels.end(), channel);
          // insert returns a valid position even when the list grows, and the index is taken from
          // it. States that move the same member share one channel.
          if (found == layer.channels.end()) found = layer.channels.insert(found, channel);
          track.channel = static_cast<int>(found - layer.channels.begin());
          state.tracks.push_back(std::move(track));
        }
      }
    } else if (word != "then") {
      // "then" passes unread, since the state it names may come later; readLayer resolves it.
      value.Fail(fmt::format("a state has no '{}'", word));
    }
  }
  // Without a given length the state lasts at least until the last key of its longest track: ends
  // at 0.5 and 1.2 give 1.2.
  if (!json.Find("seconds"))
    for (const AnimationTrack& track : state.tracks) state.seconds = std::max(state.seconds, track.keys.back().time);
  // Shorter ones would be played without end within a frame.
  if (state.seconds < 0.001f && (state.loop || json.Find("then"))) json.Fail("it lasts no time");
  if (state.loop && json.Find("then")) json.Fail("a loop has no end that anything could follow");
  return state;
}

AnimationLayer readLayer(const Json& json, std::string_view name) {
  AnimationLayer layer{std::string(name)};
  const auto& states = json.At("states").Members();
  if (states.empty()) json.Fail("no states");
  for (const auto& [stateName, state] : states) layer.states.push_back(readState(state, stateName, layer));
  for (std::size_t i = 0; i < states.size(); ++i) {
    AnimationState& state = layer.states[i];
    if (const Json* then = states[i].second.Find("then")) {
      state.then = layer.Find(StateHash(then->AsText()));
      if (state.then < 0) then->Fail(fmt::format("there is no state '{}'", then->AsText()));
    }
    // Only now is the number of channels known; -1 marks those that this state doesn't move.
    state.trackOfChannel.assign(layer.channels.size(), -1);
    for (std::size_t track = 0; track < state.tracks.size(); ++track)
      state.trackOfChannel[static_cast<std::size_t>(state.tracks[track].channel)] = static_cast<int>(track);
  }
  return layer;
}

}  // namespace

AnimationController ReadAnimationController(std::string_view text, std::string_view origin) {
  const Json json = Json::Parse(text, origin, Json::Syntax::Authored);
  AnimationController controller;
  if (const Json* layers = json.Find("layers")) {
    for (const auto& [name, layer] : layers->Members()) controller.layers.push_back(readLayer(layer, name));
  } else {
    controller.layers.push_back(readLayer(json, "Base Layer"));
  }
  return controller;
}

namespace {

// By name; none for those that can't be read.
auto& knownControllers() {
  static std::map<std::string, std::optional<AnimationController>, std::less<>> known;
  return known;
}

}  // namespace

void EnterAnimationController(std::string_view name, AnimationController controller) {
  // A name entered here hides the file of that name, since the search looks here first.
  knownControllers()[std::string(name)] = std::move(controller);
}

const AnimationController* FindAnimationController(std::string_view name) {
  auto found = knownControllers().find(name);
  if (found == knownControllers().end()) {
    // Entered before the file is read: a JsonError leaves the empty entry, so it is logged once
    // and the file not tried again.
    found = knownControllers().emplace(name, std::nullopt).first;
    try {
      const auto file = Files::FindAsset("animations", name);
      const auto text = file ? Files::Read(*file) : std::nullopt;
      if (!text) throw JsonError(fmt::format("there is no animation '{}'", name));
      found->second = ReadAnimationController(*text, file->filename().string());
    } catch (const JsonError& error) {
      Log::Error("{}", error.what());
    }
  }
  // A std::map doesn't move its entries, so the pointer holds while others are added.
  return found->second ? &*found->second : nullptr;
}

Vec4 AnimationTrack::At(float time) const {
  const std::size_t before = keyBefore(keys, time);
  const AnimationKey& from = keys[before];
  // Outside the keys the nearest one holds. Between them the later key's easing shapes the way: a
  // linear one from 0 at second 0 to 10 at second 2 gives 2.5 at 0.5.
  if (before + 1 == keys.size() || time <= from.time) return from.value;
  const AnimationKey& to = keys[before + 1];
  return from.value + (to.value - from.value) * FunctionOf(to.ease)((time - from.time) / (to.time - from.time));
}

const std::string& AnimationTrack::TextAt(float time) const {
  // Texts don't blend; each stays until the next key begins.
  return keys[keyBefore(keys, time)].text;
}

const AnimationTrack* AnimationState::TrackOf(std::size_t channel) const {
  const int track = trackOfChannel[channel];
  return track < 0 ? nullptr : &tracks[static_cast<std::size_t>(track)];
}

int AnimationLayer::Find(int hash) const {
  for (std::size_t i = 0; i < states.size(); ++i)
    if (states[i].hash == hash || states[i].shortHash == hash) return static_cast<int>(i);
  return -1;
}

}  // namespace Vesko
