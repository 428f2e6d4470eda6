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

    /// <summary>Unlocks the arrow at level 1. If the player already owns the arrow, its level doesn't change.</summary>
    public override void Grant()
    {
        if (ProfileManager.GetArrowLevel(Item) <= 0) ProfileManager.SetArrowLevel(Item, 1);
    }
}
