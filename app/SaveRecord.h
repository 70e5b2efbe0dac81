#pragma once
#include <cstddef>

#include "engine/Fields.h"

namespace Game {

// What all records of the player's document (PlayerData.h) have in common:
//
//   struct LampData : SaveRecord<LampData> { bool lit = false; };
//   VES_FIELDS(LampData, lit)
//
//   LampData::Get().lit = true;
//   LampData::Save();
template <class T>
struct SaveRecord {
  static T& Get();
  static void Save();  // marks the document: it is written whole at the end of this frame
};

// A record finds itself by its place: so no feature has to include the document, and with it all other features.
std::byte* LiveDocument();                        // loads it at the first call
std::size_t PlaceInDocument(const Vesko::Type&);  // of the one member of that type

void MarkDocument();

template <class T>
T& SaveRecord<T>::Get() {
  static const std::size_t place = PlaceInDocument(Vesko::TypeOf<T>());
  return *reinterpret_cast<T*>(LiveDocument() + place);
}

template <class T>
void SaveRecord<T>::Save() {
  MarkDocument();
}

}  // namespace Game
