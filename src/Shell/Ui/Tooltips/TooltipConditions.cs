using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Checks whether a hint applies. Hints that depend on the state of their page set <see cref="ConditionTooltipListener.CheckCondition"/>
/// instead.
/// </summary>
public static class TooltipConditions
{
    public static bool IsMet(TooltipCondition condition) => condition switch
    {
        TooltipCondition.HasResourcesToUpgrade => Upgrade.IsAnyAffordable,
        TooltipCondition.HasOpenQuiverSlotsAndMatchingArrow => HasArrowForFreeSlot(),
        TooltipCondition.AnyQuestReached => QuestManager.IsAnyQuestReached,
        TooltipCondition.RoyalQuestReached => QuestManager.IsRoyalGiftReady,
        TooltipCondition.NotAuthenticated => !SaveDataTransfer.I.IsAuthenticated,
        TooltipCondition.IsAvailableAdsReward => FreePresents.Count > 0,
        TooltipCondition.IsAvailableLevelReward => ProfileManager.Profile.LevelRewardIsAvailable,
        TooltipCondition.IsAvailableChest => ProfileManager.Profile.ChestProfile.Chests.Values.Any(static chest => chest.Quantity > 0),
        TooltipCondition.IsAvailableFreeRewardInShop => ShopState.HasFreeLot,
        _ => throw new UnsupportedValueException(condition),
    };

    /// <summary>Returns whether the player has an unused arrow and a free quiver slot of the same rarity.</summary>
    private static bool HasArrowForFreeSlot()
    {
        var profile = ProfileManager.Profile;
        if (BattleHandover.EntryState == VersusEntry.SearchingFriend || !ProfileManager.IsTutorialCompleted)
            return false;

        int[] freeSlots = [.. ConfigProvider.GetQuiverParams(profile.QuiverLevel).Slots];
        var unusedArrows = ProfileManager.GetOwnedArrowTypes(excludeEmpty: true);
        foreach (var slot in profile.QuiverSlots)
        {
            if (slot.SlotType == QuiverSlotType.Locked || freeSlots[(int)slot.SlotType] == 0) continue;
            freeSlots[(int)slot.SlotType]--;
            unusedArrows.Remove(slot.ArrowType);
        }

        return unusedArrows.Exists(arrow => ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow) is { } config && freeSlots[(int)config.ArrowRarity] > 0);
    }
}
