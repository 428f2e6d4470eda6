using Kelthorn.Content;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

/// <summary>A gift that is opened at once. Nothing of it is given here: whoever shows it has it drawn and booked together with what it costs.</summary>
public sealed class GiftRewardData : RewardItemModel<GiftType>
{
    public GiftRewardData(GiftType gift, int count, RarityType rarity) : base(gift, RewardType.Gift, rarity)
    {
        var settings = SettingsProvider.GetGiftSettings(gift);
        (Icon, TypeText) = (settings.Sprite, Localization.Get(settings.NameLabel));
        SetCount(count);
    }

    public override string Description => SettingsProvider.GetGiftMainSettings().Description;

    public override void Grant()
    {
    }

    public override void SetCount(int count)
    {
        base.SetCount(count);
        (RibbonText, RewardId) = (Times(count), $"gift_{Item}_{count}");
    }
}
