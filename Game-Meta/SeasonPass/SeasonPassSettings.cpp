/*
 * Gives out the pass's two tables of settings, refuses values that the pass could not work with,
 * and turns a row of a designer's table into a group of gifts.
 */
#include "Game-Meta/SeasonPass/SeasonPassSettings.h"

#include "services/Settings.h"

using namespace Vesko;

namespace Game {

const SeasonPassSettings& SeasonPassSettings::Get() {
  return GlobalSettings<SeasonPassSettings>::Instance();
}

void SeasonPassSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(maxHealth == 0, "nobody could play without a life");
  Refuse(bonusBankSettings.keysNecessaryToCompleteEachLevel == 0, "the purse would fill without keys");
}

GiftGroup SeasonPassGiftSettings::ReadGiftGroup(const SheetSettings::SheetReader& reader,
                                                const std::string& giftCategory, int rowIdx) {
  GiftGroup group{reader.Read(giftCategory + "/PackageType", rowIdx, GiftGroupType::None), {}};
  // Places are numbered from 1 in the header, and its child count sets how many there are, so a
  // table may be widened without a change here. One that lacks a type or an amount is left out: an
  // amount of 7 without a type gives no gift.
  for (int place = 1; place <= reader.Header().ChildCount(giftCategory + "/Gifts"); ++place) {
    const std::string column = fmt::format("{0}/Gifts/{1}/", giftCategory, place);
    const Gift gift{reader.Read(column + "Type", rowIdx, GiftType::None), reader.Read(column + "Amount", rowIdx, 0)};
    if (gift.giftType != GiftType::None && gift.amount != 0) group.gifts.push_back(gift);
  }
  return group;
}

const SeasonPassGiftSettings& SeasonPassGiftSettings::Get() {
  return GlobalSettings<SeasonPassGiftSettings>::Instance();
}

void SeasonPassGiftSettings::Check() const {
  RefuseNegativeNumbers(*this);
  Refuse(months.size() != 12, "there must be gifts for twelve months");
  for (const SeasonPassMonthSettings& month : months) {
    Refuse(month.steps.empty(), month.sheetName + " has no gifts");
    for (std::size_t i = 0; i < month.steps.size(); ++i) {
      const SeasonPassGiftStep& step = month.steps[i];
      // The first step is open from the start, so its key count may be 0.
      Refuse(i > 0 && step.necessaryKeyCount == 0, month.sheetName + " has a step without keys");
      for (const GiftGroup* group : {&step.freeGift, &step.premiumGift}) {
        // A gift of type Single must be alone in its group. Several gifts need a type that IsBox
        // accepts.
        const bool isSingle = group->giftGroupType == GiftGroupType::Single && group->gifts.size() == 1;
        Refuse(!isSingle && !IsBox(group->giftGroupType), month.sheetName + " has gifts that come in no box");
        RefuseFaultyGifts(group->gifts);
      }
    }
  }
}

}  // namespace Game
