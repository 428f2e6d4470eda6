using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Multiplayer;

/// <summary>Whether another player can be what his game says, and what of it is shown.</summary>
internal static class StartDataCheck
{
    /// <summary>A picture on a flag that has more isn't shown: start data have to fit into one event.</summary>
    public const int MaxFlagBytes = 48 * 1024;

    private const int MaxIdLength = 64;

    /// <summary>Levels by which the game has moved an arrow since players won it: they have kept it.</summary>
    private const int Moved = 2;

    /// <summary>Friends meet whatever they have.</summary>
    private static bool IsFriend => BattleHandover.EntryState == VersusEntry.SearchingFriend;

    public static bool IsPossible(PlayerStartSyncData data) =>
        data.CharLevel >= 1 && data.CharLevel <= ConfigProvider.GetLevelExp().Count && data.QuiverLevel >= 1
        && Reaches(UpgradeItemType.Bow, data.BowLevel) && Reaches(UpgradeItemType.Shield, data.ShieldLevel)
        && Reaches(UpgradeItemType.Heart, data.Heart) && Reaches(UpgradeItemType.Flag, data.FlagData.Level)
        && HasQuiver(data) && data is { PointsELO: >= 0, Complaints: [>= 0, >= 0] } && data.PlayerSTR >= StrengthOf(data) && (IsFriend || CanBeMet(data))
        && data.Maps.Length <= Enum.GetValues<World>().Length && data.Maps.All(static map => Enum.IsDefined((World)map))
        && (data.Customization.emoji?.Count ?? 0) <= FullCustomization.EmojiSlotCount && (data.Customization.phrases?.Count ?? 0) <= FullCustomization.PhraseSlotCount
        && data.BattleId.Length <= MaxIdLength;

    /// <summary>What is refused here changes nothing in the battle, so the other game needn't know.</summary>
    /// <param name="userId">That of the player who sent it: he can't speak for somebody else.</param>
    public static PlayerStartSyncData Clean(PlayerStartSyncData data, string userId) => data with
    {
        PlayerName = PlayerNames.Accepts(data.PlayerName) ? data.PlayerName : ProfileManager.GetNextBotName(),
        OriginalName = null,
        PlayerID = userId,
        FlagData = data.FlagData with { Texture = IsFlag(data.FlagData.Texture) ? data.FlagData.Texture : DefaultFlagImage.GetFlagBytes() },
    };

    /// <summary>Of what he brings. At home he may have better arrows.</summary>
    private static int StrengthOf(PlayerStartSyncData data) => ProfileManager.CalculateStrength(
        new(data.Heart, data.ShieldLevel, data.BowLevel, ArrowsOf(data).DistinctBy(static arrow => arrow.Type).ToDictionary(static arrow => arrow.Type, static arrow => arrow.Level)));

    private static IEnumerable<QuiverEntry> ArrowsOf(PlayerStartSyncData data) => data.Arrowheads.Concat(data.RandomArrowheads);

    /// <summary>The search of one of the two has found the other: the lowest rating of a bracket is also the highest of the one below. And his level brings what he has.</summary>
    private static bool CanBeMet(PlayerStartSyncData data)
    {
        var (settings, own) = (SettingsProvider.GetMatchMakingSettings(), ProfileManager.Profile);
        var levels = SettingsProvider.GetLevelProgressSettings();
        return (Includes(settings.GetEloRange(own.PointsELO), data.PointsELO) || Includes(settings.GetEloRange(data.PointsELO), own.PointsELO))
            && data.PlayerSTR <= settings.GetStrengthData(own.PlayerStrength, BattleHandover.ArenaIndex).MaxStrength
            && ArrowsOf(data).All(arrow => levels.FindLevel(LevelProgressRewarType.Arrow, $"{arrow.Type}") <= data.CharLevel + Moved);

        static bool Includes((int Low, int High) range, int rating) => rating >= range.Low && rating <= range.High;
    }

    private static bool Reaches(UpgradeItemType item, int level) => level >= 1 && level <= new Upgrade(item).MaxLevel;

    /// <summary>The plain arrow, then others up to the places that a quiver has, each kind once.</summary>
    private static bool HasQuiver(PlayerStartSyncData data)
    {
        var quiver = ConfigProvider.GetQuiverParams(data.QuiverLevel);
        if (data.Arrowheads is not [{ Type: ArrowheadType.Empty, Amount: -1 } plain, .. var chosen] || !IsKnown(plain)) return false;
        if (data.RandomArrowheads.Length > quiver.Slots[(int)QuiverSlotType.Random]) return false;
        QuiverEntry[] all = [.. chosen, .. data.RandomArrowheads];
        return all.Length <= quiver.TotalSlots && all.All(arrow => IsKnown(arrow) && arrow.Type != ArrowheadType.Empty && arrow.Amount == quiver.Capacity[(int)RarityOf(arrow) - 1])
            && all.DistinctBy(static arrow => arrow.Type).Count() == all.Length
            && chosen.CountBy(RarityOf).All(rarity => rarity.Value <= quiver.Slots[(int)rarity.Key]);
    }

    private static bool IsKnown(QuiverEntry arrow) => ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow.Type)?.GetLevel(arrow.Level) is not null;

    private static QuiverSlotType RarityOf(QuiverEntry arrow) => ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow.Type)!.ArrowRarity;

    private static bool IsFlag(byte[]? texture)
    {
        if (texture?.Length > MaxFlagBytes) return false;
        using var picture = FlagPicture.Decode(texture);
        return picture is not null;
    }
}
