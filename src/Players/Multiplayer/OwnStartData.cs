using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Puts together what the player takes into a battle.</summary>
public static class OwnStartData
{
    /// <param name="battleId">The same for both opponents.</param>
    /// <param name="name">Instead of the player's own, for a second player at this machine.</param>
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
            Arrowheads = [.. EquippedArrows(profile)],
            RandomSeed = BitConverter.SingleToInt32Bits(Time.Now),
            PointsELO = profile.PointsELO,
            PlayerSTR = profile.PlayerStrength,
            BattleId = battleId,
        };
    }

    /// <summary>For a battle against somebody who isn't at this machine.</summary>
    /// <param name="place">Where the player stands.</param>
    public static PlayerStartSyncData BuildPlayerData(Location place)
    {
        var (profile, own) = (ProfileManager.Profile, Build(Guid.NewGuid().ToString()));
        bool hasChoice = profile.OpenedMaps.Count > 2;
        return own with
        {
            Loc = place,
            RandomArrowheads = [.. DrawArrows(profile, own.Arrowheads)],
            Maps = [.. profile.OpenedMaps.Where(map => !hasChoice || map != BattleHandover.LastLevelWorld).Select(static map => (int)map)],
            LastMapDistance = BattleHandover.LastLevelDistance,
            ArenaLevel = BattleHandover.ArenaIndex,
            PlayerID = PlayerSecret.PublicId,
            Complaints = [.. profile.Complaints],
        };
    }

    /// <summary>For the places of the quiver that take any arrow: of those that he has and hasn't put in.</summary>
    private static IEnumerable<QuiverEntry> DrawArrows(ProfileData profile, QuiverEntry[] taken)
    {
        int places = profile.QuiverSlots.Count(static slot => slot.SlotType == QuiverSlotType.Random);
        var capacity = ConfigProvider.GetQuiverParams(profile.QuiverLevel).Capacity;
        var rest = ConfigProvider.GetCloudArrowConfig().ArrowTypes
            .Where(arrow => profile.ArrowLevels.GetValueOrDefault(arrow.ArrowType) > 0 && !taken.Any(it => it.Type == arrow.ArrowType)).ToArray();
        return rest.TakeRandom(places).Select(arrow => new QuiverEntry(arrow.ArrowType, profile.ArrowLevels[arrow.ArrowType], capacity[(int)arrow.ArrowRarity - 1]));
    }

    private static IEnumerable<QuiverEntry> EquippedArrows(ProfileData profile)
    {
        yield return new(ArrowheadType.Empty, profile.ArrowLevels.GetValueOrDefault(ArrowheadType.Empty, 1), Amount: -1);
        var capacity = ConfigProvider.GetQuiverParams(profile.QuiverLevel).Capacity;
        var types = profile.QuiverSlots.Where(slot => slot.SlotType > QuiverSlotType.Random).Select(slot => slot.ArrowType).Distinct();
        foreach (var type in types)
        {
            int level = profile.ArrowLevels.GetValueOrDefault(type);
            if (type == ArrowheadType.Empty || level == 0 || ConfigProvider.GetCloudArrowConfig().GetArrowType(type) is not { } arrow) continue;
            yield return new(type, level, capacity[(int)arrow.ArrowRarity - 1]);
        }
    }
}
