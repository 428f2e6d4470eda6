/*
 * Builds the settings for gifts, chests and advert rewards as pairs of a settings path and an
 * object to store there. All assembles the whole list: it takes gifts, chests and advert limits
 * from the model classes, and calls Timers for the pity tables and AdvertPopup for the home page
 * presents. Nothing is written here, and most nested sequences are lazy queries that run only when
 * the caller enumerates them.
 */
namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings for gifts, chests and advert rewards.</summary>
internal static class RewardFiles
{
    /// <summary>
    /// Gift stacks and the list of chests refer to other entries by path, so their prefixes must
    /// match those of the entries built from Gifts.All and Chests.All. Chest pity depends on rarity
    /// alone, so the lambda drops the kind, and Customize and Dust get equal tables.
    /// </summary>
    public static IEnumerable<(string, object)> All() =>
    [
        .. Gifts.All.Select(g => ($"Meta/Gifts/{g.Key}", (object)g.Value)),
        ("Meta/Gifts/GiftMainSettings", new
        {
            _PityTimers = Timers(Gifts.Pity, PityType.Resource, PityType.Coins, PityType.Gems, PityType.Keys),
            _RewardedVideoCount = Adverts.MaxGiftSkips,
            _RewardedVideoResetTimer = 1440,
            _RewardedVideoSkipMinutes = Adverts.SkipMinutes,
            _RewardedVideoCountAddCard = Adverts.MaxGiftCards,
            _RewardedVideoResetTimerAddCard = 1440,
            _GiftStacks = Gifts.Stacks.Select(s => new { Gifts = s.Select(k => $"Meta/Gifts/{k}") }),
            _discriptionLocalizationId = "lbl_gift_text",
        }),
        .. Chests.All.Select(c => ($"Meta/Chests/{c.Key}", (object)c.Value)),
        ("Meta/Chests/ChestMainSettings", new
        {
            _PityTimers = Timers((_, rarity) => Chests.Pity(rarity), PityType.Customize, PityType.Dust),
            _ChestsInGame = Chests.All.Keys.Select(k => $"Meta/Chests/{k}"),
            _ItemIconSizes = new { },
            _RewardGroups = rewardGroups.Select(k => new { LocalizationID = $"lbl_kind_{k}", Customization = new[] { k } }),
            _discriptionLocalizationId = "lbl_chest_text",
        }),
        ("Meta/RewardADSPopupSettings/RewardADSPopupSettings", AdvertPopup()),
        ("VersusScreenExtraRewardSettings", new
        {
            ShowButtonAfterTutorStepVersion1 = "step_13_show_all_ui_elements",
            ShowButtonAfterTutorStepVersion2 = "step_13_show_all_ui_elements",
            MaxRewardAdViewsPerPeriod = Adverts.MaxAfterDuels,
            RewardAdRechargePeriod = Adverts.AfterDuelPeriodHours,
            InterstitialCooldown = 600,
            InterstitialRechargePeriod = 24,
        }),
    ];

    /// <summary>
    /// Each kind becomes its own reward group, in this order, with a text key made from its enum
    /// name, such as lbl_kind_Hat.
    /// </summary>
    private static readonly CustomizeItemType[] rewardGroups =
    [
        CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Bow,
        CustomizeItemType.Sticker, CustomizeItemType.Emoji, CustomizeItemType.Phrase, CustomizeItemType.Dust,
    ];

    /// <summary>
    /// Creates the pity timer settings for the given kinds of rewards. Pity timers raise the chance of a rarity until it drops.
    /// </summary>
    private static object Timers(Func<PityType, RarityType, PityData> pity, params PityType[] kinds) =>
        kinds.ToDictionary(k => k, k => UpgradeCosts.Rarities.ToDictionary(r => r, r => pity(k, r)));

    /// <summary>Creates the settings for the home page presents. One is free, and the others are rewards for watching adverts.</summary>
    private static object AdvertPopup()
    {
        // Gives one multiplier per arena in the order of Arena.All, so index 0 belongs to arena 1.
        // Dust runs from 1 to 1.7 over the eight arenas.
        static IEnumerable<float> Multipliers(ResourceType kind) => Arena.All.Select(a => Adverts.Multiplier(kind, a.Number));
        static object Lot(ResourceType what, int amount, string gift = "") => new { typeResource = what, giftName = gift, chestName = "", amount };

        // Gems stand in for chests and gifts because Adverts.Multiplier returns 1 for them in
        // every arena. The free present uses the coin multipliers, which match its kind only while
        // FreePresent is coins. The reward list has four entries: the three Presents, then the
        // gift.
        return new
        {
            HourResetADSReward = Adverts.PresentHours,
            HourResetFreeReward = Adverts.FreePresentHours,
            _ResourceMultipler = Multipliers(ResourceType.Dust),
            _CoinsMultipler = Multipliers(ResourceType.Coins),
            _GemsMultipler = Multipliers(ResourceType.Gems),
            _ChestMultipler = Multipliers(ResourceType.Gems),
            _GiftMultipler = Multipliers(ResourceType.Gems),
            _FreeRewardMultipler = Multipliers(ResourceType.Coins),
            _rewardList = Adverts.Presents.Select(w => Lot(w.Kind, w.Amount)).Append(Lot(ResourceType.Coins, 1, Adverts.LastPresent.ToString())),
            _FreeReward = Lot(Adverts.FreePresent.Kind, Adverts.FreePresent.Amount),
        };
    }
}
