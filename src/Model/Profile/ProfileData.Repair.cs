using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Profile;

public sealed partial class ProfileData
{
    /// <summary>Frame rate that the game no longer offers. Old profiles that use it are switched to 60.</summary>
    private const int LegacyFPS = 45;

    /// <summary>
    /// Repairs a loaded profile. Adds data that older versions of the game didn't save, and removes content that no longer exists.
    /// </summary>
    public void NormalizeData()
    {
        InitializeServiceData();
        if (Lineage.Sittings.Count == 0) Lineage.InitializeFromSaves([CopyTime, .. CopiesUnderWay, SaveTime]);
        if (TargetFPS is 0 or LegacyFPS) TargetFPS = 60;

        PlayerLevel = Math.Clamp(PlayerLevel, 1, ConfigProvider.GetLevelExp().Count);
        PlayerLevelReward = Math.Clamp(PlayerLevelReward, 1, PlayerLevel);
        BowLevel = ClampLevel(UpgradeItemType.Bow, BowLevel);
        QuiverLevel = ClampLevel(UpgradeItemType.Quiver, QuiverLevel);
        ShieldLevel = ClampLevel(UpgradeItemType.Shield, ShieldLevel);
        FlagLevel = ClampLevel(UpgradeItemType.Flag, FlagLevel);
        ForceLevel = ClampLevel(UpgradeItemType.Force, ForceLevel);
        HeartLevel = ClampLevel(UpgradeItemType.Heart, HeartLevel);

        NormalizeArrowLevels();
        NormalizeQuiverSlots();
        NormalizeAppVersion();
        NormalizeGifts();

        OpenedArenas.RemoveAll(static arena => arena > GlobalValues.ArenaCount);
        if (OpenedArenas.Count == 0) OpenedArenas.Add(1);

        if (FlagTexture is null) FlagRawTexture = FlagPicture.CreateBlank();
        StickerPositions = FlagPicture.RemoveInvalid(StickerPositions);
        WinResults = Resize(WinResults, WinResultCount);
        Complaints = Resize(Complaints, Math.Max(Complaints.Length, Enum.GetValues<ComplaintType>().Length));
        if (!ShopData.IsInited) ShopData.SetDefaultData();
        VersusScreenExtraRewardsProfile ??= NewVersusScreenExtraRewards();
        ChestProfile.NormalizeData();
        ShopData.NormalizeData();
        SpendingProfile.NormalizeData();
        CustomizationProfile.NormalizeData();
    }

    /// <summary>Sets the creation time and the player's UUID if they are missing.</summary>
    public void InitializeServiceData()
    {
        if (CreatedUser.IsMinValue()) CreatedUser = TimeManager.UtcNow;
        PlayerUUID ??= $"{Guid.NewGuid()}";
    }

    /// <summary>Removes arrows that no longer exist, and clamps the levels of the others to the valid range.</summary>
    public void NormalizeArrowLevels()
    {
        var arrows = ConfigProvider.GetCloudArrowConfig();
        ArrowLevels = ArrowLevels.Where(arrow => arrows.ContainsArrowType(arrow.Key))
            .ToDictionary(arrow => arrow.Key, arrow => Math.Clamp(arrow.Value, 0, arrows.GetArrowTypeMaxLevel(arrow.Key)));
    }

    /// <summary>Removes quiver slots whose arrow no longer exists or now has a different rarity.</summary>
    public void NormalizeQuiverSlots()
    {
        var arrows = ConfigProvider.GetCloudArrowConfig();
        QuiverSlots = QuiverSlots.FindAll(slot => slot.SlotType == QuiverSlotType.Random || arrows.GetArrowType(slot.ArrowType)?.ArrowRarity == slot.SlotType);
    }

    /// <summary>Initialises this profile with the defaults for a new player.</summary>
    internal void SetDefaultData()
    {
        InitializeServiceData();
        IsInited = true;
        ProfileVersion = ProfileMigrator.CurrentVersion;
        PlayerName = "Player";
        Lang = Localization.GetLanguageByRegion();
        LastAppVersion = AppState.VersionNumber;
        IsNewVersion = false;
        OpenedMaps = [World.Swamp];
        OpenedHats = [OldHatType.None];
        ArrowLevels = new() { [ArrowheadType.Empty] = 1 };
        ProfileManager.ResetQuiverSlots(ArrowheadType.Laser, this);
        ProfileManager.ResetGiftOrder(this);
        ProfileManager.ReshuffleBotNames(this);

        ResetPityTimers();
        _pointsELO = SettingsProvider.GetMatchMakingSettings().GetStartEloPoints(0);
        FlagRawTexture = FlagPicture.CreateBlank();
        CustomizationProfile.NormalizeData();
        VersusScreenExtraRewardsProfile ??= NewVersusScreenExtraRewards();
    }

    /// <summary>Clamps a saved upgrade level to the valid range for an item.</summary>
    private static int ClampLevel(UpgradeItemType item, int level) =>
        Math.Clamp(level, 1, SettingsProvider.GetUpgradeDataSettings(item).GetUpgradeLevels()?.Levels.Count ?? 1);

    /// <summary>
    /// Sets <see cref="IsNewVersion"/> if the game has been updated. The menus update <see cref="LastAppVersion"/> when they open.
    /// </summary>
    private void NormalizeAppVersion()
    {
        if (!Version.TryParse(LastAppVersion, out var last))
        {
            last = new(0, 0, 0);
            LastAppVersion = $"{last}";
        }
        IsNewVersion |= last < Version.Parse(AppState.VersionNumber);
    }

    private void NormalizeGifts()
    {
        GiftParams = Resize([.. GiftParams.Select(static gift => IsKnown(gift.Name) ? gift : default)], GiftSlotCount);
        NewGifts.RemoveAll(static gift => !IsKnown(gift.Name));
        ResetPityTimers();

        var stacks = SettingsProvider.GetGiftMainSettings().GiftStacks;
        bool isOrderValid = IsIndex(GiftStackNum, GiftStackOrder?.Length)
            && IsIndex(NextGiftNum, GiftOrder?.Count)
            && GiftStackOrder!.All(stack => IsIndex(stack, stacks.Count))
            && GiftOrder!.All(gift => IsIndex(gift, stacks[GiftStackOrder![GiftStackNum]].Gifts.Count));
        if (!isOrderValid) ProfileManager.ResetGiftOrder(this);

        static bool IsKnown(string? gift) => Enum.GetNames<GiftType>().Contains(gift);
        static bool IsIndex(int index, int? count) => index >= 0 && index < count;
    }

    private void ResetPityTimers()
    {
        PityTimersData = PityTimerManager.InitPityTimers();
        PityTimerManager.ResetAllPityTimer(PityTimersData);
    }

    private static VersusScreenExtraRewardsProfile NewVersusScreenExtraRewards()
    {
        var fresh = new VersusScreenExtraRewardsProfile();
        fresh.SetDefaultData();
        return fresh;
    }

    /// <summary>Truncates an array, or pads it with default values.</summary>
    private static T[] Resize<T>(T[] values, int length)
    {
        Array.Resize(ref values, length);
        return values;
    }
}
