/*
 * Turns the milestones of the game's features into analytics events, one for each call. The
 * functions keep no state and check nothing: each builds an Event from a fixed name and its
 * arguments, and Send passes it to AnalyticsService, or drops it if there is none. Send adds the
 * level number behind the other parameters unless it was set before. Some indices are raised by
 * one on the way and others go out untouched, so a caller has to know which kind a function
 * expects.
 */
#include "services/AnalyticsEvent.h"
#include "services/AnalyticsUtils.h"
#include "services/DateTime.h"
#include "services/sdk/PublisherAnalytics.h"

namespace SDK::AnalyticsUtils {

// The step goes out as reached_step, while the lost streak below uses adventurers_gift_step; a
// query over both events has to read both parameters.
void AdventurersGiftStepReached(int levelNo, int newStep) {
  Event("adventurers_gift_step_reached").Set(KeyCustom::ReachedStep, newStep).Send(levelNo);
}

void AdventurersGiftStreakLost(int levelNo, int step) {
  // Setting the level here puts it right behind the event name. Send then finds it present and
  // leaves it alone, so it appears once.
  Event("adventurers_gift_streak_lost")
      .Set(Vesko::CommonKeys::LevelNo, levelNo)
      .Set(KeyCustom::AdventurersGiftStep, step)
      .Send(levelNo);
}

// The type is copied into the event, so the caller's text needs to live only until this call
// returns.
void WipeOutStarted(int levelNo, std::string_view wipeOutType) {
  Event("island_quest_started")
      .Set(Vesko::CommonKeys::LevelNo, levelNo)
      .Set(KeyCustom::WipeOutType, wipeOutType)
      .Send(levelNo);
}

// Carries the same parameters as the start and the failure, so that the three can be matched by
// type.
void WipeOutCompleted(int levelNo, std::string_view wipeOutType) {
  Event("island_quest_completed")
      .Set(Vesko::CommonKeys::LevelNo, levelNo)
      .Set(KeyCustom::WipeOutType, wipeOutType)
      .Send(levelNo);
}

void WipeOutFailed(int levelNo, std::string_view wipeOutType) {
  Event("island_quest_failed")
      .Set(Vesko::CommonKeys::LevelNo, levelNo)
      .Set(KeyCustom::WipeOutType, wipeOutType)
      .Send(levelNo);
}

// Two steps of different features side by side, both ints: swapped arguments would compile and
// send each under the other's name.
void WipeOutStepReached(int levelNo, int newStep, int adventurersGiftStep) {
  Event("island_quest_step_reached")
      .Set(KeyCustom::ReachedStep, newStep)
      .Set(KeyCustom::AdventurersGiftStep, adventurersGiftStep)
      .Send(levelNo);
}

// MineDash is ancient_climb in the data; search for that name to find these events in a log.
void MineDashStarted(int levelNo, int stage) {
  Event("ancient_climb_started").Set(Vesko::CommonKeys::LevelNo, levelNo).Set(KeyCustom::Stage, stage).Send(levelNo);
}

// The stage goes out as given, without the 1 that the mission expedition adds: 2 stays 2.
void MineDashStageCompleted(int levelNo, int stageNo) {
  Event("ancient_climb_stage_completed").Set(KeyCustom::Stage, stageNo).Send(levelNo);
}

// Carries no stage, unlike the failure below; only the level goes along.
void MineDashWin(int levelNo) {
  Event("ancient_climb_win").Send(levelNo);
}

void MineDashFail(int levelNo, int stageNo) {
  Event("ancient_climb_fail").Set(KeyCustom::Stage, stageNo).Send(levelNo);
}

// The stage comes before the step in the arguments but after it in the event. Both are ints, so
// the compiler does not notice a swap.
void MineDashStepReached(int levelNo, int stageNo, int newStep) {
  Event("ancient_climb_step_reached").Set(KeyCustom::ReachedStep, newStep).Set(KeyCustom::Stage, stageNo).Send(levelNo);
}

// The category goes along because the index parameter is shared with events that may count in
// weeks.
void QuestGiftStepReached(int levelNo, int newStep, int dayIdx, std::string_view questCategory) {
  Event("quest_gift_step_reached")
      .Set(KeyCustom::ReachedStep, newStep)
      .Set(KeyCustom::QuestDayOrWeekIndex, dayIdx)
      .Set(KeyCustom::QuestCategory, questCategory)
      .Send(levelNo);
}

// Holds a single gift, so a step that grants two needs two calls, which then differ only in the
// gift.
void QuestGiftClaimed(int levelNo, int newStep, std::string_view giftType, int dayOrWeekIdx,
                      std::string_view questCategory) {
  Event("quest_gift_claimed")
      .Set(KeyCustom::ReachedStep, newStep)
      .Set(KeyCustom::QuestDayOrWeekIndex, dayOrWeekIdx)
      .Set(KeyCustom::QuestGift, giftType)
      .Set(KeyCustom::QuestCategory, questCategory)
      .Send(levelNo);
}

// Same parameters as QuestQuestFailed below, apart from the event name. A parameter added to one
// belongs in the other too, or the two outcomes can no longer be compared.
void QuestQuestCompleted(int levelNo, std::string_view questUniqId, std::string_view difficulty, int dayOrWeekIdx,
                         std::string_view questCategory) {
  Event("quest_completed")
      .Set(KeyCustom::QuestUniqId, questUniqId)
      .Set(KeyCustom::QuestDifficulty, difficulty)
      .Set(KeyCustom::QuestDayOrWeekIndex, dayOrWeekIdx)
      .Set(KeyCustom::QuestCategory, questCategory)
      .Send(levelNo);
}

void QuestQuestFailed(int levelNo, std::string_view questUniqId, std::string_view difficulty, int dayOrWeekIdx,
                      std::string_view questCategory) {
  Event("quest_failed")
      .Set(KeyCustom::QuestUniqId, questUniqId)
      .Set(KeyCustom::QuestDifficulty, difficulty)
      .Set(KeyCustom::QuestDayOrWeekIndex, dayOrWeekIdx)
      .Set(KeyCustom::QuestCategory, questCategory)
      .Send(levelNo);
}

// No difficulty is sent, so a query that filters by quest_difficulty does not find this event.
void QuestHardQuestUnlocked(int levelNo, std::string_view hardQuestUniqId, int dayOrWeekIdx,
                            std::string_view questCategory) {
  Event("hard_quest_unlocked")
      .Set(KeyCustom::QuestUniqId, hardQuestUniqId)
      .Set(KeyCustom::QuestDayOrWeekIndex, dayOrWeekIdx)
      .Set(KeyCustom::QuestCategory, questCategory)
      .Send(levelNo);
}

// The old id comes first, then the new one; both are plain text, so a swap goes unnoticed. Neither
// is sent as quest_uniq_id, so following a quest through a reroll means reading the two special
// parameters. The one difficulty stands for the whole exchange.
void QuestReroll(int levelNo, std::string_view oldQuestUniqId, std::string_view newQuestUniqId,
                 std::string_view difficulty, int dayOrWeekIdx, std::string_view questCategory) {
  Event("quest_reroll")
      .Set(KeyCustom::QuestRerollOldUniqId, oldQuestUniqId)
      .Set(KeyCustom::QuestRerollNewUniqId, newQuestUniqId)
      .Set(KeyCustom::QuestDifficulty, difficulty)
      .Set(KeyCustom::QuestDayOrWeekIndex, dayOrWeekIdx)
      .Set(KeyCustom::QuestCategory, questCategory)
      .Send(levelNo);
}

// The coins go under gold_coin, which the welcome-back gift uses as well.
void MissionExpeditionStarted(int levelNo, std::string_view periodType, int coinAmount) {
  Event("mission_expedition_started")
      .Set(KeyCustom::MissionExpeditionPeriodType, periodType)
      .Set(KeyCustom::GoldCoin, coinAmount)
      .Send(levelNo);
}

// Expects an index from zero and sends a number from one: index 0 is reported as stage 1. A caller
// that has already added 1 would shift every stage.
void MissionExpeditionQuestCompleted(int levelNo, std::string_view questName, int stageIndex,
                                     std::string_view periodType) {
  Event("mission_expedition_quest_completed")
      .Set(KeyCustom::MissionExpeditionQuestName, questName)
      .Set(KeyCustom::MissionExpeditionStageId, stageIndex + 1)
      .Set(KeyCustom::MissionExpeditionPeriodType, periodType)
      .Send(levelNo);
}

// Raises the index just as the quest event above does, so that both name the same stage by the
// same number.
void MissionExpeditionStageCompleted(int levelNo, int stageIndex, int coinAmount, std::string_view periodType) {
  Event("mission_expedition_stage_completed")
      .Set(KeyCustom::MissionExpeditionStageId, stageIndex + 1)
      .Set(KeyCustom::GoldCoin, coinAmount)
      .Set(KeyCustom::MissionExpeditionPeriodType, periodType)
      .Send(levelNo);
}

// Has no period type, unlike the start and the stages, so it can be assigned to a period only
// through the events before it.
void MissionExpeditionCompleted(int levelNo, int coinAmount) {
  Event("mission_expedition_completed").Set(KeyCustom::GoldCoin, coinAmount).Send(levelNo);
}

// Zero is not filtered out: an expedition that ends with nothing left sends 0.
void MissionExpeditionEnded(int levelNo, int unfinishedMissionCount) {
  Event("mission_expedition_ended").Set(KeyCustom::MissionExpeditionMissionsLeft, unfinishedMissionCount).Send(levelNo);
}

void WinFrenzyActivated(int levelNo, std::string_view frenzyType) {
  Event("win_frenzy_activated").Set(KeyCustom::WinFrenzyType, frenzyType).Send(levelNo);
}

// Three counts follow one another as ints: wins, timers used, continues bought. The last goes out
// as purchased_keep_playing_count and is missing in the lost event below.
void WinFrenzyProtected(int levelNo, std::string_view frenzyType, int winCountAfterActive, int magicTimerUsedCount,
                        int purchasedPlayOnCount) {
  Event("win_frenzy_protected")
      .Set(KeyCustom::WinFrenzyType, frenzyType)
      .Set(KeyCustom::WinFrenzyWinCountAfterActive, winCountAfterActive)
      .Set(KeyCustom::MagicTimerUsedCount, magicTimerUsedCount)
      .Set(KeyCustom::PurchasedPlayOnCount, purchasedPlayOnCount)
      .Send(levelNo);
}

// Otherwise the same parameters as WinFrenzyProtected, so the two outcomes can be set against each
// other.
void WinFrenzyLost(int levelNo, std::string_view frenzyType, int winCountAfterActive, int magicTimerUsedCount) {
  Event("win_frenzy_lost")
      .Set(KeyCustom::WinFrenzyType, frenzyType)
      .Set(KeyCustom::WinFrenzyWinCountAfterActive, winCountAfterActive)
      .Set(KeyCustom::MagicTimerUsedCount, magicTimerUsedCount)
      .Send(levelNo);
}

// Counts nothing itself; the caller passes the count that is to be reported.
void MagicTimerUsed(int levelNo, int magicTimerUsedCount) {
  Event("combo_timer_used").Set(KeyCustom::MagicTimerUsedCount, magicTimerUsedCount).Send(levelNo);
}

void PowerBallToolBoosted(int levelNo, std::string_view toolType) {
  // Spelled so in the reports of all years: who counts them looks for this name.
  Event("power_bool_tool_boosted").Set(KeyCustom::BoosterType, toolType).Send(levelNo);
}

// Here it is power_ball, so finding both events of this feature takes a search for either
// spelling.
void PowerBallBoostedToolPurchased(int levelNo, std::string_view toolType) {
  Event("power_ball_boosted_tool_purchased").Set(KeyCustom::BoosterType, toolType).Send(levelNo);
}

// Filling and using share time_jar_filled_seconds, and neither changes the sign: 30 seconds filled
// and 30 used both send 30. A balance has to subtract by event name.
void TimeBankFilled(int levelNo, int filledAmountSeconds) {
  Event("time_jar_filled").Set(KeyCustom::TimeBankFilledSeconds, filledAmountSeconds).Send(levelNo);
}

void TimeBankUsed(int levelNo, int filledAmountSeconds) {
  Event("time_jar_used").Set(KeyCustom::TimeBankFilledSeconds, filledAmountSeconds).Send(levelNo);
}

// Uses its own pair of parameters, not type and gift_amount as the apple hunt rewards do.
void FortuneWheelGiftClaimed(int levelNo, std::string_view prizeName, int amount) {
  Event("fortune_wheel_gift_claimed")
      .Set(KeyCustom::FortuneWheelGift, prizeName)
      .Set(KeyCustom::FortuneWheelGiftAmount, amount)
      .Send(levelNo);
}

// Win and loss consist of the event name and the level alone.
void ChampionsTimerWin(int levelNo) {
  Event("champions_timer_win").Send(levelNo);
}

void ChampionsTimerLost(int levelNo) {
  Event("champions_timer_lost").Send(levelNo);
}

// A tier number, sent as given; nothing is added as it is for the apple hunt.
void ChampionsTimerEventTierUnlocked(int levelNo, int unlockedTierNo) {
  Event("champions_timer_event_tier_unlocked").Set(KeyCustom::ChampionsTimerEventTier, unlockedTierNo).Send(levelNo);
}

// Uses the same parameter as the unlocking above, so that a tier's unlocking and its claim can be
// paired.
void ChampionsTimerEventRewardClaimed(int levelNo, int unlockedTierNo) {
  Event("champions_timer_event_reward_claimed").Set(KeyCustom::ChampionsTimerEventTier, unlockedTierNo).Send(levelNo);
}

// Sends the tier under a name of its own, so that counting champions_timer_event_tier does not
// take the end for another unlocking.
void ChampionsTimerEventEnd(int levelNo, int lastUnlockedTier) {
  Event("champions_timer_event_end")
      .Set(KeyCustom::ChampionsTimerEventLastUnlockedTier, lastUnlockedTier)
      .Send(levelNo);
}

void ChampionsTimerEventCompleted(int levelNo) {
  Event("champions_timer_event_completed").Send(levelNo);
}

void CollectionUnlocked(int levelNo) {
  Event("collection_unlocked").Send(levelNo);
}

// Goes out under the general name "type", which gift boxes and apple hunt gifts use too; read it
// together with the event name.
void CollectionInfoOpened(int levelNo, std::string_view type) {
  Event("collection_info_opened").Set(KeyCustom::Type, type).Send(levelNo);
}

// Name and source are both text and easy to swap in a call; the source goes out under the general
// name "source".
void PiecePackOpened(int levelNo, std::string_view packName, std::string_view source, int remainingPieceInPool) {
  Event("collection_piece_pack_opened")
      .Set(KeyCustom::PackName, packName)
      .Set(KeyCustom::RemainingPieceInPool, remainingPieceInPool)
      .Set(KeyCustom::Source, source)
      .Send(levelNo);
}

// The card is sent with the piece, so pieces can be grouped by card without a table of which
// belongs where.
void PieceClaimed(int levelNo, std::string_view pieceId, std::string_view cardId) {
  Event("collection_piece_claimed").Set(KeyCustom::PieceId, pieceId).Set(KeyCustom::CardId, cardId).Send(levelNo);
}

// Does not send collection_piece_claimed as well; a caller that wants a duplicate counted as
// claimed has to call PieceClaimed too.
void PieceDuplicated(int levelNo, std::string_view pieceId, std::string_view cardId, int goldenPieceAmount) {
  Event("collection_piece_duplicated")
      .Set(KeyCustom::PieceId, pieceId)
      .Set(KeyCustom::CardId, cardId)
      .Set(KeyCustom::GoldenPieceAmount, goldenPieceAmount)
      .Send(levelNo);
}

void CardCompleted(int levelNo, std::string_view cardId) {
  Event("collection_card_completed").Set(KeyCustom::CardId, cardId).Send(levelNo);
}

// One reward for each call: a card that gives coins and a booster takes two.
void CardRewardClaimed(int levelNo, std::string_view cardId, std::string_view rewardType, int amount) {
  Event("collection_card_reward_claimed")
      .Set(KeyCustom::CardId, cardId)
      .Set(KeyCustom::CollectionRewardType, rewardType)
      .Set(KeyCustom::GiftAmount, amount)
      .Send(levelNo);
}

// Level and mascot level are neighbouring ints. The first goes out as level_no_common_key, the
// second as mascot_level_no.
void CollectionAlbumClosed(int levelNo, int mascotLevelNo, std::string_view albumState) {
  Event("collection_album_closed")
      .Set(KeyCustom::MascotLevelNo, mascotLevelNo)
      .Set(KeyCustom::AlbumState, albumState)
      .Send(levelNo);
}

// Same parameters as the closing above, so the state of the album before and after a visit can be
// compared.
void CollectionAlbumOpened(int levelNo, int mascotLevelNo, std::string_view albumState) {
  Event("collection_album_opened")
      .Set(KeyCustom::MascotLevelNo, mascotLevelNo)
      .Set(KeyCustom::AlbumState, albumState)
      .Send(levelNo);
}

void CollectionCompleted(int levelNo, int mascotLevelNo) {
  Event("collection_completed").Set(KeyCustom::MascotLevelNo, mascotLevelNo).Send(levelNo);
}

// The counterpart of CardRewardClaimed for the whole collection, with the mascot level in place of
// the card.
void CollectionRewardClaimed(int levelNo, int mascotLevelNo, std::string_view rewardType, int amount) {
  Event("collection_reward_claimed")
      .Set(KeyCustom::MascotLevelNo, mascotLevelNo)
      .Set(KeyCustom::CollectionRewardType, rewardType)
      .Set(KeyCustom::GiftAmount, amount)
      .Send(levelNo);
}

// Shares golden_piece_amount with the duplicates, so a sum over that parameter has to be split by
// event name.
void GiftBoxPurchased(int levelNo, std::string_view type, int goldenPieceAmount) {
  Event("collection_gift_box_purchased")
      .Set(KeyCustom::GoldenPieceAmount, goldenPieceAmount)
      .Set(KeyCustom::Type, type)
      .Send(levelNo);
}

// Meant for both outcomes: the flag is written as True or False, and the share of claimed packs
// needs the False ones too.
void RarePackInHardLevel(int levelNo, bool claimed) {
  Event("collection_rare_pack_in_hard_level").Set(KeyCustom::RarePackInHardLevelClaimed, claimed).Send(levelNo);
}

void WelcomeBackGiftClaimed(int levelNo, int inactiveDayCount, std::string_view tier, int coinAmount) {
  // The lifetime revenue is read at the moment of the call and not passed in, so the event shows
  // its value at the claim.
  Event("welcomeback_gift_claimed")
      .Set(KeyCustom::LTV, PublisherAnalytics::Instance().LifetimeRevenue())
      .Set(KeyCustom::InactiveDayCount, inactiveDayCount)
      .Set(KeyCustom::WelcomeBackGiftTier, tier)
      .Set(KeyCustom::GoldCoin, coinAmount)
      .Send(levelNo);
}

void AppleHuntUnlocked(int levelNo) {
  Event("apple_hunt_unlocked").Send(levelNo);
}

// Only the hour of the start is kept, as text without a leading zero: ticks for 09:30 give "9".
void AppleHuntStarted(int levelNo, std::int64_t startTimeTicks, std::string_view botDifficulty,
                      int botDifficultyStreak) {
  Event("apple_hunt_started")
      .Set(KeyCustom::EventStartTimeHourLocal, std::to_string(Vesko::DateTime{startTimeTicks}.Calendar().hour))
      .Set(KeyCustom::BotDifficulty, botDifficulty)
      .Set(KeyCustom::BotDifficultyStreak, botDifficultyStreak)
      .Send(levelNo);
}

// The four ints after the level are apples now, streak index, apples in total, and order. Only the
// index is changed: a streakIdx of 2 is reported as tier 3.
void AppleHuntAppleCollected(int levelNo, int collectedAppleCount, int streakIdx, int totalCollectedApple, int order) {
  Event("apple_hunt_apple_collected")
      .Set(KeyCustom::CollectedAppleCount, collectedAppleCount)
      .Set(KeyCustom::TotalCollectedAppleCount, totalCollectedApple)
      .Set(KeyCustom::TierAppleHunt, streakIdx + 1)
      .Set(KeyCustom::OrderAppleHunt, order)
      .Send(levelNo);
}

// Sends streakIdx + 1 like its neighbours. Whether that is the tier just left or the one just
// reached depends on when the caller raises its index, so moving the call may shift the reports by
// one.
void AppleHuntTierUp(int levelNo, int collectedAppleCount, int streakIdx, int totalCollectedApple, int order) {
  Event("apple_hunt_tier_up")
      .Set(KeyCustom::TierAppleHunt, streakIdx + 1)
      .Set(KeyCustom::TotalCollectedAppleCount, totalCollectedApple)
      .Set(KeyCustom::CollectedAppleCount, collectedAppleCount)
      .Set(KeyCustom::OrderAppleHunt, order)
      .Send(levelNo);
}

// Has the same arguments in the same order as AppleHuntTierUp, so the two calls are easily
// confused; only the event name tells them apart.
void AppleHuntTierProtected(int levelNo, int collectedAppleCount, int streakIdx, int totalCollectedApple, int order) {
  Event("apple_hunt_tier_protected")
      .Set(KeyCustom::CollectedAppleCount, collectedAppleCount)
      .Set(KeyCustom::TierAppleHunt, streakIdx + 1)
      .Set(KeyCustom::TotalCollectedAppleCount, totalCollectedApple)
      .Set(KeyCustom::OrderAppleHunt, order)
      .Send(levelNo);
}

// Sends neither the tier nor the apples just collected, so the height from which the player fell
// has to come from earlier events.
void AppleHuntTierReset(int levelNo, int totalCollectedApple, int order) {
  Event("apple_hunt_tier_reset")
      .Set(KeyCustom::TotalCollectedAppleCount, totalCollectedApple)
      .Set(KeyCustom::OrderAppleHunt, order)
      .Send(levelNo);
}

// The gift's index is raised by one: the first gift, index 0, is reported as 1.
void AppleHuntPersonalRewardClaimed(int levelNo, std::string_view giftType, int giftAmount, int giftIdx) {
  Event("apple_hunt_personal_reward_claimed")
      .Set(KeyCustom::Type, giftType)
      .Set(KeyCustom::GiftAmount, giftAmount)
      .Set(KeyCustom::GiftIndexAppleHunt, giftIdx + 1)
      .Send(levelNo);
}

// Here the order is sent unchanged, in contrast to the gift index above.
void AppleHuntRankRewardClaimed(int levelNo, std::string_view giftType, int giftAmount, int order) {
  Event("apple_hunt_rank_reward_claimed")
      .Set(KeyCustom::Type, giftType)
      .Set(KeyCustom::GiftAmount, giftAmount)
      .Set(KeyCustom::OrderAppleHunt, order)
      .Send(levelNo);
}

// Order first, then the total: the reverse of AppleHuntTierReset. Both are ints, so a call copied
// from there would compile with the values exchanged.
void AppleHuntFinished(int levelNo, int order, int totalCollectedApple) {
  Event("apple_hunt_finished")
      .Set(KeyCustom::OrderAppleHunt, order)
      .Set(KeyCustom::TotalCollectedAppleCount, totalCollectedApple)
      .Send(levelNo);
}

// Start and finish carry the same id, by which the two can be paired.
void SessionEventStarted(int levelNo, std::string_view eventId) {
  Event("session_event_started").Set(KeyCustom::SessionEventId, eventId).Send(levelNo);
}

void SessionEventFinished(int levelNo, std::string_view eventId) {
  Event("session_event_finished").Set(KeyCustom::SessionEventId, eventId).Send(levelNo);
}

// Has only the count and no id, so it cannot be assigned to a certain session event.
void SessionEventMissed(int levelNo, int missCount) {
  Event("session_event_missed").Set(KeyCustom::SessionEventMissCount, missCount).Send(levelNo);
}

// The time left is in days and may be a fraction: half a day is 0.5.
void GrandDealStarted(int levelNo, std::string_view activeProductId, double durationLeftInDays) {
  Event("grand_deal_started")
      .Set(KeyCustom::GrandDealActiveProductId, activeProductId)
      .Set(KeyCustom::GrandDealDurationLeftInDays, durationLeftInDays)
      .Send(levelNo);
}

// Completing and claiming a step are separate events with the same step parameter, so steps
// completed but never claimed can be found by comparing the two.
void GrandDealStepCompleted(int levelNo, int stepNo) {
  Event("grand_deal_step_completed").Set(KeyCustom::GrandDealStepNo, stepNo).Send(levelNo);
}

// Sends no product id, unlike the activation below; only the time left and the level describe the
// purchase.
void GrandDealOfferPurchased(int levelNo, double durationLeftInDays) {
  Event("grand_deal_offer_purchased").Set(KeyCustom::GrandDealDurationLeftInDays, durationLeftInDays).Send(levelNo);
}

// Takes the same arguments as GrandDealStarted, so the time left at the two points shows how long
// the player waited.
void GrandDealOfferActivated(int levelNo, std::string_view activeProductId, double durationLeftInDays) {
  Event("grand_deal_offer_activated")
      .Set(KeyCustom::GrandDealActiveProductId, activeProductId)
      .Set(KeyCustom::GrandDealDurationLeftInDays, durationLeftInDays)
      .Send(levelNo);
}

void GrandDealStepClaimed(int levelNo, int stepNo) {
  Event("grand_deal_step_claimed").Set(KeyCustom::GrandDealStepNo, stepNo).Send(levelNo);
}

void GrandDealFinished(int levelNo, std::string_view activeProductId, bool grandDealActivated) {
  // The key holds text, so the flag is turned into "Yes" or "No" here. Passing the bool itself
  // would not compile, as no std::string can be made from it.
  Event("grand_deal_finished")
      .Set(KeyCustom::GrandDealActiveProductId, activeProductId)
      .Set(KeyCustom::GrandDealActivated, grandDealActivated ? "Yes" : "No")
      .Send(levelNo);
}

}  // namespace SDK::AnalyticsUtils
