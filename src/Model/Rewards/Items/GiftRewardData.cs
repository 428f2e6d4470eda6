using Kelthorn.Content;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

/// <summary>
/// A gift that is opened immediately. <see cref="Grant"/> does nothing, because the gift's cards are drawn and granted separately.
/// </summary>
public sealed class GiftRewardData : RewardItemModel<GiftType>
{
    public GiftRewardData(GiftType gift, int count, RarityType rarity) : base(gift, RewardType.Gift, rarity)
    {
        var settings = SettingsProvider.GetGiftSettings(gift);
        Icon = settings.Sprite;
        TypeText = Localization.Get(settings.NameLabel);
        SetCount(count);
    }

    public override string Description => SettingsProvider.GetGiftMainSettings().Description;

    public override void Grant()
    {
    }

    public override void SetCount(int count)
    {
        base.SetCount(count);
        RibbonText = FormatCount(count);
        RewardId = $"gift_{Item}_{count}";
    }
}
