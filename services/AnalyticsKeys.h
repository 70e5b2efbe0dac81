/*
 * Ties each parameter's string to the type of its value, so that setting a wrong type is mostly
 * caught by the compiler. The string is what enters the map and reaches the handlers; the
 * constant's name is seen only in code, and the two often differ. Renaming a constant is therefore
 * harmless to the data, while changing a string starts a new parameter.
 */
#pragma once
#include "services/Analytics.h"
#include "services/sdk/PublisherAds.h"

// What the game's events carry.
namespace SDK::KeyCustom {

using Vesko::Key;

inline constexpr Key<std::string> UniqueLevelId{"unique_level_id"};
// From here on this name means the key within the namespace; the enum has to be written
// SDK::InterstitialAdSource. The two keys below hide their enums in the same way.
inline constexpr Key<InterstitialAdSource> InterstitialAdSource{"tambir.interstitialAdSource"};
inline constexpr Key<RewardedAdCategory> RewardedAdCategory{"tambir.rewardedAdCategory"};
inline constexpr Key<RewardedAdSource> RewardedAdSource{"tambir.rewardedAdSource"};
// Free text, unlike the enums above; the tests send "coins".
inline constexpr Key<std::string> RewardedAdItem{"tambir.rewardedAdItem"};
inline constexpr Key<double> FailRemainingLevelPercentage{"fail_remaining_level_percentage"};
// Filled by the mission expedition events and by the welcome-back gift, so sums over it have to be
// split by event name.
inline constexpr Key<int> GoldCoin{"gold_coin"};
inline constexpr Key<int> Heart{"heart"};
inline constexpr Key<int> FailCount{"fail_count"};
inline constexpr Key<float> TimePassed{"time_passed"};
inline constexpr Key<std::string> Reason{"reason"};
inline constexpr Key<std::string> Source{"source"};
// Not the same entry as CommonKeys::Type, whose string is "type_common_key"; an event could carry
// both.
inline constexpr Key<std::string> Type{"type"};
// Also holds the tool in the power ball events.
inline constexpr Key<std::string> BoosterType{"booster_type"};
inline constexpr Key<std::string> PreBoosterType{"prebooster_type"};
inline constexpr Key<std::string> OfferType{"offer_type"};
inline constexpr Key<std::string> ItemName{"item_name"};
inline constexpr Key<std::string> RewardedType{"rw_type"};
// Shared by the adventurers' gift, the island quest, the quest gifts and the ancient climb; only
// the event name tells whose step it is.
inline constexpr Key<int> ReachedStep{"reached_step"};
inline constexpr Key<int> Stage{"stage"};
inline constexpr Key<int> PurchasedPlayOnCount{"purchased_keep_playing_count"};
inline constexpr Key<int> WinStreakCount{"win_streak_count"};
// Goes with CollectionRewardType in the collection events, but with Type in those of the apple
// hunt.
inline constexpr Key<int> GiftAmount{"gift_amount"};
inline constexpr Key<double> LTV{"ltv"};
inline constexpr Key<double> UnlimitedHeartDurationEarnedInMinutes{"unlimited_heart_duration_earned_in_minutes"};
inline constexpr Key<double> UnlimitedHeartDurationAlreadyHadInMinutes{
    "unlimited_heart_duration_already_had_in_minutes"};
inline constexpr Key<std::string> DirectStoreToggle{"direct_store_toggle"};
// Dates go as text, since the map has no type for them.
inline constexpr Key<std::string> BattlePassStartDate{"battle_pass_start_date"};
inline constexpr Key<std::string> BattlePassFinishDate{"battle_pass_finish_date"};
// The string does not mention the battle pass, and neither do "total_steps", "tier" and "amount"
// below. A new key with one of these strings would share its entry.
inline constexpr Key<std::string> BattlePassRewardType{"reward_type"};
inline constexpr Key<int> BattlePassTotalStep{"total_steps"};
inline constexpr Key<int> BattlePassTier{"tier"};
inline constexpr Key<int> BattlePassNo{"battle_pass_no"};
// As an int it is written in digits, whereas the bool IsWipeOutActive becomes True or False.
inline constexpr Key<int> BattlePassGoldenTicketActivated{"golden_ticket_activated"};
inline constexpr Key<std::string> BattlePassConsecutiveBattlePassPurchase{"consecutive_battle_pass_purchase"};
inline constexpr Key<double> BattlePassType{"battle_pass_type"};
inline constexpr Key<double> BattlePassBankCoinAmount{"amount"};
inline constexpr Key<int> AdventurersGiftStep{"adventurers_gift_step"};
// What the code calls WipeOut is island_quest in the data, here and in the event names.
inline constexpr Key<int> WipeOutStep{"island_quest_step"};
inline constexpr Key<std::string> WipeOutType{"island_quest_type"};
inline constexpr Key<bool> IsWipeOutActive{"island_quest_active"};
// May hold a week's index too, despite its string; the events that set it send QuestCategory
// along.
inline constexpr Key<int> QuestDayOrWeekIndex{"quest_day_idx"};
inline constexpr Key<std::string> QuestGift{"quest_gift"};
inline constexpr Key<std::string> QuestDifficulty{"quest_difficulty"};
inline constexpr Key<std::string> QuestUniqId{"quest_uniq_id"};
// A reroll sends this pair in place of QuestUniqId.
inline constexpr Key<std::string> QuestRerollOldUniqId{"quest_reroll_old_uniq_id"};
inline constexpr Key<std::string> QuestRerollNewUniqId{"quest_reroll_new_uniq_id"};
inline constexpr Key<std::string> QuestCategory{"quest_category"};
inline constexpr Key<int> MissionExpeditionMissionsLeft{"mission_expedition_missions_left"};
// Counts from one: the senders add 1 to the stage's index.
inline constexpr Key<int> MissionExpeditionStageId{"mission_expedition_stage_id"};
inline constexpr Key<std::string> MissionExpeditionPeriodType{"mission_expedition_period_type"};
inline constexpr Key<std::string> MissionExpeditionQuestName{"mission_expedition_quest_name"};
inline constexpr Key<int> WinFrenzyWinCountAfterActive{"win_frenzy_win_count_after_active"};
inline constexpr Key<std::string> WinFrenzyType{"win_frenzy_type"};
// Called combo_timer in the data, as the time bank below is called time_jar.
inline constexpr Key<int> MagicTimerUsedCount{"combo_timer_used_count"};
inline constexpr Key<int> TimeBankFilledSeconds{"time_jar_filled_seconds"};
inline constexpr Key<std::string> FortuneWheelGift{"fortune_wheel_gift"};
inline constexpr Key<int> FortuneWheelGiftAmount{"fortune_wheel_gift_amount"};
// The tier an event is about; the key below holds the highest one reached when everything is over.
inline constexpr Key<int> ChampionsTimerEventTier{"champions_timer_event_tier"};
inline constexpr Key<int> ChampionsTimerEventLastUnlockedTier{"champions_timer_event_last_unlocked_tier"};
inline constexpr Key<std::string> PackName{"pack_name"};
inline constexpr Key<int> RemainingPieceInPool{"remaining_piece_in_pool"};
inline constexpr Key<std::string> PieceId{"piece_id"};
inline constexpr Key<std::string> CardId{"card_id"};
// Set for duplicated pieces and for gift box purchases alike.
inline constexpr Key<int> GoldenPieceAmount{"golden_piece_amount"};
inline constexpr Key<std::string> CollectionRewardType{"collection_reward_type"};
inline constexpr Key<int> MascotLevelNo{"mascot_level_no"};
inline constexpr Key<bool> RarePackInHardLevelClaimed{"rare_pack_in_hard_level_claimed"};
inline constexpr Key<std::string> AlbumState{"album_state"};
inline constexpr Key<int> InactiveDayCount{"days_inactive"};
inline constexpr Key<std::string> WelcomeBackGiftTier{"welcome_back_gift_tier"};
// Text, although it holds an hour: nine o'clock is "9".
inline constexpr Key<std::string> EventStartTimeHourLocal{"event_start_time_hour_local"};
inline constexpr Key<int> CollectedAppleCount{"collected_apple_count"};
inline constexpr Key<int> TotalCollectedAppleCount{"total_collected_apple_count"};
// Counts from one, as does GiftIndexAppleHunt, while OrderAppleHunt goes out as the caller gives
// it.
inline constexpr Key<int> TierAppleHunt{"tier_apple_hunt"};
inline constexpr Key<int> OrderAppleHunt{"order_apple_hunt"};
inline constexpr Key<int> GiftIndexAppleHunt{"gift_index_apple_hunt"};
inline constexpr Key<std::string> BotDifficulty{"bot_difficulty"};
inline constexpr Key<int> BotDifficultyStreak{"bot_difficulty_streak"};
inline constexpr Key<std::string> SessionEventId{"session_event_id"};
inline constexpr Key<int> SessionEventMissCount{"session_event_miss_count"};
inline constexpr Key<std::string> GrandDealActiveProductId{"grand_deal_active_product_id"};
// Holds "Yes" or "No"; a bool key would be written as True or False.
inline constexpr Key<std::string> GrandDealActivated{"grand_deal_activated"};
// A double, so that parts of a day survive: 36 hours are 1.5.
inline constexpr Key<double> GrandDealDurationLeftInDays{"grand_deal_duration_left_in_days"};
inline constexpr Key<int> GrandDealStepNo{"grand_deal_step_no"};
}  // namespace SDK::KeyCustom
