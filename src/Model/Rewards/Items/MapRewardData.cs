/*
 * Presents a world as a reward that Grant opens. Icon and text keys contain the enum name, so
 * renaming a World member changes them.
 */
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed class MapRewardData : RewardItemModel<World>
{
    public MapRewardData(World world, RarityType rarity) : base(world, RewardType.Map, rarity)
    {
        Icon = $"Maps/{world}";
        TypeText = Localization.Get("rwrd_newmap");
        RibbonText = Localization.Get($"mapName_{world}");
        RewardId = $"map_{world}_1";
    }

    public override void Grant() => ProfileManager.OpenMap(Item);
}
