using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Multiplayer;

/// <summary>Validates the player data that the opponent's client sends before a battle. That client may be modified.</summary>
internal static class StartDataCheck
{
    /// <summary>
    /// Maximum size of a flag image, in bytes. Larger images are replaced, because all start data must fit into one network event.
    /// </summary>
    public const int MaxFlagBytes = 48 * 1024;

    private const int MaxIdLength = 64;

    /// <summary>
    /// How many levels below an arrow's unlock level the opponent can be. Players keep their arrows when an update raises the unlock level.
    /// </summary>
    private const int MaxUnlockDifference = 2;

    /// <summary>Whether the opponent is a friend. Friends can play each other regardless of strength and rating.</summary>
    private static bool IsFriend => BattleHandover.EntryState == VersusEntry.SearchingFriend;

    /// <summary>Returns whether the opponent can have this equipment and could have been matched with this player.</summary>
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
    /// Replaces an invalid name or flag, and sets the player's ID. None of this affects the battle, so the opponent's client doesn't need
    /// to know.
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
    /// Returns the strength of the equipment that a player brings to the battle. The player's total strength can be higher, because they
    /// may own better arrows.
    /// </summary>
    private static int GetStrength(PlayerStartSyncData data)
    {
        var arrowLevels = GetArrows(data).DistinctBy(static arrow => arrow.Type).ToDictionary(static arrow => arrow.Type, static arrow => arrow.Level);
        return ProfileManager.CalculateStrength(new(data.Heart, data.ShieldLevel, data.BowLevel, arrowLevels));
    }

    private static IEnumerable<QuiverEntry> GetArrows(PlayerStartSyncData data) => data.Arrowheads.Concat(data.RandomArrowheads);

    /// <summary>
    /// Returns whether matchmaking can pair the two players. The opponent's rating and strength must be in range, and all their arrows must
    /// be unlocked at their level.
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
