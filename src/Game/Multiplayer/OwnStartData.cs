using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Profile;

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
