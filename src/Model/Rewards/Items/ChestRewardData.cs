using Kelthorn.Content;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

/// <summary>One or more unopened chests of the same type. The player can open them at any time.</summary>
public sealed class ChestRewardData : RewardItemModel<ChestType>
{
    public ChestRewardData(ChestType chest, int count, RarityType rarity) : base(chest, RewardType.Chest, rarity)
    {
        var settings = SettingsProvider.GetChestSettings(chest) ?? throw new ArgumentOutOfRangeException(nameof(chest), chest, "The game has no such chest.");
        Icon = settings.Sprite;
        TypeText = Localization.Get(settings.NameLabel);
        SetCount(count);
    }

    /// <summary>How the player received the chests, for analytics.</summary>
    public ChestGainSource Source { get; init; } = ChestGainSource.RewardAds;

    public override string Description => SettingsProvider.GetChestMainSettings().Description;

    public override void Grant() => ChestProfile.AddChestValue(Item, Count, Source);

    public override void SetCount(int count)
    {
        base.SetCount(count);
        RibbonText = FormatCount(count);
        RewardId = $"chest_{Item}_{count}";
    }
}
