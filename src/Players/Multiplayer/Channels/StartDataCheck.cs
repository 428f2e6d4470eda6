using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Multiplayer;

/// <summary>Checks the start data from the opponent's client, which may have been modified.</summary>
internal static class StartDataCheck
{
    /// <summary>
    /// Maximum size of the image on a flag, in bytes. Larger images are replaced, because all start data must fit into one event.
    /// </summary>
    public const int MaxFlagBytes = 48 * 1024;

    private const int MaxIdLength = 64;

    /// <summary>
    /// How far the opponent's level can be below the unlock level of their arrows. Players keep arrows that an update has moved to a higher
    /// level.
    /// </summary>
    private const int MaxUnlockDifference = 2;

    /// <summary>Whether the opponent is a friend. Friends can meet regardless of strength and rating.</summary>
    private static bool IsFriend => BattleHandover.EntryState == VersusEntry.SearchingFriend;

    /// <summary>Returns whether a player can have this equipment, and whether the two players can meet.</summary>
    public static bool IsPossible(PlayerStartSyncData data) =>
        data.CharLevel >= 1 && data.CharLevel <= ConfigProvider.GetLevelExp().Count && data.QuiverLevel >= 1
        && IsValidLevel(UpgradeItemType.Bow, data.BowLevel) && IsValidLevel(UpgradeItemType.Shield, data.ShieldLevel)
        && IsValidLevel(UpgradeItemType.Heart, data.Heart) && IsValidLevel(UpgradeItemType.Flag, data.FlagData.Level)
        && HasValidQuiver(data)
        && data is { PointsELO: >= 0, Complaints: [>= 0, >= 0] } && data.PlayerSTR >= GetStrength(data) && (IsFriend || CanMatch(data))
        && data.Maps.Length <= Enum.GetValues<World>().Length && data.Maps.All(static map => Enum.IsDefined((World)map))
        && (data.Customization.emoji?.Count ?? 0) <= FullCustomization.EmojiSlotCount
        && (data.Customization.phrases?.Count ?? 0) <= FullCustomization.PhraseSlotCount
        && data.BattleId.Length <= MaxIdLength;

    /// <summary>
    /// Replaces a name or flag that can't be shown, and sets the player's ID. None of this affects the battle, so the opponent's client
    /// doesn't need to know.
    /// </summary>
    /// <param name="data">Start data that has passed <see cref="IsPossible"/>.</param>
    /// <param name="userId">
    /// ID of the player who sent the data. It replaces the ID in the data, so nobody can impersonate another player.
    /// </param>
    public static PlayerStartSyncData Clean(PlayerStartSyncData data, string userId) => data with
    {
        PlayerName = PlayerNames.Accepts(data.PlayerName) ? data.PlayerName : ProfileManager.GetNextBotName(),
        OriginalName = null,
        PlayerID = userId,
        FlagData = data.FlagData with { Texture = IsValidFlag(data.FlagData.Texture) ? data.FlagData.Texture : DefaultFlagImage.GetFlagBytes() },
    };

    /// <summary>
    /// Returns the strength of the equipment that a player brings to the battle. The player's full strength can be higher, because they may
    /// own better arrows.
    /// </summary>
    private static int GetStrength(PlayerStartSyncData data)
    {
        var arrowLevels = GetArrows(data).DistinctBy(static arrow => arrow.Type).ToDictionary(static arrow => arrow.Type, static arrow => arrow.Level);
        return ProfileManager.CalculateStrength(new(data.Heart, data.ShieldLevel, data.BowLevel, arrowLevels));
    }

    private static IEnumerable<QuiverEntry> GetArrows(PlayerStartSyncData data) => data.Arrowheads.Concat(data.RandomArrowheads);

    /// <summary>
    /// Returns whether a random search can match the two players. The opponent's rating and strength must be in range, and all their arrows
    /// must be unlocked at their level.
    /// </summary>
    private static bool CanMatch(PlayerStartSyncData data)
    {
        var settings = SettingsProvider.GetMatchMakingSettings();
        var own = ProfileManager.Profile;
        var levels = SettingsProvider.GetLevelProgressSettings();

        // Either player's search may have found the other. A rating on the border between two brackets belongs to the lower bracket, but
        // searches in the upper bracket include it.
        return (Includes(settings.GetEloRange(own.PointsELO), data.PointsELO) || Includes(settings.GetEloRange(data.PointsELO), own.PointsELO))
            && data.PlayerSTR <= settings.GetStrengthData(own.PlayerStrength, BattleHandover.ArenaIndex).MaxStrength
            && GetArrows(data).All(arrow => levels.FindLevel(LevelProgressRewarType.Arrow, $"{arrow.Type}") <= data.CharLevel + MaxUnlockDifference);

        static bool Includes((int Low, int High) range, int rating) => rating >= range.Low && rating <= range.High;
    }

    private static bool IsValidLevel(UpgradeItemType item, int level) => level >= 1 && level <= new Upgrade(item).MaxLevel;

    /// <summary>
    /// Returns whether the arrows fit into the player's quiver. The plain arrow must come first, and each type can only occur once.
    /// </summary>
    private static bool HasValidQuiver(PlayerStartSyncData data)
    {
        var quiver = ConfigProvider.GetQuiverParams(data.QuiverLevel);
        if (data.Arrowheads is not [{ Type: ArrowheadType.Empty, Amount: -1 } plain, .. var chosen] || !Exists(plain))
            return false;
        if (data.RandomArrowheads.Length > quiver.Slots[(int)QuiverSlotType.Random]) return false;

        QuiverEntry[] all = [.. chosen, .. data.RandomArrowheads];
        return all.Length <= quiver.TotalSlots
            && all.All(arrow => Exists(arrow) && arrow.Type != ArrowheadType.Empty && arrow.Amount == quiver.Capacity[(int)GetRarity(arrow) - 1])
            && all.DistinctBy(static arrow => arrow.Type).Count() == all.Length
            && chosen.CountBy(GetRarity).All(rarity => rarity.Value <= quiver.Slots[(int)rarity.Key]);
    }

    private static bool Exists(QuiverEntry arrow) => ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow.Type)?.GetLevel(arrow.Level) is not null;

    private static QuiverSlotType GetRarity(QuiverEntry arrow) => ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow.Type)!.ArrowRarity;

    private static bool IsValidFlag(byte[]? texture)
    {
        if (texture?.Length > MaxFlagBytes) return false;
        using var picture = FlagPicture.Decode(texture);
        return picture is not null;
    }
}
