using Kelthorn.Content;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

/// <summary>Chests to open whenever the player likes.</summary>
public sealed class ChestRewardData : RewardItemModel<ChestType>
{
    public ChestRewardData(ChestType chest, int count, RarityType rarity) : base(chest, RewardType.Chest, rarity)
    {
        var settings = SettingsProvider.GetChestSettings(chest) ?? throw new ArgumentOutOfRangeException(nameof(chest), chest, "The game has no such chest.");
        (Icon, TypeText) = (settings.Sprite, Localization.Get(settings.NameLabel));
        SetCount(count);
    }

    /// <summary>For reports.</summary>
    public ChestGainSource Source { get; init; } = ChestGainSource.RewardAds;

    public override string Description => SettingsProvider.GetChestMainSettings().Description;

    public override void Grant() => ChestProfile.AddChestValue(Item, Count, Source);

    public override void SetCount(int count)
    {
        base.SetCount(count);
        (RibbonText, RewardId) = (Times(count), $"chest_{Item}_{count}");
    }
}
