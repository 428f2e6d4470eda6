using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed class MapRewardData : RewardItemModel<World>
{
    public MapRewardData(World world, RarityType rarity) : base(world, RewardType.Map, rarity)
    {
        (Icon, TypeText, RibbonText) = ($"Maps/{world}", Localization.Get("rwrd_newmap"), Localization.Get($"mapName_{world}"));
        RewardId = $"map_{world}_1";
    }

    public override void Grant() => ProfileManager.OpenMap(Item);
}
