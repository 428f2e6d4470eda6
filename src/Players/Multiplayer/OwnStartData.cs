using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Builds the data about this player that a battle needs, such as their name, levels and equipment.</summary>
public static class OwnStartData
{
    /// <summary>Builds the player's data for a battle without matchmaking, such as a training battle.</summary>
    /// <param name="battleId">ID of the battle. Pass the same ID for both players.</param>
    /// <param name="name">
    /// Name to use instead of the player's own, for example for a second player on this machine. If empty, the player's own name is used.
    /// </param>
    public static PlayerStartSyncData Build(string battleId, string name = "")
    {
        var profile = ProfileManager.Profile;
        return new()
        {
            PlayerName = name == "" ? profile.PlayerName : name,
            CharLevel = profile.PlayerLevel,
            BowLevel = profile.BowLevel,
            ShieldLevel = profile.ShieldLevel,
            Heart = profile.HeartLevel,
            QuiverLevel = profile.QuiverLevel,
            FlagData = new(profile.FlagLevel, profile.FlagTexture),
            Customization = profile.CustomizationProfile.currentCustomization,
            Arrowheads = [.. GetEquippedArrows(profile)],
            RandomSeed = BitConverter.SingleToInt32Bits(Time.Now),
            PointsELO = profile.PointsELO,
            PlayerSTR = profile.PlayerStrength,
            BattleId = battleId,
        };
    }

    /// <summary>Builds the player's data for a battle with matchmaking, against another player or a bot.</summary>
    /// <param name="location">The archer's side, and their index among the archers on that side.</param>
    public static PlayerStartSyncData BuildPlayerData(Location location)
    {
        var profile = ProfileManager.Profile;
        var data = Build(Guid.NewGuid().ToString());
        bool hasChoice = profile.OpenedMaps.Count > 2;
        return data with
        {
            Loc = location,
            RandomArrowheads = [.. PickRandomArrows(profile, data.Arrowheads)],
            Maps = [.. profile.OpenedMaps.Where(map => !hasChoice || map != BattleHandover.LastLevelWorld).Select(static map => (int)map)],
            LastMapDistance = BattleHandover.LastLevelDistance,
            ArenaLevel = BattleHandover.ArenaIndex,
            PlayerID = PlayerSecret.PublicId,
            Complaints = [.. profile.Complaints],
        };
    }

    /// <summary>Picks arrows for the quiver's random slots from those that the player owns but hasn't equipped.</summary>
    private static IEnumerable<QuiverEntry> PickRandomArrows(ProfileData profile, QuiverEntry[] equipped)
    {
        int slots = profile.QuiverSlots.Count(static slot => slot.SlotType == QuiverSlotType.Random);
        var capacity = ConfigProvider.GetQuiverParams(profile.QuiverLevel).Capacity;
        var available = ConfigProvider.GetCloudArrowConfig().ArrowTypes
            .Where(arrow => profile.ArrowLevels.GetValueOrDefault(arrow.ArrowType) > 0 && !equipped.Any(entry => entry.Type == arrow.ArrowType))
            .ToArray();
        return available.TakeRandom(slots)
            .Select(arrow => new QuiverEntry(arrow.ArrowType, profile.ArrowLevels[arrow.ArrowType], capacity[(int)arrow.ArrowRarity - 1]));
    }

    private static IEnumerable<QuiverEntry> GetEquippedArrows(ProfileData profile)
    {
        yield return new(ArrowheadType.Empty, profile.ArrowLevels.GetValueOrDefault(ArrowheadType.Empty, 1), Amount: -1);
        var capacity = ConfigProvider.GetQuiverParams(profile.QuiverLevel).Capacity;
        var types = profile.QuiverSlots.Where(slot => slot.SlotType > QuiverSlotType.Random).Select(slot => slot.ArrowType).Distinct();
        foreach (var type in types)
        {
            int level = profile.ArrowLevels.GetValueOrDefault(type);
            if (type == ArrowheadType.Empty || level == 0) continue;
            if (ConfigProvider.GetCloudArrowConfig().GetArrowType(type) is not { } arrow) continue;
            yield return new(type, level, capacity[(int)arrow.ArrowRarity - 1]);
        }
    }
}
