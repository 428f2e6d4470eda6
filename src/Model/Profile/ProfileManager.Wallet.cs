using Kelthorn.Rewards;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

public static partial class ProfileManager
{
    /// <summary>Returns how much of a resource the player has.</summary>
    public static int GetResource(ResourceType type) => Profile.ResourcesValue.GetValueOrDefault(type);

    /// <summary>Returns a copy of the player's resources and their amounts.</summary>
    public static Dictionary<ResourceType, int> GetAllResources() => new(Profile.ResourcesValue);

    public static void SetResource(ResourceType type, int value, ResourceGainSource source)
    {
        int gain = value - GetResource(type);
        StoreResource(type, value);
        AnalyticsAggregator.SetResourceUserProperty(type, GetResource(type));
        if (gain > 0) AnalyticsAggregator.LogCurrencyCollected(type, gain, source);
        AnnounceResource(type);
    }

    public static void AddResource(ResourceType type, int amount, ResourceGainSource source)
    {
        StoreResource(type, (long)GetResource(type) + amount);
        AnalyticsAggregator.SetResourceUserProperty(type, GetResource(type));
        if (amount > 0)
        {
            AnalyticsAggregator.LogCurrencyCollected(type, amount, source);
            AnalyticsAggregator.LogArrowResourcesCollected(type, amount);
            AnalyticsAggregator.LogUpgradeResourcesCollected(type, amount);
        }
        AnnounceResource(type);
    }

    /// <summary>Takes a resource from the player. Check first whether they have enough: if not, the amount simply drops to 0.</summary>
    public static void SpendResource(ResourceType type, int amount, ResourceSpendPlace place)
    {
        int before = GetResource(type);
        StoreResource(type, (long)before - amount);
        if (amount != 0)
        {
            AnalyticsAggregator.SetResourceUserProperty(type, GetResource(type));
            AnalyticsAggregator.LogCurrencySpent(type, Math.Min(before, amount), place.Detail);
        }
        AnnounceResource(type);
    }

    private static void StoreResource(ResourceType type, long value) => Profile.ResourcesValue[type] = (int)Math.Clamp(value, 0, int.MaxValue);

    private static void AnnounceResource(ResourceType type)
    {
        ResourcesOrLevelsChanged.Raise();
        ResourceChanged.Raise(type);
    }
}
