/*
 * Represents an amount of one resource. The constructor and later changes both go through
 * SetCount, and Grant adds the current Count under Source.
 */
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed class ResourceRewardData : RewardItemModel<ResourceType>
{
    public ResourceRewardData(ResourceType resource, int amount, RarityType rarity) : base(resource, RewardType.Resource, rarity)
    {
        Icon = $"Resources/{resource}";
        TypeText = Localization.Get($"resName_{resource}");
        SetCount(amount);
    }

    /// <summary>How the player received the resource, for analytics.</summary>
    public ResourceGainSource Source { get; init; } = ResourceGainSource.ReceiveRewardPopup;

    public override string Description => SettingsProvider.GetResourceSettings().GetDescriptionResourceByType(Item);

    /// <summary>
    /// Compares only the resource type: if it is unchanged, this instance is returned and the
    /// converted amount is ignored. Otherwise the new reward keeps the rarity and source.
    /// </summary>
    public override IRewardItem GetUsefulReward() =>
        Upgrade.ConvertIfMaxed(Item, Count) is var (kind, amount) && kind == Item ? this : new ResourceRewardData(kind, amount, Rarity) { Source = Source };

    public override void Grant() => ProfileManager.AddResource(Item, Count, Source);

    /// <summary>
    /// Keeps amount, ribbon and ID in step: 5 Dust gives "resource_Dust_5".
    /// </summary>
    public override void SetCount(int count)
    {
        base.SetCount(count);
        RibbonText = FormatCount(count);
        RewardId = $"resource_{Item}_{count}";
    }
}
