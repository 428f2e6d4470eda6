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
    private const int FormerFPS = 45;

    /// <summary>Makes a profile fit to play with, whatever an older version left out and whatever the game no longer has. Every loaded one goes through it.</summary>
    public void NormalizeData()
    {
        InitializeServiceData();
        if (Lineage.Sittings.Count == 0) Lineage.Begin([CopyTime, .. CopiesUnderWay, SaveTime]);
        if (TargetFPS is 0 or FormerFPS) TargetFPS = 60;
        PlayerLevel = Math.Clamp(PlayerLevel, 1, ConfigProvider.GetLevelExp().Count);
        PlayerLevelReward = Math.Clamp(PlayerLevelReward, 1, PlayerLevel);
        BowLevel = Known(UpgradeItemType.Bow, BowLevel);
        QuiverLevel = Known(UpgradeItemType.Quiver, QuiverLevel);
        ShieldLevel = Known(UpgradeItemType.Shield, ShieldLevel);
        FlagLevel = Known(UpgradeItemType.Flag, FlagLevel);
        ForceLevel = Known(UpgradeItemType.Force, ForceLevel);
        HeartLevel = Known(UpgradeItemType.Heart, HeartLevel);
        NormalizeArrowLevels();
        NormalizeQuiverSlots();
        NormalizeAppVersion();
        NormalizeGifts();
        OpenedArenas.RemoveAll(static arena => arena > GlobalValues.ArenaCount);
        if (OpenedArenas.Count == 0) OpenedArenas.Add(1);

        if (FlagTexture is null) FlagRawTexture = FlagPicture.CreateBlank();
        StickerPositions = FlagPicture.Clean(StickerPositions);
        WinResults = Resize(WinResults, WinResultCount);
        Complaints = Resize(Complaints, Math.Max(Complaints.Length, Enum.GetValues<ComplaintType>().Length));
        if (!ShopData.IsInited) ShopData.SetDefaultData();
        VersusScreenExtraRewardsProfile ??= NewVersusScreenExtraRewards();
        ChestProfile.NormalizeData();
        ShopData.NormalizeData();
        SpendingProfile.NormalizeData();
        CustomizationProfile.NormalizeData();
    }

    public void InitializeServiceData()
    {
        if (CreatedUser.IsMinValue()) CreatedUser = TimeManager.UtcNow;
        PlayerUUID ??= $"{Guid.NewGuid()}";
    }

    /// <summary>Forgets arrows that the game no longer has, and levels above the highest.</summary>
    public void NormalizeArrowLevels()
    {
        var arrows = ConfigProvider.GetCloudArrowConfig();
        ArrowLevels = ArrowLevels.Where(arrow => arrows.ContainsArrowType(arrow.Key))
            .ToDictionary(arrow => arrow.Key, arrow => Math.Clamp(arrow.Value, 0, arrows.GetArrowTypeMaxLevel(arrow.Key)));
    }

    /// <summary>Drops places whose arrow is gone or has another rarity now.</summary>
    public void NormalizeQuiverSlots()
    {
        var arrows = ConfigProvider.GetCloudArrowConfig();
        QuiverSlots = QuiverSlots.FindAll(slot => slot.SlotType == QuiverSlotType.Random || arrows.GetArrowType(slot.ArrowType)?.ArrowRarity == slot.SlotType);
    }

    /// <summary>Makes a fresh record a new player's.</summary>
    internal void SetDefaultData()
    {
        InitializeServiceData();
        IsInited = true;
        ProfileVersion = ProfileMigrator.CurrentVersion;
        PlayerName = "Player";
        Lang = Localization.GetLanguageByRegion();
        (LastAppVersion, IsNewVersion) = (AppState.VersionNumber, false);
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

    /// <summary>The nearest level that the game has.</summary>
    private static int Known(UpgradeItemType item, int level) => Math.Clamp(level, 1, SettingsProvider.GetUpgradeDataSettings(item).GetUpgradeLevels()?.Levels.Count ?? 1);

    /// <summary>The menu tells what is new and then notes the version.</summary>
    private void NormalizeAppVersion()
    {
        if (!Version.TryParse(LastAppVersion, out var last)) LastAppVersion = $"{last = new(0, 0, 0)}";
        IsNewVersion |= last < Version.Parse(AppState.VersionNumber);
    }

    private void NormalizeGifts()
    {
        GiftParams = Resize([.. GiftParams.Select(static gift => IsKnown(gift.Name) ? gift : default)], GiftSlotCount);
        NewGifts.RemoveAll(static gift => !IsKnown(gift.Name));
        ResetPityTimers();
        var stacks = SettingsProvider.GetGiftMainSettings().GiftStacks;
        bool isOrdered = IsPlace(GiftStackNum, GiftStackOrder?.Length) && IsPlace(NextGiftNum, GiftOrder?.Count) && GiftStackOrder!.All(stack => IsPlace(stack, stacks.Count))
            && GiftOrder!.All(gift => IsPlace(gift, stacks[GiftStackOrder![GiftStackNum]].Gifts.Count));
        if (!isOrdered) ProfileManager.ResetGiftOrder(this);

        static bool IsKnown(string? gift) => Enum.GetNames<GiftType>().Contains(gift);
        static bool IsPlace(int place, int? count) => place >= 0 && place < count;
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

    /// <summary>The first values stay.</summary>
    private static T[] Resize<T>(T[] values, int length)
    {
        Array.Resize(ref values, length);
        return values;
    }
}
