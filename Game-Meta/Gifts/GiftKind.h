#pragma once
#include "Game-Meta/Gifts/Gift.h"

namespace Game {

// The places in the order of granting.
enum class GiftTurn {
  Currency,
  SeasonPass,
  Tool,
  Booster,
  Heart,
  Unlimited,
  CommonPack,
  RarePack,
  EpicPack,
  Avatar,
  Deal,
  Ads
};

struct GiftKind {
  GiftType type;
  GiftTurn turn;
  std::string_view suffix;  // of its source in reports
  std::string_view icon;
  std::string (*text)(int amount);  // beside the icon
  bool isEndless;                   // wears the sign for it

  // nullptr: its feature isn't there yet, so nobody can have it.
  void (*grant)(Vesko::Ecs::World&, Gift, const std::string& source);

  static const GiftKind* Find(GiftType);  // nullptr for None and what is no kind
  static const GiftKind& Of(GiftType);    // throws then
};

std::string GiftIcon(Gift);

}  // namespace Game
