using Kelthorn.Arrows;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed class ArrowRewardData : RewardItemModel<ArrowheadType>
{
    public ArrowRewardData(ArrowheadType arrow, RarityType rarity) : base(arrow, RewardType.Arrow, rarity)
    {
        Icon = $"Arrows/{arrow}";
        TypeText = Localization.Get($"arrow_{arrow}");
        RibbonText = Localization.Get("lbl_arrow");
        RewardId = $"arrow_{arrow}_1";
    }

    /// <summary>Gives the player the arrow at level 1. An arrow that they already have keeps its level.</summary>
    public override void Grant()
    {
        if (ProfileManager.GetArrowLevel(Item) <= 0) ProfileManager.SetArrowLevel(Item, 1);
    }
}
