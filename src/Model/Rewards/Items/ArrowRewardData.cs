using Kelthorn.Arrows;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed class ArrowRewardData : RewardItemModel<ArrowheadType>
{
    public ArrowRewardData(ArrowheadType arrow, RarityType rarity) : base(arrow, RewardType.Arrow, rarity)
    {
        (Icon, TypeText, RibbonText) = ($"Arrows/{arrow}", Localization.Get($"arrow_{arrow}"), Localization.Get("lbl_arrow"));
        RewardId = $"arrow_{arrow}_1";
    }

    /// <summary>An arrow that he has keeps its level.</summary>
    public override void Grant()
    {
        if (ProfileManager.GetArrowLevel(Item) <= 0) ProfileManager.SetArrowLevel(Item, 1);
    }
}
