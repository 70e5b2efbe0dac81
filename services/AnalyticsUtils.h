/*
 * Declares the free functions through which the game reports what happens in it. They return
 * nothing, so a caller gets no word of an event that was dropped. Apart from the purchase check,
 * each takes the level number first and then the details of the event. Most details are plain ints
 * or string views, so the compiler does not notice two swapped arguments, and the order in each
 * declaration is what a caller has to go by. Event, publisher and store headers are not included,
 * which keeps them out of the files that only report.
 */
#pragma once
#include <cstdint>
#include <string_view>

namespace SDK {
// A declaration is enough for the reference parameter below. A file that fills in a purchase needs
// the full type.
struct StorePurchase;
}

// One line for each thing that happens in the game and that somebody wants to count. The level number is that of the
// level being played, else of the next one. Types and categories are given by their names.
namespace SDK::AnalyticsUtils {

// Pass the id without a prefix and let the flag add it: "017" with true becomes "LOOP_017", while
// an id that already had the prefix would get it twice.
void LevelStarted(int levelNo, std::string_view uniqLevelId, int goldCoin, bool isLoopLevel);
void LevelCompleted(int levelNo, std::string_view uniqLevelId, float timePassed, int heart, bool isLoopLevel,
                    int oldAdventurersGiftStep, int winStreakCount);
// Both counts are needed for the remaining percentage, initial before remaining. With 8 and 3 the
// report says 37.5; the other way round it would say about 267.
void LevelFailed(int levelNo, std::string_view uniqLevelId, std::string_view reason, int heart, bool isLoopLevel,
                 int oldAdventurersGiftStep, int initialSnakeCount, int remainingSnakeCount, bool isWipeOutActive);
void IAPStoreOpened(int levelNo, std::string_view source);
void KeepPlayingClicked(int levelNo, int goldCoin, int heart, int failCount);
// Follows the order of KeepPlayingClicked and then adds the two steps and the two counts. An
// initial count below 1 is reported as 0 percent.
void KeepPlayingPurchased(int levelNo, int goldCoin, int heart, int failCount, int adventurersGiftStep, int wipeOutStep,
                          int initialSnakeCount, int remainingSnakeCount);
void KeepPlayingCantAfford(int levelNo, int goldCoin, int heart, int failCount);
void GiveUpClicked(int levelNo, int heart);
void HeartRefillClicked(int levelNo);
void HeartRefillPurchased(int levelNo);
void HeartRefillCantAfford(int levelNo);
void UnlimitedHeartBegin(int levelNo);
void UnlimitedHeartEnd(int levelNo);
// Both times are in minutes and may have a fraction, so 90 seconds is 1.5. The newly earned time
// comes first.
void UnlimitedHeartEarned(int levelNo, double earnedDurationInMinutes, double alreadyHadDurationInMinutes);
void BoosterUsed(int levelNo, std::string_view boosterType);
void BoosterPurchased(int levelNo, std::string_view boosterType);
void BoosterCantAfford(int levelNo, std::string_view boosterType);
// Takes a source, which BoosterUsed does not.
void PreBoosterUsed(int levelNo, std::string_view preBoosterType, std::string_view source);
void PreBoosterPurchased(int levelNo, std::string_view preBoosterType);
void PreBoosterCantAfford(int levelNo, std::string_view preBoosterType);
void OfferShown(int levelNo, std::string_view offerType);
void OfferAccepted(int levelNo, std::string_view offerType);
void OfferRejected(int levelNo, std::string_view offerType);
void IAPItemTapped(int levelNo, std::string_view productId, std::string_view source);
void IAPItemPurchased(int levelNo, std::string_view productId);
void IAPItemPurchasedFailed(int levelNo, std::string_view productId, std::string_view reason);
// Pass the state after the change: true is reported as "on", false as "off".
void DirectStoreToggled(int levelNo, bool toggledToOn);
void RewardedTapped(int levelNo, std::string_view rewardedType);
void RewardedComplete(int levelNo, std::string_view rewardedType);
void RewardedFailed(int levelNo, std::string_view rewardedType);
void HasUnclaimedIAPPurchase(int levelNo);
void UnclaimedIAPCollected(int levelNo);
void SocialMediaReminderPopupShown(int levelNo);
void BattlePassActivated(int levelNo, std::string_view startDate, std::string_view finishDate, int tier,
                         int battlePassNo, int totalSteps);
// The golden ticket value is an int, so a bool passed here arrives as 0 or 1.
void BattlePassTierUnlocked(int levelNo, int tier, int battlePassNo, int goldenTicketActivated);
void BattlePassRewardClaimed(int levelNo, std::string_view rewardType, int tier, int battlePassNo);
void BattlePassBankCompleted(int levelNo, int tier, int battlePassNo, int goldenTicketActivated);
// Four strings stand in a row, with the two dates first and the source last. The pass type at the
// end is a number here, not a name.
void GoldenTicketActivated(int levelNo, std::string_view startDate, std::string_view finishDate,
                           std::string_view consecutivePassPurchase, std::string_view source, int tier,
                           int battlePassNo, int totalSteps, double battlePassType);
void BattlePassDeactivated(int levelNo, int tier, int battlePassNo);
void BattlePassBankClaimed(int levelNo, int tier, int battlePassNo, int goldenTicketActivated, double bankCoinAmount);

// Changes of what the player owns: the amount is negative when it was spent, the final one is what is left.
void GoldCoinTransaction(int levelNo, int amount, int finalAmount, std::string_view source);
// Like the other transactions, it sends nothing in Development.
void SeasonPassKeyTransaction(int levelNo, int amount, int finalAmount, std::string_view source);
// Pass the bare type, since "booster_" is put in front of it. An amount of -1 with a final amount
// of 2 means that there were three before.
void BoosterTransaction(int levelNo, std::string_view boosterType, int amount, int finalAmount,
                        std::string_view source);
void PreBoosterTransaction(int levelNo, std::string_view preBoosterType, int amount, int finalAmount,
                           std::string_view source);
void GoldenPieceTransaction(int levelNo, int amount, int finalAmount, std::string_view source);

// Has a purchase verified. Revenue that was really made is told to those who brought the player here.
void IAPValidateAndSendAttributionEvent(const StorePurchase&);

// The features around the levels
void AdventurersGiftStepReached(int levelNo, int newStep);
// The step is reported as "adventurers_gift_step", the same name that LevelCompleted and
// LevelFailed use for theirs.
void AdventurersGiftStreakLost(int levelNo, int step);
void WipeOutStarted(int levelNo, std::string_view wipeOutType);
void WipeOutCompleted(int levelNo, std::string_view wipeOutType);
void WipeOutFailed(int levelNo, std::string_view wipeOutType);
// Two steps side by side: that of the wipe out first, that of the adventurers gift second.
void WipeOutStepReached(int levelNo, int newStep, int adventurersGiftStep);
void MineDashStarted(int levelNo, int stage);
void MineDashStageCompleted(int levelNo, int stageNo);
void MineDashWin(int levelNo);
void MineDashFail(int levelNo, int stageNo);
// The stage comes before the step within it.
void MineDashStepReached(int levelNo, int stageNo, int newStep);
void QuestGiftStepReached(int levelNo, int newStep, int dayIdx, std::string_view questCategory);
// The index may count days or weeks and does not say which. The category is passed along with it
// in this and the following quest calls.
void QuestGiftClaimed(int levelNo, int newStep, std::string_view giftType, int dayOrWeekIdx,
                      std::string_view questCategory);
void QuestQuestCompleted(int levelNo, std::string_view questUniqId, std::string_view difficulty, int dayOrWeekIdx,
                         std::string_view questCategory);
void QuestQuestFailed(int levelNo, std::string_view questUniqId, std::string_view difficulty, int dayOrWeekIdx,
                      std::string_view questCategory);
void QuestHardQuestUnlocked(int levelNo, std::string_view hardQuestUniqId, int dayOrWeekIdx,
                            std::string_view questCategory);
// The quest that is given up comes first, the one that replaces it second. Swapped ids would still
// compile.
void QuestReroll(int levelNo, std::string_view oldQuestUniqId, std::string_view newQuestUniqId,
                 std::string_view difficulty, int dayOrWeekIdx, std::string_view questCategory);
void MissionExpeditionStarted(int levelNo, std::string_view periodType, int coinAmount);
void MissionExpeditionQuestCompleted(int levelNo, std::string_view questName, int stageIndex,
                                     std::string_view periodType);
// The period type stands last here, but before the coin amount in MissionExpeditionStarted.
void MissionExpeditionStageCompleted(int levelNo, int stageIndex, int coinAmount, std::string_view periodType);
void MissionExpeditionCompleted(int levelNo, int coinAmount);
void MissionExpeditionEnded(int levelNo, int unfinishedMissionCount);
void WinFrenzyActivated(int levelNo, std::string_view frenzyType);
// Has one count more than WinFrenzyLost, that of the purchased play-ons, at the end.
void WinFrenzyProtected(int levelNo, std::string_view frenzyType, int winCountAfterActive, int magicTimerUsedCount,
                        int purchasedPlayOnCount);
void WinFrenzyLost(int levelNo, std::string_view frenzyType, int winCountAfterActive, int magicTimerUsedCount);
void MagicTimerUsed(int levelNo, int magicTimerUsedCount);
void PowerBallToolBoosted(int levelNo, std::string_view toolType);
void PowerBallBoostedToolPurchased(int levelNo, std::string_view toolType);
// This amount is in seconds, unlike the heart durations above, which are in minutes.
void TimeBankFilled(int levelNo, int filledAmountSeconds);
void TimeBankUsed(int levelNo, int filledAmountSeconds);
void FortuneWheelGiftClaimed(int levelNo, std::string_view prizeName, int amount);
void ChampionsTimerWin(int levelNo);
void ChampionsTimerLost(int levelNo);
void ChampionsTimerEventTierUnlocked(int levelNo, int unlockedTierNo);
void ChampionsTimerEventRewardClaimed(int levelNo, int unlockedTierNo);
void ChampionsTimerEventEnd(int levelNo, int lastUnlockedTier);
void ChampionsTimerEventCompleted(int levelNo);
void CollectionUnlocked(int levelNo);
void CollectionInfoOpened(int levelNo, std::string_view type);
void PiecePackOpened(int levelNo, std::string_view packName, std::string_view source, int remainingPieceInPool);
// The piece comes before the card, here and in PieceDuplicated.
void PieceClaimed(int levelNo, std::string_view pieceId, std::string_view cardId);
void PieceDuplicated(int levelNo, std::string_view pieceId, std::string_view cardId, int goldenPieceAmount);
void CardCompleted(int levelNo, std::string_view cardId);
void CardRewardClaimed(int levelNo, std::string_view cardId, std::string_view rewardType, int amount);
// Takes two level numbers, that of the game first and that of the mascot second. The same holds
// for the three collection calls that follow.
void CollectionAlbumClosed(int levelNo, int mascotLevelNo, std::string_view albumState);
void CollectionAlbumOpened(int levelNo, int mascotLevelNo, std::string_view albumState);
void CollectionCompleted(int levelNo, int mascotLevelNo);
void CollectionRewardClaimed(int levelNo, int mascotLevelNo, std::string_view rewardType, int amount);
void GiftBoxPurchased(int levelNo, std::string_view type, int goldenPieceAmount);
// The publisher writes the flag as a number: false is reported as "claimed=0".
void RarePackInHardLevel(int levelNo, bool claimed);
void WelcomeBackGiftClaimed(int levelNo, int inactiveDayCount, std::string_view tier, int coinAmount);
void AppleHuntUnlocked(int levelNo);
// The start time is 64 bits wide, unlike the other numbers here. Keeping it in an int on the way
// could cut it off.
void AppleHuntStarted(int levelNo, std::int64_t startTimeTicks, std::string_view botDifficulty,
                      int botDifficultyStreak);
// Four counters follow the level number in this order, and the next two functions share it: those
// for the current collecting, then the total, then the order.
void AppleHuntAppleCollected(int levelNo, int collectedAppleCount, int streakIdx, int totalCollectedApple, int order);
void AppleHuntTierUp(int levelNo, int collectedAppleCount, int streakIdx, int totalCollectedApple, int order);
void AppleHuntTierProtected(int levelNo, int collectedAppleCount, int streakIdx, int totalCollectedApple, int order);
void AppleHuntTierReset(int levelNo, int totalCollectedApple, int order);
void AppleHuntPersonalRewardClaimed(int levelNo, std::string_view giftType, int giftAmount, int giftIdx);
void AppleHuntRankRewardClaimed(int levelNo, std::string_view giftType, int giftAmount, int order);
// The order comes before the total here, the reverse of AppleHuntTierReset. Copying a call from
// one to the other swaps the two values without a compiler error.
void AppleHuntFinished(int levelNo, int order, int totalCollectedApple);
void SessionEventStarted(int levelNo, std::string_view eventId);
void SessionEventFinished(int levelNo, std::string_view eventId);
void SessionEventMissed(int levelNo, int missCount);
// The time left is in days with a fraction, so twelve hours is 0.5.
void GrandDealStarted(int levelNo, std::string_view activeProductId, double durationLeftInDays);
void GrandDealStepCompleted(int levelNo, int stepNo);
void GrandDealOfferPurchased(int levelNo, double durationLeftInDays);
void GrandDealOfferActivated(int levelNo, std::string_view activeProductId, double durationLeftInDays);
void GrandDealStepClaimed(int levelNo, int stepNo);
// The flag tells whether the deal had been activated by the time it finished, so one event covers
// both endings.
void GrandDealFinished(int levelNo, std::string_view activeProductId, bool grandDealActivated);
}  // namespace SDK::AnalyticsUtils
